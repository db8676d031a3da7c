#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Sundrift
{
class PlayerEventHandler;
}
class Collider;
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
    Event<> OnPlace;     // put down the previewed thing; while this has listeners, all clicks are for it
    Event<> OnShot;      // while the player aims; only then it has listeners
    Event<> OnConsume;   // take the food, drink or medicine in hand
    Event<> OnBlow;      // raised again in each frame while the press is held
    Event<> OnUse;       // use what the player looks at; only if that can be used, it has listeners
    Event<> OnVainShot;  // a bow or gun is in hand, but not raised
    Event<> OnVainTouch; // a finger on the view uses nothing, whatever else follows
    // Whether the player means a thing that he stands at without looking at it. If so, OnUseNearby follows.
    Hook<bool()> IsNearbyMeant;
    Event<> OnUseNearby;
    // The same for what has the key's sign, or would have it if he stepped closer. In peace, a click at nothing uses it
    // as the key does.
    Hook<bool()> IsSignShown;
    Event<> OnUseSigned;
    Hook<bool()> ReachesCreature;                  // whether a blow would
    int PressCount() const { return _pressCount; } // so many have begun, the one that is held included
    bool IsArmed();            // whether a press at somebody would strike or shoot him, not only tell why it can't
    bool IsToolInHand() const; // or a weapon, and no fingers play
    bool WouldStrike();        // whether a click now would be a blow at what he looks at, and use nothing beside that
    double PressedAt() const { return _pressedAt; } // when the latest one began, unscaled

    // Whether a blow that falls now is really meant for the thing in the middle of the view, such as the player's own
    // wall. It may also be meant for something else, or for what has just gone: near an enemy, for a moment after the
    // last piece of a tree or rock, and as long as he holds the button with which he has struck anything else.
    bool IsMeantForTheView() const;
    // Whether the player isn't only still striking at what was there before. A moment after a tree has fallen, the next
    // one counts, also for the button that he still holds.
    bool IsNewWork() const;
    // Whether a blow that falls now was still meant for the tree or rock that has just given its last piece.
    bool IsLeftOver() const;
    bool HasJustFought() const; // whoever has, may still be clicking
    // Whether the player looks past the thing that he could use. Then only its key uses it, or a finger on its symbol.
    bool IsFarFromDot() const;
    bool IsHeldForWork() const { return _isForWork; } // whether the latest press was, near a tree or rock
    void NoteBlowAtOther() { _otherPress = _pressCount; }
    void NoteUsedUp(const GameObject& thing);
    const Ref<GameObject>& UsedUp() const { return _usedUp; } // the latest, or none
    void NoteHitCreature();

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
        Open,      // until the button is let go or held for a while, unless it can only be a blow
        Late,      // the same for the button on the screen, which strikes at once, but shoots when it is let go
        Gathering, // held, it has taken something, and goes on until there is something to strike
        Blow,
        Settled
    };

    void FollowView();
    Event<> PressDispatcher::*Meant();
    void Settle();
    bool IsAnsweredTouch();
    void Strike();
    void Gather();

    bool IsPlacing();
    bool IsShot() { return !OnShot.IsEmpty(); }
    bool IsEcho();
    bool IsForNearby();
    bool IsForSign();
    bool IsMeal();
    bool IsBlow();
    bool IsUse();
    bool IsVainShot();

    bool IsOnlyBlow();
    bool HoldsConsumable() const;
    bool CanStrike();
    bool MayStrikeThere() const;
    bool IsPlainlyMeant(const GameObject& thing) const;
    bool IsAtDot(const Collider& thing) const;
    bool IsOtherAtDot(const Collider& thing) const;
    bool IsRightAtDot(const Collider& part) const;
    bool IsWorkAhead(float widest = 15) const; // degrees
    bool IsFighting();
    bool IsInDanger();
    bool IsAtCreature() const;
    bool IsAtVictim() const;
    bool IsAtLoot() const;
    bool IsAtBesetDoor() const;
    Ref<GameObject> LookedAt() const;
    Ref<ManualDoorOpener> DoorAhead() const;

    static constexpr double longAgo = -60; // seconds, before the game has begun

    Ref<Sundrift::PlayerEventHandler> _player;
    Ref<IWeaponInteractor> _weapon;
    Ref<HotBarModel> _hotBar;
    Stage _stage = Stage::Settled; // of the latest press
    int _pressCount = 0;
    double _pressedAt = 0;      // unscaled
    double _servedAt = longAgo; // unscaled; when a click did anything but strike or shoot
    double _chasesUntil = 0;
    double _foughtAt = longAgo;
    double _hitCreatureAt = longAgo;
    float _turn = 0;           // how far the view has swept just now, as PlayerInput counts it
    Ref<GameObject> _gathered; // the latest thing that the held press has taken, or tried to
    bool _isInDanger = false;
    double _dangerSeenAt = longAgo; // unscaled
    int _otherPress = -1;           // the latest press whose blows reached anything but the player's own things
    double _usedUpAt = longAgo;     // when a tree or rock gave its last piece
    Ref<GameObject> _usedUp;        // that tree or rock
    int _usedUpPress = -1;          // the press that struck it
    bool _isForWork = false;
    bool _isOneTooMany = false; // the latest press began just after the last piece of a tree or rock
};
} // namespace Game::Models
