#include "control/input/PressDispatcher.h"

#include "control/combat/IWeaponInteractor.h"
#include "control/input/PlayerInput.h"
#include "control/look/HitZoneManager.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "creatures/enemies/Dangers.h"
#include "creatures/Target.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/SavableItem.h"
#include "world/interactables/Doors.h"

namespace Game::Models
{
REGISTER_TYPE(PressDispatcher, Order::PressDispatcher)

void PressDispatcher::Awake()
{
    _player = Core::Model<Sundrift::PlayerEventHandler>();
    _weapon = _player->GetGameObject().GetComponentInChildren<IWeaponInteractor>(true);
    _hotBar = Core::Model<HotBarModel>();
}

void PressDispatcher::Update()
{
    constexpr double click = 0.25; // seconds; a longer press is held
    const Ref<PlayerInput> input = PlayerInput::Instance();
    FollowView();
    if (input->AttackBegins())
    {
        ++_pressCount;
        _pressedAt = Time::UnscaledNow();
        _meaning = Meaning::Open;
    }
    if (input->AttackTap())
    {
        if (_meaning == Meaning::Open && input->AttackHeld() && !CanStrike())
            _meaning = Meaning::Late;
        else if (_meaning == Meaning::Open)
            Dispatch();
    }
    else if (!input->AttackHeld())
    {
        if (_meaning == Meaning::Late && input->AttackEnds())
            Dispatch();
        _meaning = Meaning::Settled;
    }
    else if (_meaning == Meaning::Blow)
    {
        if (!CanStrike())
            _meaning = Meaning::Settled; // something has interrupted the blows
        else if (IsBlow())
            Strike();
    }
    else if (_meaning != Meaning::Settled)
    {
        if (input->AttackBegins() ? IsOnlyBlow() : Time::UnscaledNow() - _pressedAt > click && IsBlow())
            Strike();
    }
}

void PressDispatcher::FollowView()
{
    constexpr float calm = 1.7f; // a second, about 60 degrees: no hand is quieter
    constexpr float most = 0.2f; // so that a turn counts for a tenth of a second after its end
    const float turn = _turn + glm::length(PlayerInput::Instance()->CameraInput());
    _turn = std::clamp(turn - calm * Time::UnscaledDeltaTime(), 0.0f, most);
}

void PressDispatcher::Dispatch()
{
    _meaning = Meaning::Settled;
    const bool isAtPeace = _player->CanUseWeapon && !IsFighting();
    if (IsPlacing())
        Serve(OnPlace);
    else if (!OnShot.IsEmpty())
        OnShot();
    else if (isAtPeace && IsSecondClick())
        return;
    else if (isAtPeace && IsNearbyMeant().value_or(false))
        Serve(OnUseNearby);
    else if (HoldsConsumable() && (_player->CanUseWeapon || IsFighting()))
        Serve(OnConsume);
    else if (IsBlow())
        Strike();
    else if (!IsAtBesetDoor() || DoorAhead()->IsOpened()) // shutting it lets nobody in
        Serve(OnUse);
}

void PressDispatcher::Serve(const Event<>& event)
{
    _servedAt = Time::UnscaledNow();
    event();
}

// What the first of two quick clicks was for may be gone, taken or put down. The second isn't for what stands behind
// it.
bool PressDispatcher::IsSecondClick() const
{
    constexpr double quick = 0.3; // seconds between them
    return _pressedAt - _servedAt < quick;
}

void PressDispatcher::Strike()
{
    constexpr double habit = 2; // seconds that a chase lasts after each blow, as behind a rabbit
    if (PlayerInput::Instance()->MoveInput() != Vector2(0, 0))
        _chasesUntil = Time::Now() + habit;
    _meaning = Meaning::Blow;
    OnBlow();
}

// With the controls on the screen there is a button for it, and touches still strike and use things.
bool PressDispatcher::IsPlacing() const
{
    return !OnPlace.IsEmpty() && !PlayerInput::Instance()->IsMobileInput();
}

bool PressDispatcher::HoldsConsumable() const
{
    const CellModel& cell = _hotBar->EquipCell();
    return cell.IsHasItem() && cell.Item()->IsCanConsume();
}

// Nobody strikes with a bow, a gun or a meal.
bool PressDispatcher::CanStrike() const
{
    return !IsPlacing() && !_weapon->RangedWeaponEquiped() && !HoldsConsumable();
}

// Otherwise a press uses what the player looks at, if it can be used.
bool PressDispatcher::IsBlow() const
{
    return CanStrike() && (_player->CanUseWeapon || IsFighting());
}

// Whether it is a blow wherever the player looks when he lets the button go. Then the blow begins at once. In peace,
// whoever walks or turns may be on his way to something that he wants to use, and a free pointer may be dragged.
bool PressDispatcher::IsOnlyBlow() const
{
    if (!IsBlow() || !Input::Current().IsPointerLocked())
        return false;
    if (IsFighting() || IsAtCreature())
        return true;
    const bool isStanding = PlayerInput::Instance()->MoveInput() == Vector2(0, 0) && _turn == 0;
    return isStanding && !IsSecondClick() && !IsNearbyMeant().value_or(false);
}

// Whether blows come first, whatever the player looks at. The keys still use things.
bool PressDispatcher::IsFighting() const
{
    const bool isChasing = Time::Now() < _chasesUntil && PlayerInput::Instance()->MoveInput() != Vector2(0, 0) &&
                           IsCreatureAhead(_player->GetTransform());
    return isChasing || IsInDanger(*_player->GetComponent<Target>()) || IsAtBesetDoor();
}

bool PressDispatcher::IsAtCreature() const
{
    const Ref<Sundrift::RaycastData> look = _player->RaycastData.Value();
    const Ref<Collider> part = look ? look->HitInfo().collider : nullptr;
    return part && HitZoneManager::IsAlive(*part);
}

Ref<ManualDoorOpener> PressDispatcher::DoorAhead() const
{
    const Ref<Sundrift::RaycastData> look = _player->RaycastData.Value();
    const Ref<GameObject> object = look ? look->HitObject() : nullptr;
    return object ? object->GetComponent<ManualDoorOpener>() : nullptr;
}

// Whoever strikes at those who scratch at his door doesn't let them in.
bool PressDispatcher::IsAtBesetDoor() const
{
    const Ref<ManualDoorOpener> door = DoorAhead();
    return door && IsBeset(*door, _player->GetTransform(), _player->Aim.Active());
}
} // namespace Game::Models
