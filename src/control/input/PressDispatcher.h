#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Sundrift
{
class PlayerEventHandler;
}
class IWeaponInteractor;
namespace Game
{
class ManualDoorOpener;
}

namespace Game::Models
{
class HotBarModel;

// Decides what each press into the world is for, whether it comes from the mouse or a finger, and raises only the event
// for that. Code that acts on presses listens here instead of asking PlayerInput, so no press does two things. Presses
// on windows and buttons don't get here: the event system handles them.
class PressDispatcher : public Component
{
public:
    Event<> OnPlace;   // put down the previewed thing; while this has listeners, all clicks are for it
    Event<> OnShot;    // while the player aims; only then it has listeners
    Event<> OnConsume; // take the food, drink or medicine in hand
    Event<> OnBlow;    // raised again in each frame while the press is held
    Event<> OnUse;     // use what the player looks at
    // Whether the player means a thing that he stands at without looking at it. If so, OnUseNearby follows.
    Hook<bool()> IsNearbyMeant;
    Event<> OnUseNearby;
    int PressCount() const { return _pressCount; } // so many have begun, the one that is held included
    // Whether the player looks at a door that enemies scratch at. Only the key opens it for them.
    bool IsAtBesetDoor() const;

    void Awake() override;
    void Update() override;

private:
    enum class Meaning
    {
        Open, // until the button is let go or held for a while, unless it can only be a blow
        Late, // the same for the button on the screen, which strikes at once, but shoots when it is let go
        Blow,
        Settled
    };

    void FollowView();
    void Dispatch();
    void Serve(const Event<>& event);
    void Strike();
    bool IsSecondClick() const;
    bool IsPlacing() const;
    bool HoldsConsumable() const;
    bool CanStrike() const;
    bool IsBlow() const;
    bool IsOnlyBlow() const;
    bool IsFighting() const;
    bool IsAtCreature() const;
    Ref<ManualDoorOpener> DoorAhead() const;

    Ref<Sundrift::PlayerEventHandler> _player;
    Ref<IWeaponInteractor> _weapon;
    Ref<HotBarModel> _hotBar;
    Meaning _meaning = Meaning::Settled; // of the latest press
    int _pressCount = 0;
    double _pressedAt = 0;  // unscaled
    double _servedAt = -60; // unscaled; when a click did anything but strike or shoot
    double _chasesUntil = 0;
    float _turn = 0; // how far the view has swept just now, as PlayerInput counts it
};
} // namespace Game::Models
