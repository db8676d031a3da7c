#pragma once

#include "control/buttons/ActionButtons.h"
#include "control/input/FingerViews.h"
#include "control/player/PlayerMovementModel.h"
#include "core/ids/ViewConfigID.h"
#include "vitals/health/AliveHudController.h"

// Parts of the HUD for players who use fingers. The game doesn't show them, since TouchControls has all that they need.
namespace Game::Controllers
{
// Shows nothing until Begin is called.
template <class V, ViewConfigID Id>
class RestingHudController : public AliveHudController<V, Id>
{
public:
    void Enable() override {}
    virtual void Begin() { AliveHudController<V, Id>::Enable(); }
};

// Shows its view only while the player is on the ground.
template <class V, ViewConfigID Id>
class GroundHudController : public RestingHudController<V, Id>
{
public:
    void Begin() override
    {
        this->Listen(_playerMovementModel->OnChangeMovementID, &GroundHudController::OnMedium);
        RestingHudController<V, Id>::Begin();
    }

protected:
    bool IsCanShow() const override
    {
        return RestingHudController<V, Id>::IsCanShow() &&
               _playerMovementModel->MovementID() == Models::PlayerMovementID::Ground;
    }

private:
    void OnMedium() { this->UpdateViewVisible(); }

    Injected<Models::PlayerMovementModel> _playerMovementModel;
};

class AttackButtonController : public GroundHudController<Views::AttackButtonView, ViewConfigID::AttackButton>
{
};
class JumpButtonController : public GroundHudController<Views::JumpButtonView, ViewConfigID::JumpButton>
{
};
class JoystickController : public RestingHudController<Views::JoystickView, ViewConfigID::Joystick>
{
};
class TouchpadController : public RestingHudController<Views::TouchpadView, ViewConfigID::Touchpad>
{
};
} // namespace Game::Controllers
