#include "control/input/PressDispatcher.h"

#include "control/input/PlayerInput.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "creatures/enemies/Dangers.h"

namespace Game::Models
{
REGISTER_TYPE(PressDispatcher, Order::PressDispatcher)

void PressDispatcher::Awake()
{
    _player = Core::Model<Sundrift::PlayerEventHandler>();
}

void PressDispatcher::Update()
{
    constexpr double click = 0.25; // seconds; a longer press is held
    const Ref<PlayerInput> input = PlayerInput::Instance();
    const bool canStrike = !IsPlacing() && !IsAiming();
    if (input->AttackBegins())
    {
        _pressedAt = Time::UnscaledNow();
        _meaning = Meaning::Open;
    }
    if (input->AttackTap())
    {
        if (_meaning == Meaning::Open)
            Dispatch();
    }
    else if (!input->AttackHeld() || (_meaning == Meaning::Blow && !canStrike))
        _meaning = Meaning::Settled; // let go, or something has come between
    else if (
        _meaning != Meaning::Settled && canStrike && Time::UnscaledNow() - _pressedAt > click &&
        (_player->CanUseWeapon || IsFighting()))
        Strike();
}

void PressDispatcher::Dispatch()
{
    _meaning = Meaning::Settled;
    if (IsPlacing())
        OnPlace();
    else if (IsAiming())
        OnShot();
    else if (IsFighting())
        Strike();
    else if (!_player->CanUseWeapon)
        OnUse();
    else if (!UseNearby().value_or(false))
        Strike();
}

void PressDispatcher::Strike()
{
    constexpr double habit = 2; // seconds; as long one goes on striking behind a rabbit
    if (PlayerInput::Instance()->MoveInput() != Vector2(0, 0))
        _chasesUntil = Time::Now() + habit;
    _meaning = Meaning::Blow;
    OnBlow();
}

// Fingers have a button for it, and go on striking and using things.
bool PressDispatcher::IsPlacing() const
{
    return !OnPlace.IsEmpty() && !PlayerInput::Instance()->IsMobileInput();
}

// Also before the bow is drawn, which it never is at a chest.
bool PressDispatcher::IsAiming() const
{
    return _player->Aim.Active() || !OnShot.IsEmpty();
}

// A press that comes now is meant as a blow, whatever the player looks at. His keys still use things.
bool PressDispatcher::IsFighting() const
{
    const bool isChasing = Time::Now() < _chasesUntil && PlayerInput::Instance()->MoveInput() != Vector2(0, 0);
    return isChasing || IsAnEnemyNear(_player->GetTransform().Position());
}
} // namespace Game::Models
