#include "base/framework/builder/PartsAround.h"

#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

namespace Framewright::Runtimes
{
namespace
{
constexpr float twoSteps = 0.7f; // metres by which neighbouring floors, and so their ceilings, may differ

Ref<PartBehaviour> FindPart(PartType type, const Vector3& place, float near)
{
    const auto parts = BuildManager::Instance()->PartsNear({place, Vector3(near, near, near)});
    const auto found = std::ranges::find_if(
        parts, [&](const Ref<PartBehaviour>& part)
        { return part->Type == type && Math::Distance(part->GetTransform().Position(), place) < near; });
    return found == parts.end() ? nullptr : *found;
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

bool IsFlatFloor(const PartBehaviour& part)
{
    return IsFloor(part) && !IsSloped(part);
}

bool NeedsWall(const PartBehaviour& part)
{
    return part.RequireSockets && part.Type != PartType::Wall && part.Type != PartType::Stair;
}

PartPlace PlaceAt(const SocketBehaviour& socket, const PartBehaviour& part)
{
    const PartOffset& offset = *socket.GetOffsetPart(part.Id);
    const Transform& place = socket.GetTransform();
    const Vector3 position = place.Position() + place.TransformVector(offset.Position);
    const Quaternion rotation = place.Rotation() * Math::FromEuler(offset.Rotation);
    return {position, rotation, position + rotation * part.MeshBounds.center};
}

Ref<PartBehaviour> PartAt(const RaycastHit& hit)
{
    return hit.collider->GetGameObject().GetComponentInParent<PartBehaviour>();
}

Ref<PartBehaviour> FindWall(const Vector3& place, float near)
{
    return FindPart(PartType::Wall, place, near);
}

Ref<PartBehaviour> FindStairsBelow(const Vector3& ceiling)
{
    return FindPart(PartType::Stair, ceiling - Math::Up * wallHeight, twoSteps);
}

Ref<PartBehaviour> FindCeilingOver(const Vector3& floor)
{
    return FindPart(PartType::Floor, floor + Math::Up * wallHeight, twoSteps);
}

bool CarriesWall(const PartBehaviour& part)
{
    return part.Type == PartType::Wall && FindWall(part.GetTransform().Position() + Math::Up * wallHeight);
}

int CountFloorsBeside(const SocketBehaviour& socket)
{
    constexpr float gap = 0.1f; // metres
    const Vector3 place = socket.GetTransform().Position();
    const auto isBeside = [&](const Ref<PartBehaviour>& part)
    {
        const Box& size = part->MeshBounds;
        const Vector3 away = glm::abs(part->GetTransform().InverseTransformPoint(place) - size.center) - size.extents;
        return part != socket.AttachedPart() && IsFloor(*part) && std::max({away.x, away.y, away.z}) < gap;
    };
    return int(std::ranges::count_if(BuildManager::Instance()->PartsNear({place, Vector3(1, 1, 1)}), isBeside));
}

bool IsOverFloor(const Vector3& place, float highest)
{
    constexpr float lowest = 1.8f; // metres below
    const auto isBelow = [&](const Ref<PartBehaviour>& part)
    {
        const Vector3 away = part->GetTransform().InverseTransformPoint(place) - part->MeshBounds.center;
        return IsFloor(*part) && away.y > lowest && away.y < highest && std::abs(away.x) < part->MeshBounds.extents.x &&
               std::abs(away.z) < part->MeshBounds.extents.z;
    };
    return std::ranges::any_of(
        BuildManager::Instance()->PartsNear({place - Math::Up * highest / 2.0f, Vector3(1, highest / 2, 1)}), isBelow);
}

std::optional<float> DistanceToGap(const PartBehaviour& wall, const PartPlace& place, const Ray& sight)
{
    constexpr float halfWidth = 1.5f, near = 0.3f; // metres
    const Quaternion toWall = glm::inverse(place.rotation);
    const Vector3 from = toWall * (sight.origin - place.position), way = toWall * sight.direction;
    const Vector3 through = from + way * (way.z == 0 ? -1 : -from.z / way.z);
    if (from.z * way.z >= 0 || std::abs(through.x) > halfWidth + near || through.y < 0 ||
        through.y > wall.MeshBounds.center.y + wall.MeshBounds.extents.y)
        return {};
    const auto parts =
        BuildManager::Instance()->PartsNear({place.position, Vector3(2 * halfWidth, twoSteps, 2 * halfWidth)});
    const auto isHeld = [&](float side)
    {
        const Vector3 corner = place.position + place.rotation * Vector3(side, 0, 0);
        return std::ranges::any_of(
            parts,
            [&](const Ref<PartBehaviour>& part)
            {
                const Vector3 away = part->GetTransform().InverseTransformPoint(corner);
                return part->Type == PartType::Wall && std::abs(away.y) < twoSteps && std::abs(away.z) < near &&
                       std::abs(std::abs(away.x) - halfWidth) < near;
            });
    };
    const auto isRoom = [&](float side) // there are walls around the floor on that side
    {
        const auto isAround = [&](const Ref<PartBehaviour>& part)
        {
            const Vector3 away = toWall * (part->GetTransform().Position() - place.position);
            return part->Type == PartType::Wall && std::abs(away.x) < halfWidth + near &&
                   away.z * side > halfWidth - near;
        };
        return std::ranges::count_if(parts, isAround) > 1;
    };
    const bool isOpening = isHeld(halfWidth) && isHeld(-halfWidth) && !(isRoom(1) && isRoom(-1));
    return isOpening ? std::optional(glm::distance(from, through)) : std::nullopt;
}
} // namespace Framewright::Runtimes
