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
        _meaning = Meaning::Settled; // the button was released, or something has interrupted the blows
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

// Also true while the aim is on but the bow isn't drawn, as when the player looks at a chest.
bool PressDispatcher::IsAiming() const
{
    return _player->Aim.Active() || !OnShot.IsEmpty();
}

// Whether a press counts as a blow, whatever the player looks at. The keys still use things.
bool PressDispatcher::IsFighting() const
{
    const bool isChasing = Time::Now() < _chasesUntil && PlayerInput::Instance()->MoveInput() != Vector2(0, 0);
    return isChasing || IsAnEnemyNear(_player->GetTransform().Position());
}
} // namespace Game::Models
