#pragma once

#include "control/look/UsableThings.h"

class BlowTarget;

// Finds what the player means among the things around him, by the rules in the .cpp: the first that finds something
// counts. Creatures come before all things, so they aren't among them.
class MeantThing
{
public:
    struct View
    {
        Ray sight;                 // from a point that is level with him, so that nothing behind him counts
        Ref<Collider> aimed;       // what the dot is on, if it is in reach, or none
        bool isAtHouse = false;    // it is on his own house, in reach or two steps away
        Ref<Collider> latest;      // what he meant before, or none
        float hands = 0, tool = 0; // metres that they reach
        float radius = 0;          // metres beside the line of sight
        LayerMask layers;
        const BlowTarget* blows = nullptr; // knows what the tool in his hand is for
    };

    explicit MeantThing(const Component& player);

    Ref<Collider> Find(const View& view);
    // Whether it is a building site or a house across which he looks at something else, also beyond his reach: at a
    // rock to strike, at what a task wants, or at a finished house.
    bool IsPassedOver(const Collider& thing) const;

private:
    using Rule = Ref<Collider> (MeantThing::*)();
    static const Rule rules[];

    Ref<Collider> FindTaskWork();
    Ref<Collider> FindWorkAtDot();
    Ref<Collider> FindUsableAtDot();
    Ref<Collider> FindUsable();
    Ref<Collider> FindWorkBeside();
    Ref<Collider> FindClosed();
    Ref<Collider> FindHouseAhead();
    Ref<Collider> FindOther();
    Ref<Collider> FindBattered();

    bool IsUsedBefore(const Collider& task, const Ref<Collider>& thing) const;
    bool IsStruckBefore(const Collider& task, const Ref<Collider>& thing) const;
    bool IsUsableMeant() const;
    bool IsStruckRather() const;
    bool IsInMidView() const;
    bool IsBesideHouse(const Collider& thing) const;
    bool IsLootAtFeet() const;
    bool StandsBefore() const;
    bool IsTaskBeforeDot() const;
    Ref<Collider> FindNearSight() const;
    Ref<Collider> FindWorkNearDot() const;
    Ref<Collider> FindWorkable();
    Ref<Collider> FindWorkableAmong(UsableThings& things) const;
    Ref<Collider> FindTreeBefore();
    Ref<Collider> FindBarrelAtFeet();

    const Transform& Player() const { return _player.GetTransform(); }
    float Distance(const Collider& thing) const { return UsableThings::Distance(Player(), thing); }
    float Aside(const Collider& thing) const { return UsableThings::Aside(Player(), _view.sight, thing); }

    const Component& _player;
    UsableThings _usableThings, _workableThings, _suitableThings; // the last for the tool in his hand
    View _view;
    Ref<Collider> _usable;    // what he could use from where he stands, or none
    Ref<Collider> _nearSight; // what can't be used and lies nearest to the line of sight, or none
    Ref<Collider> _other;     // the one of those that he rather means: what the dot is on, if it is for blows
};
