#pragma once

#include "control/combat/Lunge.h"
#include "world/mineables/ExtractionSetting.h"

class Collider;
class WeaponReach;
namespace Sundrift
{
class MineableObject;
class PlayerBehaviour;
} // namespace Sundrift

// Decides whom or what a blow of the player is for: the creature that he looks at or that is a danger to him, or the
// thing in the middle of his view.
class BlowTarget
{
public:
    BlowTarget(Sundrift::PlayerBehaviour& player, const WeaponReach& reach) : _player(player), _reach(reach) {}

    std::vector<Sundrift::ExtractionSetting> work; // that the tool in hand does

    void FollowView(); // in every frame
    void NoteHurt(const Ref<GameObject>& by);

    Ref<Collider> Find() const; // none for a blow at the air, or at a part of a house above him
    // The same for a blow that falls now. Prey that had the outline as it began has run a little farther.
    Ref<Collider> Struck() const;
    Ref<Collider> Fleeing() const; // the same prey, or none
    Ref<Collider> Fled() const;    // living prey that was in reach just now, or still is
    std::optional<BlowAim> Aim() const;
    // The creature that a blow would reach first, or none.
    Ref<Collider> Foe() const;
    // The creature that a blow is for, whatever else the player looks at, or none.
    Ref<Collider> Opponent() const;
    // Who has just hurt the player, if he is still alive.
    Ref<GameObject> Attacker() const;
    // The nearest such creature to which the player would turn as he strikes.
    Ref<Collider> Beside(bool (*isMeant)(const Component& creature), float farthest) const;

    Ref<Collider> LookedAt() const; // within his reach
    // Whether it is a tree or a rock, but blows are for creatures now: for one that comes for the player, or for any
    // near him while he holds a weapon. What a task wants struck is meant all the same.
    bool IsOnlyInTheWay(const Collider& thing) const;
    bool IsForCreatures() const { return _isForCreatures; }
    bool IsStraightAhead(const Collider& thing) const;           // below the dot
    bool IsFitting(const Sundrift::MineableObject& place) const; // for the tool in hand
    bool SuitsTool(const GameObject& thing) const;               // which is for it, or breaks it like any tool

private:
    Ref<Collider> NearestFoe() const;
    bool IsWithin(const Collider& creature, float distance) const;
    bool MeansThing() const;
    bool IsAnyCreatureMeant() const;

    Sundrift::PlayerBehaviour& _player;
    const WeaponReach& _reach;
    Ref<Collider> _seen; // the latest creature in the middle of the view
    double _seenAt = 0;
    Ref<Collider> _prey; // the latest prey that a blow would have reached
    double _preyAt = 0;
    Ref<GameObject> _attacker;
    double _hurtAt = 0;
    bool _isForCreatures = false;
    double _lookedForCreaturesAt = 0;
};
