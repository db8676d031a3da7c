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
//
// All that a press can mean stands in one list, `meanings` in the .cpp: the first that fits counts. It is settled once:
// when the press begins, if it can only be a blow or puts something down; else when the button is let go, or held for a
// while.
class PressDispatcher : public Component
{
public:
    Event<> OnPlace;    // put down the previewed thing; while this has listeners, all clicks are for it
    Event<> OnShot;     // while the player aims; only then it has listeners
    Event<> OnConsume;  // take the food, drink or medicine in hand
    Event<> OnBlow;     // raised again in each frame while the press is held
    Event<> OnUse;      // use what the player looks at; only if that can be used, it has listeners
    Event<> OnVainShot; // a bow or gun is in hand, but not raised
    // Whether the player means a thing that he stands at without looking at it. If so, OnUseNearby follows.
    Hook<bool()> IsNearbyMeant;
    Event<> OnUseNearby;
    int PressCount() const { return _pressCount; } // so many have begun, the one that is held included

    void Awake() override;
    void Update() override;

private:
    struct Meaning
    {
        bool (PressDispatcher::*fits)();
        Event<> PressDispatcher::*event; // none: the press does nothing
    };
    static const Meaning meanings[];
    enum class Stage
    {
        Open, // until the button is let go or held for a while, unless it can only be a blow
        Late, // the same for the button on the screen, which strikes at once, but shoots when it is let go
        Blow,
        Settled
    };

    void FollowView();
    Event<> PressDispatcher::*Meant();
    void Settle();
    void Strike();

    bool IsPlacing();
    bool IsShot() { return !OnShot.IsEmpty(); }
    bool IsEcho();
    bool IsForNearby();
    bool IsMeal();
    bool IsBlow();
    bool IsUse();
    bool IsVainShot();

    bool IsOnlyBlow();
    bool HoldsConsumable() const;
    bool CanStrike();
    bool IsFighting();
    bool IsAtCreature() const;
    bool IsAtBesetDoor() const;
    Ref<ManualDoorOpener> DoorAhead() const;

    Ref<Sundrift::PlayerEventHandler> _player;
    Ref<IWeaponInteractor> _weapon;
    Ref<HotBarModel> _hotBar;
    Stage _stage = Stage::Settled; // of the latest press
    int _pressCount = 0;
    double _pressedAt = 0;  // unscaled
    double _servedAt = -60; // unscaled; when a click did anything but strike or shoot
    double _chasesUntil = 0;
    float _turn = 0; // how far the view has swept just now, as PlayerInput counts it
};
} // namespace Game::Models
