/*
 * Answers what stands around a place by asking BuildManager for the parts near a small box and
 * then testing those candidates more exactly. Walls, stairs and ceilings share one search by type
 * and distance, while floors are found by whether they hold a point or lie below it. PlaceAt
 * instead works out where a part would stand if it were put on a socket. Nothing is kept between
 * calls.
 */
#include "base/framework/builder/PartsAround.h"

#include "base/framework/BuildManager.h"
#include "base/framework/SocketBehaviour.h"
#include "engine/math/Math.h"

namespace Framewright::Runtimes
{
namespace
{
constexpr float twoSteps = 0.7f; // metres by which neighbouring floors, and so their ceilings, may differ

Ref<PartBehaviour> FindPart(const Bounds& box, const std::function<bool(const PartBehaviour&)>& isMeant)
{
    const auto parts = BuildManager::Instance()->PartsNear(box);
    const auto found = std::ranges::find_if(parts, [&](const Ref<PartBehaviour>& part) { return isMeant(*part); });
    return found == parts.end() ? nullptr : *found;
}

// Returns the first match in the order of PartsNear, which need not be the nearest. The box only
// narrows the choice; the distance decides.
Ref<PartBehaviour> FindPart(PartType type, const Vector3& place, float near)
{
    return FindPart(
        {place, Vector3(near, near, near)}, [&](const PartBehaviour& part)
        { return part.Type == type && Math::Distance(part.GetTransform().Position(), place) < near; });
}
} // namespace

bool IsFloor(const PartBehaviour& part)
{
    return part.Type == PartType::Foundation || part.Type == PartType::Floor;
}

bool IsSloped(const PartBehaviour& part)
{
    constexpr float flat = 0.5f; // metres
    return part.Type == PartType::Floor && part.MeshBounds.extents.y > flat;
}

PartPlace PlaceAt(const SocketBehaviour& socket, const PartBehaviour& part)
{
    const PartOffset& offset = *socket.GetOffsetPart(part.Id);
    const Transform& place = socket.GetTransform();
    const Vector3 position = place.Position() + place.TransformVector(offset.Position);
    // The offset is a turn within the socket's own frame, so it must stay on the right of the
    // product.
    const Quaternion rotation = place.Rotation() * Math::FromEuler(offset.Rotation);
    return {position, rotation, position + rotation * part.MeshBounds.center};
}

Ref<PartBehaviour> FindWall(const Vector3& place)
{
    return FindPart(PartType::Wall, place, 0.4f);
}

Ref<PartBehaviour> FindStairsBelow(const Vector3& ceiling)
{
    // For a ceiling at a height of 5.6, stairs straight below are found between 2.1 and 3.5.
    return FindPart(PartType::Stair, ceiling - Math::Up * wallHeight, twoSteps);
}

Ref<PartBehaviour> FindCeilingOver(const Vector3& floor)
{
    return FindPart(PartType::Floor, floor + Math::Up * wallHeight, twoSteps);
}

Ref<PartBehaviour> FindFloorAt(const Vector3& place)
{
    return FindPart({place, {}}, [&](const PartBehaviour& part) { return IsFloor(part) && part.Holds(place); });
}

bool IsOverFloor(const Vector3& place, float highest)
{
    constexpr float lowest = 1.8f; // metres below
    const auto isBelow = [&](const PartBehaviour& part)
    {
        // Measured in the floor's own frame, so that a turned floor is compared with its own
        // edges. With the default of 4.5, a place 2.8 above the floor's middle counts, but one 5.6
        // above, two storeys up, does not.
        const Vector3 away = part.GetTransform().InverseTransformPoint(place) - part.MeshBounds.center;
        return IsFloor(part) && away.y > lowest && away.y < highest && std::abs(away.x) < part.MeshBounds.extents.x &&
               std::abs(away.z) < part.MeshBounds.extents.z;
    };
    return bool(FindPart({place - Math::Up * highest / 2.0f, Vector3(1, highest / 2, 1)}, isBelow));
}
} // namespace Framewright::Runtimes
