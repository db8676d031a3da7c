#include "base/framework/builder/SocketFinder.h"

#include "base/framework/builder/BuilderSight.h"
#include "base/framework/builder/PartsAround.h"
#include "engine/math/Math.h"

namespace Framewright::Runtimes
{
namespace
{
// Degrees by which the last opening in a row of walls is meant before others, if it is near.
constexpr float gapBonus = 60;
// The same for a floor in the corner between two others.
constexpr float cornerBonus = 7;

// Whether a new floor there would stand in the corner between two others.
bool IsInCorner(const SocketBehaviour& socket, const Vector3& place)
{
    constexpr float cell = 3, slack = 0.3f, step = 1; // metres
    constexpr Vector3 level(1, 0, 1);
    const Vector3 back = (socket.AttachedPart()->GetTransform().Position() - place) * level;
    const Vector3 aside = glm::cross(Math::Up, back);
    return std::ranges::any_of(
        BuildManager::Instance()->PartsNear({place, Vector3(cell, step, cell)}),
        [&](const Ref<PartBehaviour>& part)
        {
            const Vector3 way = (part->GetTransform().Position() - place) * level;
            return part->Type == PartType::Foundation &&
                   std::min(Math::Distance(way, aside), Math::Distance(way, -aside)) < slack;
        });
}
} // namespace

Ref<SocketBehaviour> SocketFinder::Find() const
{
    constexpr float high = 0.6f; // metres below the top of a wall
    const Ref<SocketBehaviour> near = FindWithin(_sight.reach);
    const bool isOnFloor = _part.Type == PartType::Wall && _sight.isOnAPart; // he may look at the end of a long room
    const bool isFartherMeant = near && (_part.Type == PartType::Foundation || isOnFloor || _offers.IsAwning(*near));
    const float reach = isFartherMeant ? _sight.reach + _sight.extraReach : near ? 0 : _sight.FarReach();
    const Ref<SocketBehaviour> found = reach > _sight.reach ? FindWithin(reach) : near;
    const bool isMeant =
        !found || !(_offers.IsAwning(*found) || (_sight.ray.direction.y < 0 && IsOverTheDot(*found, high)));
    const Ref<SocketBehaviour> meant = isMeant || !IsOpenElsewhere(*found) ? found : nullptr;
    const bool isBetweenRooms = meant && CountFloorsBeside(*meant) > 0;
    const bool isUnwanted =
        isBetweenRooms && _sight.closesWalls && _part.Type == PartType::Wall && IsFlatFloor(*meant->AttachedPart());
    const bool isEdgeMeant = !meant || isUnwanted || (isBetweenRooms && !_sight.isOnAPart);
    if (const Ref<SocketBehaviour> edge = isEdgeMeant ? FindOpenEdge(isUnwanted ? meant : nullptr) : nullptr)
        return edge;
    return isUnwanted ? nullptr : meant ? meant : _part.Type == PartType::Pillar ? FindOpenSide() : FindOpenRoom();
}

Ref<SocketBehaviour> SocketFinder::FindOpenSide() const
{
    if (!_sight.isThirdPerson || !_sight.partAtDot)
        return {};
    const float reach = _sight.reach;
    return FindLeast(
        BuildManager::Instance()->PartsNear({_sight.feet, Vector3(reach, reach, reach)}),
        [&](const SocketBehaviour& socket)
        {
            const Vector3 place = socket.GetTransform().Position();
            const bool isOpen = Math::Distance(place, _sight.feet) < reach && _sight.IsInView(place);
            return isOpen ? Math::Distance(place, _sight.dot.point) : Physics::Endless;
        });
}

Ref<SocketBehaviour> SocketFinder::FindOpenRoom() const
{
    if (_part.Type != PartType::Floor || IsSloped(_part) || !_sight.isThirdPerson || !_sight.isOnAPart)
        return {};
    constexpr float behind = -2; // metres; it would cover him in the picture
    const float reach = _sight.reach;
    return FindLeast(
        BuildManager::Instance()->PartsNear({_sight.feet, Vector3(reach, reach, reach)}),
        [&](const SocketBehaviour& socket)
        {
            const Vector3 middle = PlaceAt(socket, _part).middle, way = middle - _sight.feet;
            const bool isOpen = way.y > 0 && way.y < storey && glm::dot(way, _sight.ray.direction) > behind &&
                                Math::Distance(socket.GetTransform().Position(), _sight.feet) < reach &&
                                _sight.IsInView(middle) && !_offers.IsOutside(socket);
            return isOpen ? Math::Angle(_sight.ray.direction, middle - _sight.ray.origin) : Physics::Endless;
        });
}

Ref<SocketBehaviour> SocketFinder::FindOpenEdge(const Ref<SocketBehaviour>& instead) const
{
    constexpr float step = 1; // metres; neighbouring floors may be higher
    const Ref<PartBehaviour>& floor = _sight.partAtDot;
    if (_part.Type != PartType::Wall || !_sight.isThirdPerson || (!instead && (!floor || !IsFlatFloor(*floor))))
        return {};
    const float reach = _sight.reach;
    const Vector3 dot = _sight.dot.collider ? _sight.dot.point : _sight.ray.At(reach);
    const float height = instead ? instead->GetTransform().Position().y : dot.y;
    return FindLeast(
        BuildManager::Instance()->PartsNear({_sight.feet, Vector3(reach, reach, reach)}),
        [&](const SocketBehaviour& socket)
        {
            const Vector3 place = socket.GetTransform().Position();
            const bool isOpen = IsFlatFloor(*socket.AttachedPart()) && std::abs(place.y - height) < step &&
                                Math::Distance(place, _sight.feet) < reach && _sight.IsInView(place) &&
                                CountFloorsBeside(socket) == 0;
            return isOpen ? Math::Distance(place, dot) : Physics::Endless;
        });
}

Ref<SocketBehaviour> SocketFinder::FindWithin(float reach) const
{
    constexpr float farthestSocket = 1; // metres beyond the bounds of its part
    constexpr float behind = -0.5f;
    constexpr float steady = 5; // degrees that half a step may turn the view without moving a roof to the next wall
    const bool isRoof = _part.Type == PartType::Floor, isWall = _part.Type == PartType::Wall;
    const bool isFloorAtDot = _sight.partAtDot && _sight.dot.distance < reach && IsFloor(*_sight.partAtDot);
    const float perMetre = DegreesPerMetre();
    const float far = reach + farthestSocket;
    Ref<SocketBehaviour> best;
    float least = Physics::Endless;
    for (const Ref<PartBehaviour>& part : BuildManager::Instance()->PartsNear({_sight.feet, Vector3(far, far, far)}))
    {
        // He wouldn't see the ceiling over a room, or the wall that he puts on another one.
        const bool mustBeSeen =
            _sight.isThirdPerson && ((isRoof && !_sight.isOnAPart) || (isWall && !IsFlatFloor(*part)));
        for (const Ref<SocketBehaviour>& socket : part->Sockets())
        {
            const Vector3 place = socket->GetTransform().Position(), way = place - _sight.feet;
            const float away = glm::length(way);
            const bool isNear = away < std::min(reach, _sight.reach);
            if (!isNear && away >= reach && !_offers.IsUpstairs(*socket, storey))
                continue;
            if (_sight.isThirdPerson && glm::dot(way, _sight.ray.direction) < behind)
                continue; // it is between the camera and the player
            const float angle = Math::Angle(_sight.ray.direction, place - _sight.ray.origin);
            const float aside = isWall && IsFlatFloor(*part) ? DegreesFromEdge(socket->GetTransform()) : angle;
            float effort = Math::Lerp(aside, angle, 0.3f) + perMetre * glm::length(way * Vector3(1, 0, 1));
            if (socket == _last && isRoof)
                effort -= steady;
            if (angle >= _sight.width || effort - gapBonus >= least ||
                ((!isNear || mustBeSeen) && !_sight.IsInView(place)) || !_offers.IsOffered(*socket))
                continue;
            effort += DegreesAside(*socket, isFloorAtDot);
            if (effort >= least)
                continue;
            best = socket;
            least = effort;
        }
    }
    if (best)
        return best;
    if (_part.Type == PartType::Stair && _sight.isThirdPerson)
        return FindUnderFeet(reach);
    return NeedsWall(_part) ? FindOnLine(_sight.rayFromPlayer, reach) : nullptr;
}

Ref<SocketBehaviour> SocketFinder::FindOnLine(const Ray& ray, float reach) const
{
    RaycastHit hit;
    if (!Physics::Raycast(ray, hit, reach, _sight.obstacles, Triggers::Ignore))
        return {};
    const Ref<PartBehaviour> part = PartAt(hit);
    return part ? FindLeast(
                      {part}, [&](const SocketBehaviour& socket)
                      { return Math::Distance(socket.GetTransform().Position(), hit.point); })
                : nullptr;
}

// For stairs on the floor where he stands.
Ref<SocketBehaviour> SocketFinder::FindUnderFeet(float reach) const
{
    const Vector3 knee = _sight.feet + Math::Up * 0.5f;
    const Ref<SocketBehaviour> below = FindOnLine({knee, -Math::Up}, reach);
    if (!below)
        return {};
    const Vector3 fromMiddle = glm::abs(below->GetTransform().LocalPosition());
    const bool isInMiddle = std::max(fromMiddle.x, fromMiddle.z) < 1;
    return isInMiddle || _sight.IsInView(below->GetTransform().Position()) ? below : nullptr;
}

Ref<SocketBehaviour> SocketFinder::FindAboveHead() const
{
    constexpr float lowest = 1.8f, highest = 3.6f; // metres above his feet; floors may differ by two steps
    if (!_sight.isThirdPerson || _part.Type != PartType::Floor || IsSloped(_part) || !_sight.isOnAPart)
        return {};
    const Vector3 size = _part.MeshBounds.extents;
    return FindLeast(
        BuildManager::Instance()->PartsNear({_sight.feet + Math::Up * highest, {3, 3, 3}}),
        [&](const SocketBehaviour& socket)
        {
            const PartPlace place = PlaceAt(socket, _part);
            const Vector3 away = glm::inverse(place.rotation) * (place.position - _sight.feet);
            const bool isAbove =
                std::abs(away.x) <= size.x && std::abs(away.z) <= size.z && away.y >= lowest && away.y <= highest;
            return isAbove ? Math::Angle(_sight.ray.direction, socket.GetTransform().Position() - _sight.ray.origin)
                           : Physics::Endless;
        });
}

Ref<SocketBehaviour> SocketFinder::FindBesideFloor(const Vector3& place) const
{
    constexpr float gap = 2.2f; // metres
    if (!_sight.isThirdPerson || _part.Type != PartType::Foundation)
        return {};
    return FindLeast(
        BuildManager::Instance()->PartsNear({place, Vector3(4, 1, 4)}),
        [&](const SocketBehaviour& socket)
        {
            const float away = Math::Distance(PlaceAt(socket, _part).position, place);
            return away < gap ? away : Physics::Endless;
        });
}

// ---- Which one is meant ----

// Whoever stands beside a floor means its near edge for his walls, above all if he looks over it. Returns by how much
// more than on the floor, where he means the edge that the dot is nearest to.
float SocketFinder::DegreesPerMetre() const
{
    constexpr float near = 4.5f; // metres
    constexpr float ifDotIsOnIt = 1.5f, ifNot = 6;
    if (_part.Type != PartType::Wall || _sight.isOnAPart)
        return 0;
    return _sight.dot.collider && _sight.dot.distance < near ? ifDotIsOnIt : ifNot;
}

// Whoever puts the dot on the end of an edge means that edge, though the middle of another one may be nearer.
float SocketFinder::DegreesFromEdge(const Transform& edge) const
{
    constexpr float halfWidth = 1.2f; // metres
    const Ray& ray = _sight.ray;
    const auto across = [&](const Vector3& way) { return way - ray.direction * glm::dot(way, ray.direction); };
    const Vector3 middle = across(edge.Position() - ray.origin), side = across(edge.Right());
    const float along = -glm::dot(middle, side) / std::max(glm::dot(side, side), 0.01f);
    const Vector3 nearest = edge.Position() + edge.Right() * Math::Clamp(along, -halfWidth, halfWidth);
    return Math::Angle(ray.direction, nearest - ray.origin);
}

// The degrees by which the player must look nearer to this socket than to others before it is chosen. An upper storey,
// or a ceiling in the air beside the house, is for those who look there. Stairs begin where he stands.
float SocketFinder::DegreesAside(const SocketBehaviour& socket, bool isFloorAtDot) const
{
    constexpr float near = 0.7f; // metres from the line of sight to the middle of a ceiling
    constexpr float head = 1.5f; // metres
    if (!_sight.isThirdPerson)
        return 0;
    if (_part.Type == PartType::Wall)
        return DegreesAsideOfWall(socket, isFloorAtDot);
    if (_part.Type == PartType::Foundation)
        return IsInCorner(socket, PlaceAt(socket, _part).position) ? -cornerBonus : 0;
    if (_part.Type == PartType::Stair)
        return _sight.isOnAPart && socket.GetTransform().Position().y > _sight.feet.y + head ? _sight.width : 0;
    const Vector3 way = PlaceAt(socket, _part).middle - _sight.ray.origin;
    const bool isAtDot = glm::length(glm::cross(way, _sight.ray.direction)) <= near;
    return (isAtDot ? _offers.IsAwning(socket) : _offers.IsOutside(socket)) ? _sight.width : 0;
}

// On a floor, the dot tells which edges are meant, above all the outer ones, and from outside hardly any others; but
// whoever looks out through the last gap in his walls means that.
float SocketFinder::DegreesAsideOfWall(const SocketBehaviour& socket, bool isFloorAtDot) const
{
    constexpr float top = 1;       // metres of a wall; whoever stands before it can't look much higher
    constexpr float onEdge = 0.6f; // metres from the dot
    constexpr float far = 4;       // metres from the player; there the dot may lie on any edge without being aimed
    constexpr float otherFloor = 12, inner = 8, perMetre = 15;
    if (IsOverTheDot(socket, top))
        return _sight.width;
    const PartPlace place = PlaceAt(socket, _part);
    // The dot is beside him, and may be on the next wall.
    for (const Ray& sight : {Ray{_sight.feet + Math::Up, _sight.ray.direction}, _sight.rayFromPlayer})
        if (const auto away = _sight.isOnAPart ? DistanceToGap(_part, place, sight) : std::nullopt)
            return std::min(*away * perMetre - gapBonus, 0.0f);
    const bool isInner = CountFloorsBeside(socket) > 0;
    if (isInner && (!_sight.isOnAPart || !isFloorAtDot)) // he stands outside, or looks through the house
        return _sight.width;
    constexpr float halfWidth = 1.5f; // metres
    const Vector3 fromMiddle = glm::abs(glm::inverse(place.rotation) * (_sight.dot.point - place.middle));
    const float away = fromMiddle.z;
    // From outside, he also chooses the far edge or one at the side, by looking there or a little beyond it.
    constexpr float beyond = 1.5f, aimed = -24;
    if (!isInner && !_sight.isOnAPart && away <= (isFloorAtDot ? onEdge : beyond) && fromMiddle.x < halfWidth)
        return aimed;
    if (!isFloorAtDot)
        return 0;
    const bool isAtEnd = !_sight.isOnAPart && std::hypot(std::max(fromMiddle.x - halfWidth, 0.0f), away) <= onEdge;
    if (_sight.partAtDot != socket.AttachedPart())
        return isAtEnd ? 0 : otherFloor;
    const bool isAimed = away <= onEdge && Math::Distance(place.position, _sight.feet) <= far;
    return isInner && !isAimed ? inner : 0;
}

// Whether a wall would stand on another one, while the player looks at that, and more than so many metres below its
// top.
bool SocketFinder::IsOverTheDot(const SocketBehaviour& socket, float top) const
{
    constexpr float gable = 2; // metres; lower walls are gables, which belong on others
    if (!_sight.isThirdPerson || _part.Type != PartType::Wall || IsFlatFloor(*socket.AttachedPart()) ||
        _part.MeshBounds.extents.y * 2 <= gable)
        return false;
    const Ray& ray = _sight.ray;
    const Vector3 place = PlaceAt(socket, _part).position, way = ray.direction * Vector3(1, 0, 1);
    return ray.At(glm::dot(place - ray.origin, way) / glm::dot(way, way)).y < place.y - top;
}

// Whether the house still needs the part: a wall at the edge of a floor below this place, or a roof on a storey above.
bool SocketFinder::IsOpenElsewhere(const SocketBehaviour& place) const
{
    constexpr float far = 9, highest = 7, least = 1; // metres; the last is less than a storey
    return IsAnySocketNear(
        {_sight.feet, Vector3(far, highest, far)},
        [&](const SocketBehaviour& socket)
        {
            const float height = socket.GetTransform().Position().y;
            const float higher = height - place.GetTransform().Position().y;
            if (_part.Type == PartType::Wall)
                return higher < -least && IsFlatFloor(*socket.AttachedPart()) && _offers.IsOffered(socket) &&
                       CountFloorsBeside(socket) == 0;
            return higher > least && height < _sight.feet.y + highest && _offers.IsOffered(socket) &&
                   !_offers.IsOutside(socket);
        });
}

// The offered socket for which `effort` is least, and less than endless.
Ref<SocketBehaviour> SocketFinder::FindLeast(const std::vector<Ref<PartBehaviour>>& parts, auto effort) const
{
    Ref<SocketBehaviour> best;
    float least = Physics::Endless;
    for (const Ref<PartBehaviour>& part : parts)
        for (const Ref<SocketBehaviour>& socket : part->Sockets())
        {
            if (!socket->GetOffsetPart(_part.Id))
                continue;
            const float now = effort(*socket);
            if (now >= least || !_offers.IsOffered(*socket))
                continue;
            best = socket;
            least = now;
        }
    return best;
}
} // namespace Framewright::Runtimes
