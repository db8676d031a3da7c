#pragma once

#include "engine/math/Shapes.h"
#include "engine/scene/GameObject.h"

#include <functional>

class Collider;

namespace Game
{
namespace Models
{
class EnemyHealthModel;
}
class Remark;

// Things to open or to take that the player can't use now: empty, picked, or soon ripe again.
bool IsEmpty(GameObject& thing);
// Whether blows take it apart. What they only set in motion has a remark of its own.
bool BreaksUp(GameObject& thing);
bool IsNotForTheKey(GameObject& thing); // one or the other

// What is around the player as he sees it, of which he means one thing when he presses the key that uses things. All of
// these return none if there is none, or if a wall hides it. Distances are in metres, angles in degrees to each side.
struct KeySight
{
    static constexpr float reach = 2.5f, far = 5.5f; // seen from behind, things look nearer to the player than they are
    static constexpr float widest = 20;              // beyond that, he means something else
    static constexpr float besidePlayer = 110;       // the camera stands behind him and shows what is near there
    static constexpr float allRound = 180;

    // What he looks at, though the key does nothing with it from here: one of them, or none.
    struct Meant
    {
        Ref<Collider> useless; // the key is never for it, or not now
        Ref<Collider> farther; // he could use it if he stepped closer
        Ref<Remark> remark;
    };

    explicit KeySight(const Transform& player);
    KeySight(const Transform& player, const Ray& sight) : player(player), sight(sight) {}

    // What the key uses though the player looks at something else, as at a tree. It is in his picture, for its sign.
    Ref<Collider> FindForKey() const;

    Ref<Collider> Find(bool (*isMeant)(GameObject&), float farthest = reach, float farthestAside = widest) const;
    // What he could use if he stepped closer: what the dot is on, or above, rather than what stands beside
    // that.
    Ref<Collider> FindFarther(float farthestAside = widest) const;
    // The remark that he stands before, and how little he means it.
    std::pair<Ref<Remark>, float> FindRemark(float farthest = reach, float farthestAside = widest) const;
    // An open door aside isn't meant while he looks at a thing that he could use if he stepped closer.
    bool MeansOtherThan(const Collider& thing) const;
    // An animal, or a body that he wants to search.
    Ref<Models::EnemyHealthModel> FindCreature(float farthest, float farthestAside) const;
    Meant FindMeant() const;
    // Whether he only looks past trees and bushes, as they stand everywhere. Then he means what is beside him.
    bool LooksPast(const Meant& meant) const;
    // What the camera sees past a wall that hides it from his eyes, as through a doorway at his side.
    Ref<Collider> FindPastWall() const;
    // What the picture plainly shows and the key is for, from here or from a few steps away. What a task wants is
    // first.
    Ref<Collider> FindShown() const;
    // What the dot is right on, if that has an answer of its own, such as a tree or an empty chest.
    Ref<GameObject> FindUselessAtDot() const;
    // Whoever is thirsty tries the sea, from its shore or while he wades.
    bool IsAtWater() const;

    const Transform& player;
    Ray sight;

private:
    using IsMeant = std::function<bool(const Collider& thing, float distance, float aside)>;
    Ref<Collider> FindBehindWalls(const IsMeant& isMeant) const;
};
} // namespace Game
