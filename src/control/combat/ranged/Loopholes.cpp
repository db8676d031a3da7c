#include "control/combat/ranged/Loopholes.h"

#include "engine/physics/Collider.h"

REGISTER_TYPE(Loopholes)

namespace
{
// The part of the way that lies in the box, from its start to its end; none if it misses the box.
std::optional<std::pair<Vector3, Vector3>> Cut(const Ray& way, const Bounds& box)
{
    float begin = 0, end = std::numeric_limits<float>::infinity();
    for (int axis = 0; axis < 3; ++axis)
    {
        const float low = box.Min()[axis] - way.origin[axis], high = box.Max()[axis] - way.origin[axis];
        const float speed = way.direction[axis];
        if (speed == 0 && (low > 0 || high < 0))
            return {};
        if (speed == 0)
            continue;
        begin = std::max(begin, std::min(low / speed, high / speed));
        end = std::min(end, std::max(low / speed, high / speed));
    }
    return begin < end ? std::optional(std::pair(way.At(begin), way.At(end))) : std::nullopt;
}
} // namespace

bool Loopholes::LetPass(const Collider& thing, const Ray& shot)
{
    const auto loopholes = thing.GetComponent<Loopholes>();
    const auto* const box = dynamic_cast<const BoxCollider*>(&thing);
    if (!loopholes || !box)
        return false;
    const Transform& place = thing.GetTransform();
    const Ray way{place.InverseTransformPoint(shot.origin), place.InverseTransformVector(shot.direction)};
    const auto inside = Cut(way, {box->Center(), box->Size() * 0.5f});
    return !inside || std::ranges::any_of(
                          loopholes->_openings, [&](const Bounds& opening)
                          { return opening.Contains(inside->first) && opening.Contains(inside->second); });
}
