/*
 * Turns the drag of one finger into movement of the player. Pointer events write the pull into
 * JoystickModel; each update eases the knob towards it, and each late update hands it, divided by
 * the radius, to the player. TouchId ties the stick to the finger that pressed first, so other
 * fingers are ignored until that one lifts or the view hides.
 */
#include "control/input/FingerViews.h"
#include "control/input/JoystickModel.h"
#include "control/player/PlayerEventHandler.h"
#include "core/update/UpdateModels.h"
#include "engine/math/Math.h"
#include "engine/time/Time.h"
#include "engine/ui/RectTransform.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Views
{
using namespace Models;

REGISTER_TYPE(JoystickView)

void JoystickView::Describe(Fields& fields)
{
    ViewBase::Describe(fields);
    fields("_joystick", _joystick);
    fields("_pivot", _pivot);
}

class JoystickViewController : public ViewControllerBase<JoystickView>
{
protected:
    void Show() override
    {
        View()->GetTransform().SetSiblingIndex(1);
        Listen(View()->OnDownEvent, &JoystickViewController::OnDown);
        Listen(View()->OnUpEvent, &JoystickViewController::OnUp);
        Listen(View()->OnEnterEvent, &JoystickViewController::OnEnter);
        Listen(View()->OnDragEvent, &JoystickViewController::OnDrag);
        Listen(_gameUpdateModel->OnUpdate, &JoystickViewController::MoveKnob);
        Listen(_gameLateUpdateModel->OnLaterUpdate, &JoystickViewController::MovePlayer);
    }
    // An id kept from a finger that lifted while the view was hidden would make OnDown refuse new
    // ones.
    void Hide() override { TouchId = NoTouch; }

private:
    static constexpr int NoTouch = -1;

    void OnDown(PointerData& pointer)
    {
        if (TouchId != NoTouch)
            return;
        TouchId = pointer.id;
        UpdateAxes(pointer);
        _joystickModel->Interact();
    }
    void OnUp(PointerData& pointer)
    {
        if (TouchId == pointer.id)
            TouchId = NoTouch;
    }
    void OnEnter(PointerData& pointer) // the finger had left the view while it held the stick
    {
        if (TouchId == pointer.id)
            pointer.pressObject = pointer.dragObject = View()->GetGameObject();
    }
    void OnDrag(PointerData& pointer)
    {
        if (TouchId == pointer.id)
            UpdateAxes(pointer);
    }
    void UpdateAxes(const PointerData& pointer)
    {
        const Vector2 pull = View()->Pivot()->ToLocal(pointer.position);
        // A pull beyond the radius keeps its direction and is cut to the radius: with radius 1,
        // (3, 4) becomes (0.6, 0.8).
        const Vector3 axes = Math::ClampMagnitude({pull, 0}, _joystickModel->Radius());
        _joystickModel->SetAxes(axes.x, axes.y);
    }
    void MoveKnob()
    {
        const Ref<RectTransform>& knob = View()->Joystick();
        // At 0.5 the knob covers half of the remaining way in each update: towards 8 it goes from
        // 0 to 4, 6 and 7.
        knob->SetAnchoredPosition(
            Math::Lerp(knob->AnchoredPosition(), _joystickModel->Axes, _joystickModel->SmoothJoystick()));
    }
    void MovePlayer()
    {
        Vector2& axes = _joystickModel->Axes;
        // A released stick glides back instead of snapping: at a rate of 10 and a frame of 0.02
        // seconds it loses a fifth, so 1 becomes 0.8.
        if (TouchId == NoTouch)
            axes = Math::Lerp(axes, Vector2(0, 0), Time::SmoothDeltaTime() * _joystickModel->SmoothAxes());
        _player->MovementInput.Set(_joystickModel->AxesNormalized());
    }

    Injected<GameLateUpdateModel> _gameLateUpdateModel;
    Injected<Sundrift::PlayerEventHandler> _player;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<JoystickModel> _joystickModel;
    int TouchId = NoTouch;
};
REGISTER_TYPE(JoystickViewController)
} // namespace Game::Views
