#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Sundrift
{
class PlayerEventHandler;
}
class IWeaponInteractor;

namespace Game::Models
{
// Decides what each press into the world is for, whether it comes from the mouse or a finger, and raises only the event
// for that. Code that acts on presses listens here instead of asking PlayerInput, so no press does two things. Presses
// on windows and buttons don't get here: the event system handles them.
class PressDispatcher : public Component
{
public:
    Event<> OnPlace; // put down the previewed thing; while this has listeners, all clicks are for it
    Event<> OnShot;  // while the player aims; only then it has listeners
    Event<> OnBlow;  // raised again in each frame while the press is held
    Event<> OnUse;   // use what the player looks at
    // Uses a thing that the player stands at without looking at it. Returns whether there was one.
    Hook<bool()> UseNearby;
    int PressCount() const { return _pressCount; } // so many have begun, the one that is held included

    void Awake() override;
    void Update() override;

private:
    enum class Meaning
    {
        Open, // until the button is let go or held for a while
        Late, // the same for the button on the screen, which strikes at once, but shoots when it is let go
        Blow,
        Settled
    };

    void Dispatch();
    void Strike();
    bool IsPlacing() const;
    bool CanStrike() const;
    bool IsBlow() const;
    bool IsFighting() const;
    bool IsAtBesetDoor() const;

    Ref<Sundrift::PlayerEventHandler> _player;
    Ref<IWeaponInteractor> _weapon;
    Meaning _meaning = Meaning::Settled; // of the latest press
    int _pressCount = 0;
    double _pressedAt = 0; // unscaled
    double _chasesUntil = 0;
};
} // namespace Game::Models
