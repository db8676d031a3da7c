/*
 * Decides whether a shot passes a box by where it enters and leaves it, measured in the box's own
 * space.
 */
#include "control/combat/ranged/Loopholes.h"

#include "engine/math/Cut.h"
#include "engine/physics/Collider.h"

REGISTER_TYPE(Loopholes)

bool Loopholes::LetPass(const Collider& thing, const Ray& shot)
{
    const auto loopholes = thing.GetComponent<Loopholes>();
    const auto* const box = dynamic_cast<const BoxCollider*>(&thing);
    if (!loopholes || !box)
        return false;
    const Transform& place = thing.GetTransform();
    const Ray way{place.InverseTransformPoint(shot.origin), place.InverseTransformVector(shot.direction)};
    const auto inside = Cut({box->Center(), box->Size() * 0.5f}, way);
    // Both ends must lie in the same opening: a slanting shot that enters by a window but leaves
    // through the wall beside it is stopped.
    return !inside ||
           std::ranges::any_of(
               loopholes->_openings, [&](const Bounds& opening)
               { return opening.Contains(way.At(inside->first)) && opening.Contains(way.At(inside->second)); });
}
