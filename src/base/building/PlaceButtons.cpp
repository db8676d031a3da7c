/*
 * Carries out what the controllers ask of the button views: sets the icon, switches between two
 * animations, and shows or hides the refusal and the help text.
 */
#include "base/building/PlaceButtons.h"

#include "engine/animation/Animator.h"
#include "engine/input/Screen.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Game::Views
{
REGISTER_TYPE(RotateButtonView)
REGISTER_TYPE(PlaceButtonView)

void PressButtonView::SetIcon(std::string_view icon)
{
    _image->SetSprite(icon);
}

void PressButtonView::Describe(Fields& fields)
{
    fields("_image", _image);
}

void PressButtonView::Methods(MethodList& list)
{
    // Keeps the entries of the base class, to which the two pointer handlers are added.
    ViewBase::Methods(list);
    list("Down", &PressButtonView::Down);
    list("Up", &PressButtonView::Up);
}

void PlaceButtonView::PlayDefault()
{
    _animator->ResetTrigger("Pulse");
    _animator->SetTrigger("Default");
}

void PlaceButtonView::PlayPulse()
{
    _animator->ResetTrigger("Default"); // otherwise the animator plays both, one after the other
    _animator->SetTrigger("Pulse");
}

void PlaceButtonView::SetRefusal(std::string_view why, std::string_view remedy)
{
    constexpr Vector2 place{0.5f, 0.4f}; // on the screen, from its lower left corner
    // The two texts are independent: either can be shown alone, and the whole block disappears
    // only when both are empty.
    _refusal->SetActive(!why.empty() || !remedy.empty());
    _refusalText->SetText(why);
    _refusalText->GetGameObject().SetActive(!why.empty());
    _remedyText->SetText(remedy);
    _remedyText->GetGameObject().SetActive(!remedy.empty());
    // Computed anew on each call, so it follows a change of the window: 1920 by 1080 gives (960,
    // 432).
    _refusal->GetTransform().SetPosition(Vector3(Screen::Current().Size() * place, 0));
}

void PlaceButtonView::Describe(Fields& fields)
{
    PressButtonView::Describe(fields);
    fields("_animator", _animator);
    fields("_refusal", _refusal);
    fields("_refusalText", _refusalText);
    fields("_remedyText", _remedyText);
}
} // namespace Game::Views
