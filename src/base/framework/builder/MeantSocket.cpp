#include "base/framework/builder/MeantSocket.h"

#include "base/framework/builder/BuilderSight.h"
#include "base/framework/builder/PartsAround.h"
#include "base/framework/BuildManager.h"
#include "base/framework/SocketBehaviour.h"
#include "core/ModelsSystem.h"
#include "engine/math/Math.h"
#include "engine/physics/Physics.h"
#include "story/tutorial/TutorialBuildingModel.h"

namespace Framewright::Runtimes
{
namespace
{
constexpr float beside = 0.3f; // metres from an edge to the floors at it
constexpr float cell = 3;      // metres

// ---- Where a part makes no sense ----

// Whether a wall there would stand between the top of some stairs and the storey to which they lead.
bool EndsStairs(const PartPlace& wall)
{
    constexpr float halfWidth = 1.5f, near = 0.5f, far = 4; // metres
    return std::ranges::any_of(
        BuildManager::Instance()->PartsNear({wall.position, Vector3(far, far, far)}),
        [&](const Ref<PartBehaviour>& stairs)
        {
            if (stairs->Type != PartType::Stair || stairs->Exit == Vector3())
                return false;
            const Vector3 exit = stairs->GetTransform().TransformPoint(stairs->Exit);
            const Vector3 away = glm::abs(glm::inverse(wall.rotation) * (exit - wall.position));
            return away.x < halfWidth && away.y < near && away.z < near && IsOverFloor(exit);
        });
}

// Whether a gable there would stand below the low or high edge of a roof, though it only closes the sides.
bool IsAlongRoof(const Vector3& gable)
{
    constexpr float near = 0.5f, far = 4; // metres
    bool isAlong = false;
    for (const Ref<PartBehaviour>& roof : BuildManager::Instance()->PartsNear({gable, Vector3(far, far, far)}))
    {
        if (!IsSloped(*roof) || !roof->Eaves.empty()) // corners of roofs have no open sides
            continue;
        const Vector3 edge = roof->MeshBounds.extents;
        const Vector3 away = glm::abs(roof->GetTransform().InverseTransformPoint(gable) - roof->MeshBounds.center);
        if (away.y > edge.y + near)
            continue;
        if (std::abs(away.x - edge.x) < near && away.z < edge.z)
            return false;
        isAlong = isAlong || (std::abs(away.z - edge.z) < near && away.x < edge.x);
    }
    return isAlong;
}

bool MakesSense(const PartBehaviour& part, const SocketBehaviour& socket, const PartPlace& place)
{
    const bool hasDoor = part.HasDoorAt(part.GetTransform().Position());
    const Ref<PartBehaviour>& own = socket.AttachedPart();
    const bool isWalledUp =
        own->Type == PartType::Wall && FindWall(own->GetTransform().Position() + Math::Up * wallHeight);
    switch (part.Type)
    {
    case PartType::Wall: // between floors of two heights it stands on the higher one, where one gets through its door
    {
        const auto next =
            IsFloor(*own) ? FindFloorAt(place.position + place.rotation * Math::Forward * beside) : nullptr;
        return (!next || next->GetTransform().Position().y < own->GetTransform().Position().y + beside) &&
               (hasDoor || !EndsStairs(place));
    }
    case PartType::Floor:    // above the ridge of others, roofs go on only if the house goes on behind them
        if (!IsSloped(part)) // walls carry ceilings on both sides, but not over bare ground
            return !FindStairsBelow(place.position) &&
                   (own->Type != PartType::Wall || IsOverFloor(place.middle, 4 * wallHeight));
        return !isWalledUp &&
               (!IsSloped(*own) || IsOverFloor(place.middle - place.rotation * Math::Forward * cell, 4 * wallHeight));
    case PartType::Pillar:
        return !isWalledUp && !IsAlongRoof(place.position);
    case PartType::Stair: // steps lead to no closed wall
    {
        const auto wall = FindWall(socket.GetTransform().Position());
        return !wall || wall->HasDoorAt(wall->GetTransform().Position());
    }
    default:
        return true;
    }
}

// ---- Which one is meant ----

// The rows that a roof there would continue: one of walls, and one of roofs, beside it or across the ridge. An upper
// storey on which it leans counts as a roof.
int CountRows(const PartBehaviour& roof, const PartPlace& place)
{
    constexpr float near = 0.7f; // metres; neighbouring floors may differ by two steps
    bool isOnWalls = false, goesOn = false;
    for (const Ref<PartBehaviour>& part :
         BuildManager::Instance()->PartsNear({place.position, Vector3(2 * cell, wallHeight, 2 * cell)}))
    {
        const Vector3 away = glm::inverse(place.rotation) * (part->GetTransform().Position() - place.position);
        const auto isAt = [&](float side, float height, float z) {
            return Math::Distance({std::abs(away.x), away.y, away.z}, {side, height, z}) < near;
        };
        const bool isWall = part->Type == PartType::Wall;
        isOnWalls = isOnWalls || (isWall && isAt(cell, -wallHeight, 0));
        goesOn = goesOn || (isWall && isAt(0, 0, -cell)) ||
                 (part->Id == roof.Id && (isAt(cell, 0, 0) || isAt(0, 0, -2 * cell)));
    }
    return isOnWalls + 2 * goesOn;
}

// Whether the dot lies within so many metres of the lower edge of a place, or of the middle line of a level one.
bool HasDotOnIt(const PartPlace& place, const BuilderSight& sight, float near)
{
    constexpr float endOn = 0.4f; // of its length is seen: whoever looks along an edge doesn't aim at it
    const Ray& ray = sight.ray;
    const Vector3 along = place.rotation * Math::Right, seen = Math::ProjectOnPlane(along, ray.direction);
    if (glm::length(seen) < endOn)
        return false;
    const float side = glm::dot(ray.origin - place.position, seen) / glm::dot(seen, seen);
    const Vector3 edge = place.position + along * Math::Clamp(side, -cell / 2, cell / 2);
    const float ahead = glm::dot(edge - ray.origin, ray.direction);
    return Math::Distance(ray.At(Math::Clamp(ahead, sight.start, sight.end)), edge) < near;
}

// How much speaks against a place at which he doesn't aim exactly. Few people want a wall between two rooms, or
// anything on another storey or beside the house, before the rest is done; and roofs go on in rows.
int Against(const PartBehaviour& part, const PartPlace& place, const BuilderSight& sight)
{
    constexpr float head = 1.5f, below = 0.1f; // metres
    if (part.Type == PartType::Floor)
        return IsSloped(part) ? 3 - CountRows(part, place) : !IsOverFloor(place.middle);
    if (part.Type != PartType::Wall && part.Type != PartType::Stair)
        return 0;
    const Vector3 foot = place.position - Math::Up * below, side = place.rotation * Math::Forward * beside;
    const bool isInner = part.Type == PartType::Wall && FindFloorAt(foot + side) && FindFloorAt(foot - side);
    return isInner || foot.y > sight.feet.y + head;
}

// Whether it would be the ceiling above him, or stairs on the floor where he stands.
bool IsWhereHeStands(const PartBehaviour& part, const PartPlace& place, const BuilderSight& sight)
{
    const bool isStairs = part.Type == PartType::Stair;
    const float highest = isStairs ? 1.5f : 3.6f; // metres; the floors of a house may differ by two steps
    const Vector3 away = glm::abs(glm::inverse(place.rotation) * (place.middle - sight.feet));
    return (isStairs || (part.Type == PartType::Floor && !IsSloped(part))) && away.x < part.MeshBounds.extents.x &&
           away.z < part.MeshBounds.extents.z && away.y < highest;
}
} // namespace

Ref<SocketBehaviour> FindMeantSocket(const PartBehaviour& part, const BuilderSight& sight, bool isTaken)
{
    constexpr float odd = 120, exact = -15, here = 10; // degrees; docs/home.md says why
    constexpr float behind = -1;                       // metres; what is there lies between the camera and him
    const bool isOutside = part.RequireSockets && !FindFloorAt(sight.feet);
    const float perMetre = isOutside ? 8 : 0; // then he means the near side of his house
    const auto tutorial = Core::Model<Game::Models::TutorialBuildingModel>();
    const Vector3 ahead = Math::Normalize(sight.ray.direction * Vector3(1, 0, 1));
    const Vector3 reach(sight.reach, sight.reach, sight.reach);
    Ref<SocketBehaviour> best;
    float least = Physics::Endless;
    for (const Ref<PartBehaviour>& own : BuildManager::Instance()->PartsNear({sight.feet, reach}))
    {
        if (own->AvoidAnchoredOnSocket || !own->IsActiveAndEnabled() || !tutorial->OnCanPartSnap(*own).value_or(true))
            continue;
        for (const Ref<SocketBehaviour>& socket : own->Sockets())
        {
            if (socket->IsDisabled || !socket->GetOffsetPart(part.Id))
                continue;
            const PartPlace place = PlaceAt(*socket, part);
            const Vector3 position = socket->GetTransform().Position();
            const float away = glm::length((position - sight.feet) * Vector3(1, 0, 1));
            const float aside = Math::Angle(sight.ray.direction, position - sight.ray.origin);
            float effort = here;
            if (isOutside || !IsWhereHeStands(part, place, sight))
            {
                if (away > sight.reach || aside > sight.width || glm::dot(place.middle - sight.feet, ahead) < behind)
                    continue;
                const bool isShown = socket == sight.shown; // it stays there while his hand shakes
                const float near = isShown ? 0.3f : 0.25f, stays = isShown ? 1 : 0;
                effort = aside + perMetre * away - stays +
                         (HasDotOnIt(place, sight, near) ? exact : odd * float(Against(part, place, sight)));
            }
            if (effort >= least || isTaken == (socket->AllowPart(part) && MakesSense(part, *socket, place)))
                continue;
            best = socket;
            least = effort;
        }
    }
    return best;
}
} // namespace Framewright::Runtimes
