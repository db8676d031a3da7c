/*
 * Holds the aiming state and keeps three things in step with it: the Aim activity of the event
 * hub, the component that steers the shot, and the listeners of OnAimChanged. Changes come from
 * the aim input, from the activity itself or from Reset, and the state changes only in SetAim.
 * Update drops the aim as soon as CanAim fails. A second component calls Reset on outside events
 * and allows the UI after a delay.
 */
#include "control/movement/PlayerMovementFacade.h"

#include "base/building/BuildingModeModel.h"
#include "control/input/PlayerInput.h"
#include "control/input/PressDispatcher.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/scene/GameObject.h"
#include "items/containers/HotBarModel.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "vitals/health/PlayerHealthModel.h"

using Game::Models::BuildingModeModel;
using Game::Models::HotBarModel;
using Game::Models::PlayerHealthModel;
using Game::Models::PressDispatcher;
using Game::Models::SpesialMessagesModel;

REGISTER_TYPE(IWeaponInteractor)
REGISTER_TYPE(PlayerMovementFacade, Order::PlayerMovementFacade)

void PlayerMovementFacade::Awake()
{
    _weapon = GetGameObject().GetComponentInChildren<IWeaponInteractor>(true);
    _player = GetComponent<Sundrift::PlayerEventHandler>();
    _player->Aim.AddStartTryer(this, &PlayerMovementFacade::CanAim);
}

void PlayerMovementFacade::OnEnable()
{
    // Brings the steering component in line with the kept state before the first Update.
    SetAimingController(_aim);
    Listen(_player->Aim.OnStart, &PlayerMovementFacade::OnAimStart);
    Listen(_player->Aim.OnStop, &PlayerMovementFacade::OnAimStop);
    Listen(Core::Model<PressDispatcher>()->OnVainShot, &PlayerMovementFacade::TellHowToAim);
}

bool PlayerMovementFacade::CanAim()
{
    // Without a weapon interactor among the children there is no aiming at all.
    return _weapon && _weapon->RangedWeaponEquiped() && !Core::Model<BuildingModeModel>()->BuildingActive();
}

void PlayerMovementFacade::TellHowToAim()
{
    // The hint would be of no use to someone who couldn't aim anyway, such as a player who is
    // building.
    if (!CanAim())
        return;
    Core::Model<SpesialMessagesModel>()->Refuse(
        "aim", LocalizationKeyID::Why_NotAiming,
        PlayerInput::Instance()->IsMobileInput() ? LocalizationKeyID::Why_NotAiming_Touch_Help
                                                 : LocalizationKeyID::Why_NotAiming_Help);
}

void PlayerMovementFacade::SetAim(bool isAiming)
{
    if (_aim == isAiming)
        return;
    // A listener must not call SetAim with the same value from here: _aim still differs, so the
    // call would raise the event again without end.
    OnAimChanged(isAiming);
    // Set before the activity is forced, so that when OnAimStart or OnAimStop calls back into
    // SetAim, it finds the state equal and returns.
    _aim = isAiming;
    // An activity that already has the new state isn't forced again.
    if (isAiming != _player->Aim.Active())
        isAiming ? _player->Aim.ForceStart() : _player->Aim.ForceStop();
}

void PlayerMovementFacade::Reset()
{
    // Unlike letting go of the aim in Update, this switches the steering off at once, without the
    // extra frame.
    SetAim(false);
    SetAimingController(false);
}

void PlayerMovementFacade::Update()
{
    if (!CanAim())
    {
        Reset();
        return;
    }
    // Each frame with this input flips the aim, so it works as a toggle and not as a button to
    // hold.
    if (PlayerInput::Instance()->AimInput())
        SetAim(!_aim);
    // When the aim ends in frame 1, wasAiming is true and the steering stays on; in frame 2 it is
    // false and the steering goes off.
    const bool wasAiming = std::exchange(_wasAiming, _aim);
    if (!_aim)
    {
        if (!wasAiming) // a shot in the last frame of aiming still needs it
            SetAimingController(false);
    }
    else
        SetAimingController(true);
}

void PlayerMovementFacade::SetAimingController(bool isEnabled)
{
    // The reference comes in through Describe and may be unset; aiming then works without it.
    if (aimingController)
        aimingController->SetEnabled(isEnabled);
}

void PlayerMovementFacade::Describe(Fields& fields)
{
    fields("aimingController", aimingController);
}

namespace Game::ThirdPerson
{
// Ends the aim when the player dies, takes something else in hand or sees a cutscene.
class PlayerMovementController : public Component
{
public:
    void OnEnable() override
    {
        // Fetched before listening, because each of the events below ends in Reset, which uses it.
        _playerFacade = GetComponent<PlayerMovementFacade>();
        Listen(Core::Model<PlayerHealthModel>()->OnDeath, &PlayerMovementController::Reset);
        _hotBarModel = Core::Model<HotBarModel>();
        Listen(_hotBarModel->OnChangeEquipCell, &PlayerMovementController::Reset);
        // The handler doesn't look at the direction of the change, so any change of the cinematic
        // state ends the aim.
        Listen(Core::Model<Models::CinematicModel>()->OnCinematicActiveStateChanged, &PlayerMovementController::Reset);
        StartRoutine(ShowUI());
    }

private:
    Routine ShowUI()
    {
        co_await Seconds(2);
        _playerFacade->CanShowUI = true;
    }
    void Reset() { _playerFacade->Reset(); }

    Ref<PlayerMovementFacade> _playerFacade;
    Ref<HotBarModel> _hotBarModel;
};
// The name carries its namespace because Game::Controllers registers a class with the same short
// name.
REGISTER_TYPE_AS("ThirdPerson::PlayerMovementController", PlayerMovementController)
} // namespace Game::ThirdPerson
