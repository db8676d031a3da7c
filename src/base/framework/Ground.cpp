#include "base/framework/Ground.h"

#include "engine/math/Math.h"
#include "engine/physics/Physics.h"

Vector3 WalkOverGround(const Vector3& from, const Vector3& way, int groundMask, bool& hasGround)
{
    constexpr float step = 0.25f, highestStep = 0.8f, deepestStep = 0.75f; // onto floors, and down from them
    const int steps = std::max(static_cast<int>(glm::length(way) / step), 1);
    Vector3 place = from;
    for (int i = 0; i < steps; ++i)
    {
        place += way / static_cast<float>(steps);
        RaycastHit hit;
        hasGround = Physics::Raycast(
            {place + Math::Up * highestStep, -Math::Up}, hit, highestStep + deepestStep, groundMask, Triggers::Ignore);
        if (hasGround)
            place.y = hit.point.y;
    }
    return place;
}
