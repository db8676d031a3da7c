/*
 * Implements a cover of one colour, a circle that fills in steps, and two buttons that explain why
 * they refuse. Both buttons keep the refusal they are given and hand it to SpesialMessagesModel on
 * a left click; without a refusal they are enabled. One swaps two objects to look disabled, the
 * other switches the Selectable on its own object.
 */
#include "ui/hud/CommonViews.h"

#include "core/ModelsSystem.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Views
{
REGISTER_TYPE(BlackView)
REGISTER_TYPE(EnvironmentLoadingView)
REGISTER_TYPE(DisablableButtonView)
REGISTER_TYPE(GreyButton)

void BlackView::SetColor(const Color& color)
{
    _image->SetColor(color);
}

bool EnvironmentLoadingView::filled() const
{
    return _circle->FillAmount() >= 1;
}
bool EnvironmentLoadingView::empty() const
{
    return _circle->FillAmount() == 0;
}
// Moves by a fixed step per call and not by time, so the caller's rhythm sets the speed. With the
// default step of 0.1, the way from empty to full takes about ten calls.
void EnvironmentLoadingView::Increase()
{
    _circle->SetFillAmount(_circle->FillAmount() + _step);
}
void EnvironmentLoadingView::Decrease()
{
    _circle->SetFillAmount(_circle->FillAmount() - _step);
}
void EnvironmentLoadingView::Describe(Fields& fields)
{
    fields("circle", _circle);
    fields("step", _step);
}

void DisablableButtonView::SetRefusal(const MaybeRefusal& refusal)
{
    // Kept for OnPointerClick, which needs the reason later. An empty refusal makes the next line
    // show the active object.
    _refusal = refusal;
    SetIsVisible(!refusal);
}
void DisablableButtonView::SetIsVisibleActiveObject(bool isVisible)
{
    _activeObject->SetActive(isVisible);
}
void DisablableButtonView::SetIsVisiblePassiveObject(bool isVisible)
{
    _passiveObject->SetActive(isVisible);
}
void DisablableButtonView::SetIsVisible(bool isActive)
{
    // The two objects get opposite states, so the looks never overlap after this call.
    SetIsVisibleActiveObject(isActive);
    SetIsVisiblePassiveObject(!isActive);
}
// Presses of the enabled button go to the Button on that look.
void DisablableButtonView::OnPointerClick(PointerData& pointer)
{
    // The refusal is tested before it is dereferenced below. Other mouse buttons give no message.
    if (_refusal && pointer.button == MouseButton::Left)
        Core::Model<Models::SpesialMessagesModel>()->Refuse(*_refusal);
}
void DisablableButtonView::SetText(std::string_view text)
{
    // Both labels get the text, so a later change of look needs no new one.
    _activeButtonText->SetText(text);
    _passiveButtonText->SetText(text);
}
void DisablableButtonView::Describe(Fields& fields)
{
    fields("_ActiveObject", _activeObject);
    fields("_passiveObject", _passiveObject);
    fields("_activeButtonText", _activeButtonText);
    fields("_passiveButtonText", _passiveButtonText);
}

void GreyButton::SetRefusal(const MaybeRefusal& refusal)
{
    _refusal = refusal;
    GetComponent<Selectable>()->SetInteractable(!refusal);
}
void GreyButton::OnPointerClick(PointerData& pointer)
{
    // Uses the state from pointer down. If a press starts on an enabled button and its action sets
    // a refusal before the click arrives, _wasGrey is still false and no message appears. If the
    // refusal was lifted in between, there is nothing left to tell.
    if (_wasGrey && _refusal && pointer.button == MouseButton::Left)
        Core::Model<Models::SpesialMessagesModel>()->Refuse(*_refusal);
}

class EnvironmentLoadingViewController : public ViewControllerBase<EnvironmentLoadingView>
{
protected:
    void Show() override { View()->GetTransform().SetAsLastSibling(); } // above all other views of its layer
    void Hide() override {}
};
REGISTER_TYPE(EnvironmentLoadingViewController)
} // namespace Game::Views
