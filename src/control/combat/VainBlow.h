#pragma once

#include "engine/physics/Physics.h"
#include "engine/scene/GameObject.h"

class BlowTarget;

// A blow that reached nothing. Whoever strikes at a sleeper, a tree, a rock, a barrel or his own wall from too far
// away, or beside it, learns why nothing comes out of it. Those who run after an animal know.
struct VainBlow
{
    const Transform& player;
    const BlowTarget& target;
    float reach;  // metres
    bool insists; // he has just struck in vain from here; others may only be swinging their tools about

    void TellWhy() const;

private:
    static bool (VainBlow::*const reasons[])() const; // each tells, and returns whether it did

    bool TellOfFledPrey() const;
    bool TellOfCreature() const;
    bool IsForCreature() const;
    bool TellOfThingBesideDot() const;
    bool KnowsWhy() const;
    bool TellOfThingAtDot() const;
    bool TellHowToFish() const;
    bool TellWhereToDig() const;
    bool TellOfWorkAtHand() const;
    void TellOfTaskOrToAim(const Collider& thing) const;
    bool TellOfUsedUp() const;
    bool TellOfCliff() const;
    bool TellOfThingAhead() const;
    bool TellOfNothingToTake() const;
    bool TellOfBattered() const;
    bool TellOfWorkInPicture() const;
    bool TellOfScenery() const;
    bool TellOfWorkFarOff() const;

    float Far() const;
    float Aside() const;
    Ref<Collider> FindPreyAhead() const;
    Ref<Collider> FindWork(float distance, float widest) const; // metres, degrees
    Ref<Collider> FindTaskWork() const;
    RaycastHit FindAtDot(float distance) const; // without a collider if there is nothing
};
