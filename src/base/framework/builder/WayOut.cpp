/*
 * Decides whether stairs would cut somebody off from the ground outside by walking a grid of
 * places twice, once as if the stairs weren't there and once with their boxes in the way. A Search
 * takes the boxes from the registered part of the same Id, moves them to where the preview stands,
 * and spreads from a start until it leaves the building or has no place left. Stairs block the way
 * if some start gets out without them but not with them.
 */
#include "base/framework/builder/WayOut.h"

#include "base/framework/BuildManager.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshObstacle.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

#include <set>

namespace Framewright::Runtimes
{
namespace
{
constexpr float radius = 0.28f, height = 1.8f, step = 0.35f, climb = 1; // metres: the player's size and steps

// A gate counts as no part, so a closed door doesn't stop the walker in IsFree.
bool IsPart(const Collider& thing) // doors open
{
    const auto door = thing.GetGameObject().GetComponentInParent<NavMeshObstacle>();
    return thing.GetGameObject().GetComponentInParent<PartBehaviour>() && !(door && door->isGate);
}

// Looks for a way on foot from some place to the ground outside.
class Search
{
public:
    Search(const PartBehaviour& stairs, int obstacles) : _stairs(stairs.GetTransform()), _obstacles(obstacles)
    {
        const Ref<PartBehaviour> kind = BuildManager::Instance()->GetPart(stairs.Id); // a preview has only its looks
        // Carries a point from where the registered part stands to the same spot on the preview.
        // The inverse below then takes world places into each box's own space.
        const Matrix4 toStairs = _stairs.LocalToWorld() * glm::inverse(kind->GetTransform().LocalToWorld());
        for (const Ref<BoxCollider>& box : kind->GetGameObject().GetComponentsInChildren<BoxCollider>(true))
            _slopes.push_back({glm::inverse(toStairs * box->GetTransform().LocalToWorld()), *box});
    }

    // Spreads breadth first over cells of 0.4 m that are turned like the stairs. A cell off the
    // building, or more than 40 paces (16 m) from the start along either axis, counts as outside.
    bool GetsOut(const Vector3& from, bool hasStairs) const
    {
        constexpr float pace = 0.4f;
        constexpr int farthest = 40; // paces
        Vector3 start = from;
        // A start that only the stairs make unfree also returns true here, so it is never counted
        // against them.
        if (!FindGround(start) || !IsFree(start, hasStairs))
            return true; // nobody stands there
        std::vector<std::pair<std::pair<int, int>, Vector3>> open{{{0, 0}, start}};
        std::set<std::pair<int, int>> seen{{0, 0}};
        // By index, as the list grows while it is walked, which would invalidate iterators.
        for (std::size_t i = 0; i < open.size(); ++i)
            for (const auto& [x, z] : {std::pair(1, 0), {-1, 0}, {0, 1}, {0, -1}})
            {
                const auto [cell, here] = open[i];
                const std::pair next(cell.first + x, cell.second + z);
                Vector3 there = here + _stairs.Rotation() * Vector3(pace * float(x), 0, pace * float(z));
                const bool isOnPart = FindGround(there);
                // A blocked cell isn't marked as seen, since a neighbour at another height may
                // still reach it. For a rise above 0.35 m there must also be room for him above
                // the place that he leaves.
                if (seen.contains(next) || !IsFree(there, hasStairs) ||
                    (there.y > here.y + step && !IsFree(Vector3(here.x, there.y, here.z), hasStairs)))
                    continue;
                if (!isOnPart || std::max(std::abs(next.first), std::abs(next.second)) > farthest)
                    return true;
                seen.insert(next);
                open.emplace_back(next, there);
            }
        return false;
    }

private:
    struct Slope
    {
        Matrix4 toBox;
        const BoxCollider& box;
    };

    // Moves the place to the ground there. Returns whether that belongs to a building.
    bool FindGround(Vector3& place) const
    {
        constexpr float deepest = 1.5f;
        RaycastHit hit;
        if (!Physics::Raycast(
                {place + Math::Up * climb, -Math::Up}, hit, climb + deepest, Layers::Visible, Triggers::Ignore))
            return false;
        place = hit.point;
        return IsPart(*hit.collider);
    }

    bool IsFree(const Vector3& feet, bool hasStairs) const
    {
        // The capsule begins 0.35 m above the feet, so whatever is low enough to step on doesn't
        // block. Its end spheres have their centres at 0.63 m and 1.52 m.
        const Vector3 low = feet + Math::Up * (step + radius), high = feet + Math::Up * (height - radius);
        for (const Ref<Collider>& thing : Physics::OverlapCapsule(low, high, radius, _obstacles, Triggers::Ignore))
            if (IsPart(*thing))
                return false;
        if (!hasStairs)
            return true;
        constexpr int spheres = 5;
        for (int i = 0; i < spheres; ++i)
            for (const auto& [toBox, box] : _slopes)
            {
                const Vector3 place = Math::Lerp(low, high, float(i) / (spheres - 1));
                const Vector3 away = glm::abs(Vector3(toBox * Vector4(place, 1)) - box.Center()) - box.Size() * 0.5f;
                // Negative parts of away lie within the box and become 0, so the length is the
                // distance from the sphere's centre to the box.
                if (glm::length(glm::max(away, Vector3())) < radius)
                    return false;
            }
        return true;
    }

    const Transform& _stairs;
    int _obstacles;
    std::vector<Slope> _slopes;
};
} // namespace

bool BlocksWayOut(const PartBehaviour& stairs, const Vector3& player, int obstacles)
{
    constexpr float beside = 2; // metres from the middle of the stairs
    const Search search(stairs, obstacles);
    const Transform& place = stairs.GetTransform();
    std::vector<Vector3> starts;
    const Vector3 away = glm::abs(place.InverseTransformPoint(player) - stairs.MeshBounds.center);
    if (away.x > stairs.MeshBounds.extents.x || away.z > stairs.MeshBounds.extents.z) // else they lift him
        starts.push_back(player);
    for (const Vector3& side : {Math::Forward, -Math::Forward, Math::Right, -Math::Right})
        starts.push_back(place.Position() + place.Rotation() * side * beside);
    // The second search runs only if the first got out: a place that was shut in before isn't the
    // fault of the stairs.
    return std::ranges::any_of(
        starts, [&](const Vector3& start) { return search.GetsOut(start, false) && !search.GetsOut(start, true); });
}
} // namespace Framewright::Runtimes
