#include "base/framework/Ground.h"

#include "engine/math/Math.h"
#include "engine/physics/Physics.h"

Vector3 WalkOverGround(const Transform& from, float distance, int groundMask, bool& hasGround)
{
    constexpr float step = 0.25f;
    Vector3 place = from.Position();
    for (float way = 0; way < distance; way += step)
    {
        place += from.Forward() * step;
        RaycastHit hit;
        hasGround = Physics::Raycast({place + Math::Up * step, -Math::Up}, hit, 1, groundMask, Triggers::Ignore);
        if (hasGround)
            place.y = hit.point.y;
    }
    return place;
}
