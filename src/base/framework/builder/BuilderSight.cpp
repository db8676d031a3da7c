/*
 * Finds what the player aims at and stands on, and answers questions about the view. FindDot casts
 * the rays and stores their results, which IsAtAWall reads, so it has to run first.
 */
#include "base/framework/builder/BuilderSight.h"

#include "base/framework/builder/PartsAround.h"
#include "base/framework/PartBehaviour.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"

namespace Framewright::Runtimes
{
void BuilderSight::FindDot()
{
    const Vector3 chest = feet + Math::Up;
    rayFromPlayer = ray;
    if (isThirdPerson)
        rayFromPlayer.origin = ray.At(std::max(glm::dot(chest - ray.origin, ray.direction), 0.0f));
    if (Physics::Raycast(rayFromPlayer, dot, reach + extraReach, obstacles | ground, Triggers::Ignore))
        partAtDot = PartAt(dot);
    constexpr float step = 0.5f;
    RaycastHit below;
    isOnAPart = Physics::Raycast({feet + Math::Up * step, -Math::Up}, below, 2 * step, obstacles, Triggers::Ignore) &&
                PartAt(below);
}

bool BuilderSight::IsAtAWall() const
{
    return partAtDot && partAtDot->Type == PartType::Wall && dot.distance < reach;
}

bool BuilderSight::IsInView(const Vector3& place) const
{
    constexpr float edge = 0.1f; // of the picture
    const Vector3 seen = camera.WorldToViewport(place);
    // A place at x = 0.95 is only 0.05 from the right edge, so it doesn't count as in view.
    return seen.z > 0 && std::min({seen.x, seen.y, 1 - seen.x, 1 - seen.y}) > edge;
}

bool BuilderSight::IsNearDot(const Vector3& place, float degrees) const
{
    return Math::Angle(ray.direction, place - ray.origin) < degrees;
}
} // namespace Framewright::Runtimes
