#include "control/input/PressDispatcher.h"

#include "control/combat/IWeaponInteractor.h"
#include "control/input/PlayerInput.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "creatures/enemies/Dangers.h"
#include "creatures/Target.h"
#include "world/interactables/Doors.h"

namespace Game::Models
{
REGISTER_TYPE(PressDispatcher, Order::PressDispatcher)

void PressDispatcher::Awake()
{
    _player = Core::Model<Sundrift::PlayerEventHandler>();
    _weapon = _player->GetGameObject().GetComponentInChildren<IWeaponInteractor>(true);
}

void PressDispatcher::Update()
{
    constexpr double click = 0.25; // seconds; a longer press is held
    const Ref<PlayerInput> input = PlayerInput::Instance();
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
    else if (_meaning == Meaning::Blow && !CanStrike())
        _meaning = Meaning::Settled; // something has interrupted the blows
    else if (_meaning != Meaning::Settled && Time::UnscaledNow() - _pressedAt > click && IsBlow())
        Strike();
}

void PressDispatcher::Dispatch()
{
    _meaning = Meaning::Settled;
    if (IsPlacing())
        OnPlace();
    else if (!OnShot.IsEmpty())
        OnShot();
    else if (_player->CanUseWeapon && !IsFighting() && UseNearby().value_or(false))
        return;
    else if (IsBlow())
        Strike();
    else
        OnUse();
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

// Nobody strikes with a bow or a gun.
bool PressDispatcher::CanStrike() const
{
    return !IsPlacing() && !_weapon->RangedWeaponEquiped();
}

// Otherwise a press uses what the player looks at, if it can be used.
bool PressDispatcher::IsBlow() const
{
    return CanStrike() && (_player->CanUseWeapon || IsFighting());
}

// Whether blows come first, whatever the player looks at. The keys still use things.
bool PressDispatcher::IsFighting() const
{
    const bool isChasing = Time::Now() < _chasesUntil && PlayerInput::Instance()->MoveInput() != Vector2(0, 0) &&
                           IsCreatureAhead(_player->GetTransform());
    return isChasing || IsInDanger(*_player->GetComponent<Target>()) || IsAtBesetDoor();
}

// Whoever strikes at those who scratch at his door doesn't let them in.
bool PressDispatcher::IsAtBesetDoor() const
{
    const Ref<Sundrift::RaycastData> look = _player->RaycastData.Value();
    const Ref<GameObject> object = look ? look->HitObject() : nullptr;
    return object && object->GetComponent<ManualDoorOpener>() && IsBeset(object->GetTransform().Position());
}
} // namespace Game::Models
