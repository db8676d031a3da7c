#pragma once

#include "engine/math/Shapes.h"
#include "engine/physics/Layers.h"
#include "engine/scene/GameObject.h"

#include <functional>

class Collider;

// Finds what the player can use, or work at, from where he stands: whatever is before him and near, wherever his line
// of sight passes. It goes over most of what lies on the ground.
class UsableThings
{
public:
    static constexpr float widest = 60; // degrees to each side of the view
    // Houses are so large that he seems to stand at one from so many metres farther off than at other things.
    static constexpr float toHouse = 1;

    // He means things so many degrees to each side of his view, and those at his feet also behind him.
    explicit UsableThings(std::function<bool(GameObject&)> isMeant, float widestAside = widest)
        : _isMeant(std::move(isMeant)),
          _widestAside(widestAside)
    {
    }

    // The one that he means: the nearer and the less aside, the more. None if there is none, or a wall is between.
    // Loot, and what a task wants, comes before plants and houses, which wait, also when it lies beside him. If nothing
    // is before him, he means what is at his feet, even behind him.
    Ref<Collider> Find(const Transform& player, const Ray& sight, float reach, LayerMask layers);

    // The one that he looks at, however far he would have to walk for it. None if a wall is between.
    Ref<Collider> FindAhead(
        const Transform& player, const Ray& sight, float farthest, float widestAside, LayerMask layers) const;

    static bool IsHouse(const Collider& thing);  // of the village, or its building site
    static bool IsMarked(const Collider& thing); // as a task wants it: a marker leads to it
    static bool IsClosed(const Collider& thing); // it only tells why it can't be used
    static bool IsFloor(const Collider& thing);  // such as a building site, on which the player stands
    // Whether it is loot, or marked, and lies within the other's area, as on a building site.
    static bool LiesOn(const Collider& thing, const Collider& ground);
    // Whether a thing is clearly nearer to him than what a task wants. Trees also grow right beside that.
    static bool StandsBefore(const Transform& player, const Collider& thing, const Collider& task);
    // Whether he stands before an open doorway, and the other thing is on its far side.
    static bool IsBeyondDoorway(const Transform& player, const Collider& door, const Collider& other);
    static float Distance(const Transform& player, const Collider& thing); // metres from the player's body
    static float Aside(const Transform& player, const Ray& sight, const Collider& thing); // degrees, to its nearer edge
    static float Aside(const Vector3& from, const Ray& sight, const Collider& thing);
    // How little a thing is meant: its distance, which counts more the farther aside it is. So many degrees aside it
    // counts twice.
    static float Effort(float distance, float aside, float twiceAsFar = 30);
    // Whatever is so near to any part of his body. Writes to the buffer, which limits how much is found.
    static std::span<const Ref<Collider>> FindNear(
        const Transform& player, float reach, LayerMask layers, std::span<Ref<Collider>> buffer);

private:
    std::function<bool(GameObject&)> _isMeant;
    float _widestAside;
    std::array<Ref<Collider>, 64> _near; // also in a meadow
    Ref<GameObject> _latest;
};
