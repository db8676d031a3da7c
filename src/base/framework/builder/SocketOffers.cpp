#include "base/framework/builder/SocketOffers.h"

#include "base/framework/builder/BuilderSight.h"
#include "base/framework/builder/PartsAround.h"
#include "base/framework/BuildManager.h"
#include "base/framework/SocketBehaviour.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Physics.h"
#include "story/tutorial/TutorialBuildingModel.h"

namespace Framewright::Runtimes
{
namespace
{
// Whether a wall there would stand between the top of some stairs and the storey to which they lead.
bool EndsStairs(const PartPlace& wall)
{
    constexpr float thick = 0.5f, halfWidth = 1.5f, step = 0.5f, far = 4; // metres
    return std::ranges::any_of(
        BuildManager::Instance()->PartsNear({wall.position, Vector3(far, far, far)}),
        [&](const Ref<PartBehaviour>& stairs)
        {
            if (stairs->Type != PartType::Stair || stairs->Exit == Vector3())
                return false;
            const Vector3 exit = stairs->GetTransform().TransformPoint(stairs->Exit);
            const Vector3 away = glm::abs(glm::inverse(wall.rotation) * (exit - wall.position));
            return away.x < halfWidth && away.y < step && away.z < thick && IsOverFloor(exit);
        });
}
} // namespace

SocketOffers::SocketOffers(const PartBehaviour& part, const BuilderSight& sight)
    : part(part),
      sight(sight),
      _tutorial(Core::Model<Game::Models::TutorialBuildingModel>())
{
}

bool SocketOffers::IsOffered(const SocketBehaviour& socket) const
{
    const PartBehaviour& own = *socket.AttachedPart();
    if (socket.IsDisabled || own.AvoidAnchoredOnSocket || !own.IsActiveAndEnabled() || !socket.AllowPart(part))
        return false;
    if (IsSloped(part) && (CountFloorsBeside(socket) > 1 || CarriesWall(own)))
        return false;                  // it would begin inside the house
    constexpr float highestRidge = 12; // metres above the floor
    if (IsSloped(part) && IsSloped(own) && !IsOverFloor(PlaceAt(socket, part).middle, highestRidge))
        return false; // it would rise on beyond the house
    if (part.Type == PartType::Wall && IsSloped(own) &&
        !FindWall(PlaceAt(socket, part).position - Math::Up * wallHeight))
        return false; // nothing below the high edge of the roof would carry it
    return !WouldBlockTheWay(socket) && !IsWrongForGable(socket) && !IsDoorwayBelowFloor(socket) && !IsHidden(socket) &&
           _tutorial->OnCanPartSnap(own).value_or(true);
}

// Whether it would close the way up some stairs, or be steps to a wall without a doorway.
bool SocketOffers::WouldBlockTheWay(const SocketBehaviour& socket) const
{
    constexpr float near = 0.4f; // metres
    if (part.Type == PartType::Wall)
        return !part.HasDoorAt(part.GetTransform().Position()) && EndsStairs(PlaceAt(socket, part));
    if (IsSloped(part) || (part.Type != PartType::Floor && part.Type != PartType::Stair))
        return false;
    if (part.Type == PartType::Floor)
        return bool(FindStairsBelow(PlaceAt(socket, part).position));
    const auto wall = FindWall(socket.GetTransform().Position(), near);
    return wall && !wall->HasDoorAt(wall->GetTransform().Position());
}

bool SocketOffers::IsWrongForGable(const SocketBehaviour& socket) const
{
    return part.Type == PartType::Pillar && (CarriesWall(*socket.AttachedPart()) || IsAlongRoof(socket));
}

// Whether a gable there would stand below the low or high edge of a roof, though it only closes the sides.
bool SocketOffers::IsAlongRoof(const SocketBehaviour& socket) const
{
    constexpr float near = 0.5f, highest = 1, far = 4; // metres
    if (part.Type != PartType::Pillar)
        return false;
    const Vector3 place = PlaceAt(socket, part).position;
    bool isAlong = false;
    for (const Ref<PartBehaviour>& roof : BuildManager::Instance()->PartsNear({place, Vector3(far, far, far)}))
    {
        if (!IsSloped(*roof) || !roof->Eaves.empty()) // corners of roofs have no open sides
            continue;
        const Vector3 inRoof = roof->GetTransform().InverseTransformPoint(place) - roof->MeshBounds.center;
        const Vector3 away = glm::abs(inRoof), edge = roof->MeshBounds.extents;
        if (away.y > edge.y + highest)
            continue;
        if (std::abs(away.x - edge.x) < near && away.z < edge.z)
            return false;
        isAlong = isAlong || (std::abs(away.z - edge.z) < near && away.x < edge.x);
    }
    return isAlong;
}

// A doorway between two floors stands on the higher one: on the other, nobody would get through below its lintel.
bool SocketOffers::IsDoorwayBelowFloor(const SocketBehaviour& socket) const
{
    constexpr float step = 0.35f, beside = 0.3f; // metres
    const PartBehaviour& own = *socket.AttachedPart();
    if (own.Type != PartType::Foundation || !part.HasDoorAt(part.GetTransform().Position()))
        return false;
    const Vector3 outside = socket.GetTransform().Position() + socket.GetTransform().Forward() * beside;
    return std::ranges::any_of(
        BuildManager::Instance()->PartsNear({outside, Vector3()}),
        [&](const Ref<PartBehaviour>& other)
        {
            return other->Type == PartType::Foundation && other->Holds(outside) &&
                   other->GetTransform().Position().y > own.GetTransform().Position().y + step;
        });
}

// Whether the house hides the place: that for a wall between two rooms from outside, that for a gable at its far end,
// or that for an awning behind it.
bool SocketOffers::IsHidden(const SocketBehaviour& socket) const
{
    const bool isGable = part.Type == PartType::Pillar;
    const bool isInner = part.Type == PartType::Wall && !sight.isOnAPart && CountFloorsBeside(socket) > 0;
    if (!sight.isThirdPerson || (!isGable && !isInner && !IsOutside(socket)))
        return false;
    constexpr float above = 0.3f; // metres over the wall that carries a gable
    constexpr float thick = 0.4f; // metres of what may hide its foot
    const Vector3 place = PlaceAt(socket, part).position + Math::Up * (isGable ? above : 1);
    const auto isBlocked = [&](const Vector3& from)
    {
        const float length = std::max(Math::Distance(from, place) - thick, 0.0f);
        return Physics::Raycast({from, place - from}, length, Layers::MaskOf({"Scenery"}), Triggers::Ignore);
    };
    return isBlocked(sight.feet + Math::Up) && (!isGable || isBlocked(sight.camera.GetTransform().Position()));
}

bool SocketOffers::IsOutside(const SocketBehaviour& socket) const
{
    return sight.isThirdPerson && part.Type == PartType::Floor && !IsOverFloor(PlaceAt(socket, part).middle);
}

bool SocketOffers::IsAwning(const SocketBehaviour& socket) const
{
    constexpr float head = 1.5f; // metres
    return sight.feet.y < socket.GetTransform().Position().y - head && IsOutside(socket);
}

bool SocketOffers::IsUpstairs(const SocketBehaviour& socket, float lowest) const
{
    constexpr float highest = 7; // metres above his feet, as lowest is
    const Vector3 way = socket.GetTransform().Position() - sight.feet;
    return sight.isThirdPerson && way.y > lowest && way.y < highest &&
           glm::length(way * Vector3(1, 0, 1)) < sight.reach;
}

// ---- Why there is none ----

LocalizationKeyID SocketOffers::WhyNone() const
{
    using enum LocalizationKeyID;
    const Ref<SocketBehaviour> taken = FindTaken();
    if (taken && IsFreeUpstairs())
        return Why_Upstairs;
    // From outside, roofs behind a roof have no room, and whoever stands before a wall can't step closer to the next.
    if ((!taken || (part.Type == PartType::Wall && !sight.IsAtAWall()) || sight.isOnAPart) && IsFreeFartherAway())
        return Why_TooFar;
    if (taken)
        return taken->CheckOccupancy(part) || !IsAlongRoof(*taken) ? Why_Taken : Why_NoGable;
    return !NeedsWall(part) ? Why_NoFloor : sight.IsAtAWall() ? Why_Loose : Why_NoWall;
}

// Those at the part that the dot is on come first, as others may lie nearer to the dot behind it.
Ref<SocketBehaviour> SocketOffers::FindTaken() const
{
    constexpr float aside = 12, near = 25; // degrees; whoever looks past a house means the ground beside it
    constexpr float unfit = 12;   // a place that is taken is rather meant than one that only doesn't suit the part
    constexpr float atHouse = 50; // whoever stands before a wall doesn't see its top
    const float widest = part.Type == PartType::Wall && !sight.partAtDot && !sight.isOnAPart ? aside
                         : NeedsWall(part) && sight.partAtDot                                ? atHouse
                                                                                             : near;
    const float reach = sight.FarReach();
    Ref<SocketBehaviour> best;
    float least = Physics::Endless;
    for (const Ref<PartBehaviour>& own :
         BuildManager::Instance()->PartsNear({sight.feet, Vector3(reach, reach, reach)}))
        for (const Ref<SocketBehaviour>& socket : own->Sockets())
        {
            const Vector3 place = socket->GetTransform().Position();
            const float angle = Math::Angle(sight.ray.direction, place - sight.ray.origin);
            const float effort = angle - (own == sight.partAtDot ? widest : 0);
            if (angle >= widest || effort >= least || Math::Distance(place, sight.feet) >= reach ||
                !socket->GetOffsetPart(part.Id))
                continue;
            const float worth = effort + (socket->CheckOccupancy(part) ? 0 : unfit);
            if (worth >= least || (worth > effort && !WouldBlockTheWay(*socket) && !IsWrongForGable(*socket)))
                continue;
            best = socket;
            least = worth;
        }
    return best;
}

// Whether he has to look up, or go upstairs, as nothing is free on his storey.
bool SocketOffers::IsFreeUpstairs() const
{
    constexpr float overhead = 2.5f; // metres: the top of a wall
    constexpr float step = 2;        // metres; neighbouring floors may be some steps higher
    const Bounds near{sight.feet, Vector3(sight.reach, 2 * sight.reach, sight.reach)};
    const bool isCeiling = part.Type == PartType::Floor && !IsSloped(part) && sight.isOnAPart;
    const auto isHere = [&](const SocketBehaviour& socket)
    {
        if (isCeiling && socket.GetOffsetPart(part.Id))
        {
            const float above = PlaceAt(socket, part).middle.y - sight.feet.y;
            return above > 0 && above < storey && !IsOutside(socket) && IsOffered(socket);
        }
        return IsFlatFloor(*socket.AttachedPart()) &&
               std::abs(socket.GetTransform().Position().y - sight.feet.y) < step && IsOffered(socket);
    };
    const auto isUp = [&](const SocketBehaviour& socket)
    {
        return (IsUpstairs(socket, storey) ||
                (IsUpstairs(socket, overhead) && !sight.IsInView(socket.GetTransform().Position()))) &&
               IsOffered(socket);
    };
    return !IsAnySocketNear(near, isHere) && IsAnySocketNear(near, isUp);
}

// Whether he aims at a free place beyond his reach.
bool SocketOffers::IsFreeFartherAway() const
{
    const float far = 3 * sight.reach;
    return IsAnySocketNear(
        {sight.feet, Vector3(far, far, far)},
        [&](const SocketBehaviour& socket)
        {
            const Vector3 place = socket.GetTransform().Position();
            return Math::Distance(place, sight.feet) >= sight.reach && sight.IsNearDot(place) && IsOffered(socket);
        });
}
} // namespace Framewright::Runtimes
