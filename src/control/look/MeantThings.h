#pragma once

#include "engine/physics/Physics.h"
#include "engine/scene/Component.h"
#include "world/mineables/ExtractionSetting.h"

class Transform;

// What the player may mean: everything round him that can be used or struck, the likeliest first. It is found anew in
// each frame. Outline, cursor, key, click and blow go by it, and so does the answer to a press in vain.
class MeantThings : public Component
{
public:
    struct Thing
    {
        Ref<Collider> part;
        Vector3 place;      // of its part that is nearest to his line of sight
        float distance = 0; // metres from his body
        float aside = 0;    // degrees from his line of sight
        float effort = 0;   // the less, the likelier he means it; endless for loot that he doesn't see
        float toStrike = 0; // the same for a blow; endless for what is only for the hand
        bool isAtDot = false;
    };

    float hands = 0, tool = 0;                     // metres that they reach
    std::vector<Sundrift::ExtractionSetting> work; // that the tool in hand does

    // The sight leads through the dot in the middle of the picture, and this is the first solid thing there.
    void Find(const Ray& sight, const RaycastHit& dot);
    const std::vector<Thing>& All() const { return _things; }
    // The first that he reaches past no wall. If that can't be used, it is the work that a blow is for.
    const Thing* InReach() const;
    // What a blow is for, if the tool in hand does anything there. Whoever hunts him comes before any work.
    const Thing* ForBlow() const;
    bool IsFitting(const GameObject& thing) const; // for the tool in hand
    Ref<Collider> Loot() const;                    // a dropped item that he reaches, whichever way he faces
    // Answers a press that did nothing, for the first thing that it could have been for.
    void TellWhyNot() const;

private:
    struct Reluctance
    {
        float toUse = Physics::Endless, toStrike = Physics::Endless;
    };
    Reluctance ReluctanceFor(Collider& part) const;
    bool IsReached(const Thing& thing) const;
    bool IsHidden(const Thing& thing) const; // by a wall

    Vector3 _eyes;
    std::vector<Thing> _things;
};
