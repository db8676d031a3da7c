/*
 * Turns presses on the HUD buttons into actions of the player and decides when some of those
 * buttons show or pulse. The view controllers listen to their view's pointer events, call the
 * player's event handler or a model, and set the icon. The controllers further down never touch a
 * view's icon or animation. The pulse takes a longer way: AttackButtonPulseController writes it to
 * AttackButtonViewModel, whose event makes AttackButtonViewController start the animation.
 */
#include "base/building/BuildingModeModel.h"
#include "control/buttons/ActionButtons.h"
#include "control/combat/ranged/AimModel.h"
#include "control/combat/WeaponCoolDownModel.h"
#include "control/cursors/CursorIdentifier.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerMovementModel.h"
#include "control/player/PlayerRunModel.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/UpdateModels.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemProperty.h"
#include "ui/views/ViewControllerBase.h"
#include "vitals/health/AliveHudController.h"

namespace Game::Views
{
using namespace Models;

// Works as a switch: one press starts aiming, the next one stops it, and letting go does nothing.
class AimButtonViewController : public ViewControllerBase<AimButtonView>
{
protected:
    void Show() override
    {
        Listen(View()->OnPointerDown_, &AimButtonViewController::OnDown);
        // The icon follows the start and stop of aiming itself, so it is also right when something
        // other than this button ends the aiming.
        Listen(_player->Aim.OnStart, &AimButtonViewController::UpdateIcon);
        Listen(_player->Aim.OnStop, &AimButtonViewController::UpdateIcon);
        // No event comes for an aim that was already active before the view appeared, so the icon
        // is set once by hand.
        UpdateIcon();
    }

private:
    void OnDown()
    {
        _aimModel->SetActive(!_aimModel->IsActive());
        // The icon isn't set here. If no start follows TryStart, the default icon simply stays.
        if (_player->Aim.Active())
            _player->Aim.ForceStop();
        else
            _player->Aim.TryStart();
    }
    void UpdateIcon() { View()->SetIcon(_player->Aim.Active() ? View()->IconActive() : View()->IconDefault()); }

    Injected<Sundrift::PlayerEventHandler> _player;
    Injected<AimModel> _aimModel;
};
REGISTER_TYPE(AimButtonViewController)

class RunButtonViewController : public ViewControllerBase<RunButtonView>
{
protected:
    void Show() override
    {
        Listen(View()->OnPointerDown_, &RunButtonViewController::OnDown);
        Listen(_runModel->OnChangeIsRunToggle, &RunButtonViewController::UpdateIcon);
        Listen(_gameUpdateModel->OnUpdate, &RunButtonViewController::OnUpdate);
        UpdateIcon();
    }

private:
    void OnDown()
    {
        // The toggle, not the running itself, decides what a press does. The icon needs no call
        // here, since it changes with OnChangeIsRunToggle.
        if (_runModel->IsRunToggle())
        {
            _runModel->RunStop();
            _runModel->RunTogglePassive();
        }
        else
        {
            _runModel->RunStart();
            _runModel->RunToggleActive();
        }
    }
    void UpdateIcon() { View()->SetIcon(_runModel->IsRunToggle() ? View()->IconActive() : View()->IconDefault()); }
    void OnUpdate() // the player can't shoot while running
    {
        // Restarted on each update while the toggle is on, so the cool-down can't run out before
        // running is switched off.
        if (_runModel->IsRunToggle())
            _coolDownModel->RestartCoolDown();
    }

    Injected<PlayerRunModel> _runModel;
    Injected<WeaponCoolDownModel> _coolDownModel;
    Injected<GameUpdateModel> _gameUpdateModel;
};
REGISTER_TYPE(RunButtonViewController)

class JumpButtonViewController : public ViewControllerBase<JumpButtonView>
{
protected:
    void Show() override
    {
        Listen(View()->OnPointerDown_, &JumpButtonViewController::OnDown);
        Listen(View()->OnPointerUp_, &JumpButtonViewController::OnUp);
        // Gives the button its default icon each time it is shown, whatever icon it had before.
        OnUp();
    }

private:
    void OnDown()
    {
        // The result of TryStart isn't looked at, so a press restarts the weapon's cool-down even
        // if no jump comes of it.
        _coolDownModel->RestartCoolDown();
        _player->Jump.TryStart();
        View()->SetIcon(View()->IconActive());
    }
    void OnUp() { View()->SetIcon(View()->IconDefault()); }

    Injected<Sundrift::PlayerEventHandler> _player;
    Injected<WeaponCoolDownModel> _coolDownModel;
};
REGISTER_TYPE(JumpButtonViewController)

class AttackButtonViewController : public ViewControllerBase<AttackButtonView>
{
protected:
    void Show() override
    {
        // Counts as letting go, so that a button held at the time of death doesn't go on attacking
        // after the revival.
        Listen(_playerDeathModel->OnPreRevival, &AttackButtonViewController::OnUp);
        Listen(View()->OnPointerDown_, &AttackButtonViewController::OnDown);
        Listen(View()->OnPointerUp_, &AttackButtonViewController::OnUp);
        Listen(_viewModel->OnPulseAnimationChanged, &AttackButtonViewController::UpdatePulse);
        Listen(_gameUpdateModel->OnUpdate, &AttackButtonViewController::OnUpdate);
        OnUp();
        // The model's event comes only on a change. A pulse that was switched on before this view
        // was shown has to be read here.
        if (_viewModel->PulseAnimation())
            View()->PlayPulse();
    }
    // The pointer-up event may not reach a hidden button, and without this the hold would outlast
    // it.
    void Hide() override { _isHeld = false; }

private:
    void OnDown()
    {
        _isHeld = true;
        // The press itself gives one attack at once. From the next update on, OnUpdate asks for
        // continuous attacks as long as the button is held.
        _player->AttackOnce.Try();
        View()->SetIcon(View()->IconActive());
    }
    void OnUp()
    {
        _isHeld = false;
        View()->SetIcon(View()->IconDefault());
    }
    void OnUpdate()
    {
        if (_isHeld)
            _player->AttackContinuously.Try();
    }
    void UpdatePulse()
    {
        if (_viewModel->PulseAnimation())
            View()->PlayPulse();
        else
            View()->PlayDefault();
    }

    Injected<Sundrift::PlayerEventHandler> _player;
    Injected<PlayerDeathModel> _playerDeathModel;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<AttackButtonViewModel> _viewModel;
    // Set by OnDown, cleared by OnUp and Hide, and read on each update.
    bool _isHeld = false;
};
REGISTER_TYPE(AttackButtonViewController)
} // namespace Game::Views

namespace Game::Controllers
{
using namespace Models;

// Shows the aim button while the player can aim: on the ground, with a bow or gun in hand. In building mode other
// buttons take its place.
class AimButtonController : public AliveHudController<Views::AimButtonView, ViewConfigID::AimButton>
{
public:
    void Enable() override
    {
        // Every condition that IsCanShow adds has its event here: the cell and its item, the
        // movement, and building mode. A new condition needs its event too, or the button would
        // stay as it was until one of the others fires.
        Listen(_hotBarModel->OnChangeEquipCell, &AimButtonController::UpdateViewVisible);
        Listen(_hotBarModel->OnChangeEquipItem, &AimButtonController::UpdateViewVisible);
        Listen(_playerMovementModel->OnChangeMovementID, &AimButtonController::UpdateViewVisible);
        Listen(_buildingModeModel->BuildingEnabled, &AimButtonController::UpdateViewVisible);
        Listen(_buildingModeModel->BuildingDisabled, &AimButtonController::UpdateViewVisible);
        AliveHudController::Enable();
    }

protected:
    bool IsCanShow() const override
    {
        const CellModel& cell = _hotBarModel->EquipCell();
        // The check for an empty cell must come before Item() is used.
        return AliveHudController::IsCanShow() && !cell.IsEmpty() &&
               cell.Item()->HasProperty(ItemProperty::Name::IsAiming) &&
               _playerMovementModel->MovementID() == PlayerMovementID::Ground && !_buildingModeModel->BuildingActive();
    }

private:
    Injected<PlayerMovementModel> _playerMovementModel;
    Injected<BuildingModeModel> _buildingModeModel;
    Injected<HotBarModel> _hotBarModel;
};
REGISTER_TYPE(AimButtonController)

class RunButtonController : public AliveHudController<Views::RunButtonView, ViewConfigID::RunButton>
{
};
// Adds no condition of its own, so AliveHudController alone decides when the run button shows.
REGISTER_TYPE(RunButtonController)

// Lets the attack button pulse while the player looks at something that can be destroyed.
class AttackButtonPulseController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        _viewModel->SetPulseAnimation(true);
        Listen(_player->RaycastData.OnChange, &AttackButtonPulseController::Look);
    }
    // Nobody follows the player's look after this, so a pulse left on would stay on.
    void Disable() override { _viewModel->SetPulseAnimation(false); }

private:
    void Look()
    {
        const Ref<Sundrift::RaycastData> look = _player->RaycastData.Value();
        // Each step allows for nothing being there: no raycast data, no object hit, or an object
        // without a CursorIdentifier all end in no pulse.
        const Ref<GameObject> object = look ? look->HitObject() : nullptr;
        const Ref<CursorIdentifier> target = object ? object->GetComponent<CursorIdentifier>() : nullptr;
        // May be set on each change of the look, since the model passes on only real changes.
        // Going from one destroyable object straight to another doesn't start the animation again.
        _viewModel->SetPulseAnimation(target && target->CursorID() == CursorID::DestroyableCursor);
    }

    Injected<AttackButtonViewModel> _viewModel;
    Injected<Sundrift::PlayerEventHandler> _player;
};
REGISTER_TYPE(AttackButtonPulseController)
} // namespace Game::Controllers
