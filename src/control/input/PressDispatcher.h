#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Sundrift
{
class PlayerEventHandler;
}

namespace Game::Models
{
// Decides what each press into the world is for, by mouse or finger, and tells only those whom it concerns. Everything
// that acts on presses listens here instead of asking PlayerInput: so no press ever means two things. Windows and
// buttons get theirs before, from the event system.
class PressDispatcher : public Component
{
public:
    Event<> OnPlace; // put down what is shown; while somebody listens, all presses are for this
    Event<> OnShot;  // while the player aims
    Event<> OnBlow;  // raised again in each frame while the press is held
    Event<> OnUse;   // use what the player looks at
    // Uses what the player stands before without looking at it. Returns whether it did.
    Hook<bool()> UseNearby;

    void Awake() override;
    void Update() override;

private:
    enum class Meaning
    {
        Open, // until the button is let go or held for a while
        Blow,
        Settled
    };

    void Dispatch();
    void Strike();
    bool IsAiming() const;
    bool IsFighting() const;

    Ref<Sundrift::PlayerEventHandler> _player;
    Meaning _meaning = Meaning::Settled; // of the latest press
    double _pressedAt = 0;               // unscaled
    double _chasesUntil = 0;
};
} // namespace Game::Models
