#include "base/placement/PieceFitter.h"

#include "base/framework/Ground.h"
#include "base/framework/PartBehaviour.h"
#include "base/placement/BuildingPiece.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshObstacle.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

namespace Sundrift::Building
{
namespace
{
constexpr float gap = 0.05f; // between what stands side by side

float Heading(const Vector3& way)
{
    return glm::degrees(std::atan2(way.x, way.z));
}
} // namespace

Vector3 Flat(const Vector3& normal)
{
    return Math::Normalize(Vector3(normal.x, 0, normal.z));
}

PieceFitter::PieceFitter(BuildingPiece& piece, int ground, int blockers)
    : _piece(piece),
      _place(piece.GetTransform()),
      _ground(ground),
      _blockers(blockers)
{
}

bool PieceFitter::FindWallAhead(const Ray& aim, RaycastHit& wall, float reach) const
{
    return FindFlatWall(aim, reach) && FindWall(aim, wall, reach) && !IsSameKind(*wall.collider);
}

void PieceFitter::Fit() const
{
    TurnToWall();
    KeepOffWalls();
    if (_piece.RotateAccordingSlope())
        LeanOnSlope();
}

Ref<NavMeshObstacle> PieceFitter::FindDoorway(const Ray& aim, float reach) const
{
    constexpr float farther = 7; // metres than he reaches otherwise, if the dot is on a doorway or in its opening
    RaycastHit hit;
    const bool isHit = Physics::Raycast(aim, hit, reach + farther, _ground | _blockers, Triggers::Ignore);
    if (isHit)
        if (const auto wall = hit.collider->GetComponent<NavMeshObstacle>(); wall && wall->isDoorway)
            return wall;
    const auto isThrough = [&](const Transform& doorway)
    {
        constexpr float half = 0.7f, height = 2.2f; // of the opening
        const Vector3 start = doorway.InverseTransformPoint(aim.origin);
        const Vector3 way = glm::inverse(doorway.Rotation()) * aim.direction;
        const float distance = way.z == 0 ? -1 : -start.z / way.z;
        const Vector3 place = start + way * distance;
        return distance > 0 && distance < (isHit ? hit.distance : reach + farther) && std::abs(place.x) < half &&
               place.y > 0 && place.y < height;
    };
    for (const Ref<Collider>& thing : Physics::OverlapSphere(aim.origin, reach + farther, _blockers, Triggers::Ignore))
        if (const auto doorway = thing->GetComponent<NavMeshObstacle>();
            doorway && doorway->isDoorway && isThrough(doorway->GetTransform()))
            return doorway;
    const Vector3& from = aim.origin;
    constexpr float aside = 1, steps = 1; // metres from its middle, and from its threshold to the ground outside
    constexpr float asideAtPiece = 1.6f;
    const Vector3 flat(1, 0, 1), way = (_place.Position() - from) * flat;
    const float length = std::max(glm::length(way), 0.01f);
    Ref<NavMeshObstacle> found;
    float nearest = aside;
    for (const Ref<Collider>& collider :
         Physics::OverlapSphere(_place.Position(), length + asideAtPiece, _blockers, Triggers::Ignore))
    {
        const Ref<NavMeshObstacle> doorway = collider->GetComponent<NavMeshObstacle>();
        if (!doorway || !doorway->isDoorway)
            continue;
        const Vector3 threshold = doorway->GetTransform().Position() - from;
        const float along = Math::Clamp(glm::dot(threshold, way) / length, 0, length);
        const float away =
            glm::length(threshold * flat - way / length * along) * (along < length ? 1 : aside / asideAtPiece);
        if (away >= nearest || std::abs(doorway->GetTransform().Position().y - _place.Position().y) > steps)
            continue;
        nearest = away;
        found = doorway;
    }
    return found ? found : FindOpenDoorway(aim);
}

// Whoever has a door in hand before his house means the doorway that still lacks one, though he looks past it.
Ref<NavMeshObstacle> PieceFitter::FindOpenDoorway(const Ray& aim) const
{
    constexpr float reach = 8, inIt = 0.5f; // metres
    constexpr float widest = 0.35f;         // of the picture, from its middle
    const Vector3 middle = Math::Up * 1.1f;
    const Ref<Camera> eye = Camera::Main();
    std::vector<Ref<NavMeshObstacle>> doorways;
    std::vector<Vector3> doors;
    for (const Ref<Collider>& thing : Physics::OverlapSphere(aim.origin, reach, _blockers, Triggers::Ignore))
        if (const auto obstacle = thing->GetGameObject().GetComponentInParent<NavMeshObstacle>())
        {
            if (obstacle->isGate)
                doors.push_back(obstacle->GetTransform().Position());
            else if (obstacle->isDoorway)
                doorways.push_back(obstacle);
        }
    Ref<NavMeshObstacle> found;
    float least = widest;
    for (const Ref<NavMeshObstacle>& doorway : doorways)
    {
        const Vector3 place = doorway->GetTransform().Position(), way = place + middle - aim.origin;
        const Vector3 seen = eye->WorldToViewport(place + middle);
        const float aside = std::abs(seen.x - 0.5f);
        const auto isInIt = [&](const Vector3& door) { return Math::Distance(door, place) < inIt; };
        RaycastHit hit;
        if (seen.z <= 0 || aside >= least || glm::length(way) > reach || std::ranges::any_of(doors, isInIt) ||
            (Physics::Raycast({aim.origin, way}, hit, glm::length(way), _ground | _blockers, Triggers::Ignore) &&
             hit.collider->GetComponent<NavMeshObstacle>() != doorway))
            continue;
        least = aside;
        found = doorway;
    }
    return found;
}

void PieceFitter::Fill(const NavMeshObstacle& doorway) const
{
    const Transform& wall = doorway.GetTransform();
    const bool isTurned = glm::dot(wall.Forward(), _place.Forward()) < 0;
    _place.SetPositionAndRotation(wall.Position(), wall.Rotation() * Math::FromEuler(0, isTurned ? 180 : 0, 0));
}

bool PieceFitter::IsBesideDoorway() const
{
    constexpr float near = 1, beside = 0.2f; // metres: before a wall, and between pieces of a row
    using Framewright::Runtimes::PartBehaviour, Framewright::Runtimes::PartType;
    const Box& room = _piece.Bounds();
    const auto around = [&](float width, float depth)
    {
        return Physics::OverlapBox(
            _place.TransformPoint(room.center), room.extents + Vector3(width, 0, depth), _place.Rotation(), _blockers,
            Triggers::Ignore);
    };
    const auto isWall = [](const Ref<Collider>& thing)
    {
        const auto part = thing->GetGameObject().GetComponentInParent<PartBehaviour>();
        return part && part->Type == PartType::Wall;
    };
    return std::ranges::any_of(around(near, near), isWall) &&
           std::ranges::none_of(
               around(beside, 0), [this](const Ref<Collider>& thing) { return bool(Neighbour(*thing)); });
}

// What the player has put down is a wall, too.
bool PieceFitter::FindWall(const Ray& ahead, RaycastHit& wall, float reach) const
{
    return Physics::Raycast(ahead, wall, reach, _ground | _blockers, Triggers::Ignore);
}

// Such a piece isn't a wall to put another one before: the second of two quick clicks would do so.
bool PieceFitter::IsSameKind(const Collider& other) const
{
    const auto piece = other.GetGameObject().GetComponentInParent<BuildingPiece>();
    return piece && piece->ItemId() == _piece.ItemId();
}

// The direction away from a flat wall ahead, or none. Trunks and rocks have no side to stand straight at.
std::optional<Vector3> PieceFitter::FindFlatWall(const Ray& ahead, float reach) const
{
    constexpr float aside = 0.25f, uneven = 0.02f;
    RaycastHit wall, beside;
    if (!Physics::Raycast(ahead, wall, reach, _blockers, Triggers::Ignore) || !IsSteep(wall.normal))
        return {};
    const Vector3 away = Flat(wall.normal);
    for (const Vector3& step : {glm::cross(away, Math::Up) * aside, glm::cross(Math::Up, away) * aside})
        if (Physics::Raycast(
                {ahead.origin + step, ahead.direction}, beside, reach + aside, _blockers, Triggers::Ignore) &&
            std::abs(glm::dot(beside.point - wall.point, away)) < uneven)
            return away;
    return {};
}

// Sets the preview straight to a wall beside it, if it nearly stands so. Turns by hand are quarters, and stay.
void PieceFitter::TurnToWall() const
{
    constexpr float reach = 0.3f, largest = 15, quarter = 90; // metres beyond the preview, degrees
    const Box& room = _piece.Bounds();
    const Vector3 middle = _place.TransformPoint(room.center);
    const float farthest = std::hypot(room.extents.x, room.extents.z) + reach;
    float turn = quarter;
    for (const Vector3& way : {_place.Forward(), -_place.Forward(), _place.Right(), -_place.Right()})
        if (const std::optional<Vector3> away = FindFlatWall({middle, way}, farthest))
        {
            const float off = std::remainder(Heading(*away) - Heading(way), quarter);
            turn = std::abs(off) < std::abs(turn) ? off : turn;
        }
    if (std::abs(turn) <= largest)
        _place.SetRotation(Math::FromEuler(0, turn, 0) * _place.Rotation());
}

// Moves the preview out of walls that it would reach into, also in a corner.
void PieceFitter::KeepOffWalls() const
{
    constexpr float step = 0.5f;
    const Box& room = _piece.Bounds();
    const bool isJoined = JoinRow();
    const Vector3 start = _place.Position();
    for (const Vector3& way : {_place.Forward(), -_place.Forward(), _place.Right(), -_place.Right()})
    {
        const Vector3 middle = _place.TransformPoint(room.center);
        RaycastHit wall;
        if (!FindWall({middle, way}, wall, std::hypot(room.extents.x, room.extents.z) + gap) || !IsSteep(wall.normal) ||
            (Neighbour(*wall.collider) && (isJoined || IsSameKind(*wall.collider))))
            continue;
        const Vector3 away = Flat(wall.normal);
        const float depth = glm::dot(glm::abs(glm::conjugate(_place.Rotation()) * away), room.extents) + gap;
        _place.SetPosition(_place.Position() + away * std::max(depth - glm::dot(middle - wall.point, away), 0.0f));
    }
    const Vector3 moved = _place.Position() - start;
    if (moved == Vector3())
        return;
    if (Physics::Raycast({start + Math::Up * step, moved}, glm::length(moved), _ground, Triggers::Ignore))
        _place.SetPosition(start); // off one wall and through another one
    RaycastHit ground;
    const Ray down{_place.Position() + Math::Up * step, -Math::Up};
    if (Physics::Raycast(down, ground, 2 * step, _ground, Triggers::Ignore))
        _place.SetPosition(ground.point);
}

// Palisades, walls and gates are put up in a row: beside the last one, not before it.
Ref<BuildingPiece> PieceFitter::Neighbour(const Collider& other) const
{
    const auto isLong = [](const BuildingPiece& piece)
    { return piece.Bounds().extents.x > 3 * piece.Bounds().extents.z; };
    const auto piece = other.GetGameObject().GetComponentInParent<BuildingPiece>();
    return piece && isLong(*piece) && isLong(_piece) ? piece : nullptr;
}

bool PieceFitter::IsBefore(const BuildingPiece& next) const
{
    constexpr float before = 1.2f; // a second row needs room to walk between both
    const Vector3 away = glm::abs(next.GetTransform().InverseTransformPoint(_place.Position()));
    return away.x < next.Bounds().extents.x && away.z < before;
}

bool PieceFitter::IsBeforeItsOwnKind() const
{
    const Box& room = _piece.Bounds();
    const Vector3 around(2 * room.extents.x, room.extents.y, 2 * room.extents.x);
    return std::ranges::any_of(
        Physics::OverlapBox(_place.TransformPoint(room.center), around, _place.Rotation(), _blockers, Triggers::Ignore),
        [this](const Ref<Collider>& collider)
        {
            const Ref<BuildingPiece> next = Neighbour(*collider);
            return next && next->ItemId() == _piece.ItemId() && IsBefore(*next);
        });
}

// Puts the end of the preview to the end of a piece beside it, if that is near and there is room. Returns whether it
// did.
bool PieceFitter::JoinRow() const
{
    // Metres. A free place is left as it is beyond the first: nobody's gap for a gate is closed.
    constexpr float farthestIfFree = 1, farthest = 1.6f, sharpest = -0.2f;
    const Box& room = _piece.Bounds();
    const Vector3 half = room.extents + Vector3(gap, 0, gap), middle = _place.TransformPoint(room.center);
    const auto isFree = [&](const Vector3& shift) {
        return Physics::OverlapBox(middle + shift, room.extents, _place.Rotation(), _blockers, Triggers::Ignore)
            .empty();
    };
    const Vector3 around(2 * half.x + farthest, half.y, 2 * half.x + farthest);
    std::vector<Ref<BuildingPiece>> neighbours;
    bool isGood = isFree({});
    for (const Ref<Collider>& collider :
         Physics::OverlapBox(middle, around, _place.Rotation(), _blockers, Triggers::Ignore))
        if (const Ref<BuildingPiece> next = Neighbour(*collider))
        {
            isGood = isGood && !IsBefore(*next);
            neighbours.push_back(next);
        }
    Vector3 best;
    float least = isGood ? farthestIfFree : farthest;
    for (const Ref<BuildingPiece>& next : neighbours)
        for (const Vector3& out : {next->GetTransform().Right(), -next->GetTransform().Right()})
            for (const Vector3& row : {_place.Right(), -_place.Right()})
            {
                const float turn = glm::dot(out, row);
                if (turn < sharpest)
                    continue;
                const float corner = half.z * std::sqrt(std::max(1 - turn * turn, 0.0f));
                const Vector3 end = next->GetTransform().Position() + out * (next->Bounds().extents.x + gap);
                const Vector3 shift = (end + row * (half.x + corner) - _place.Position()) * Vector3(1, 0, 1);
                if (glm::length(shift) >= least || !isFree(shift))
                    continue;
                least = glm::length(shift);
                best = shift;
            }
    _place.SetPosition(_place.Position() + best);
    return best != Vector3();
}

// Lays the preview along the ground, so that no side of it hangs in the air.
void PieceFitter::LeanOnSlope() const
{
    const Vector3& reach = _piece.Bounds().extents;
    constexpr float steepest = 0.5f;
    const auto rise = [&](const Vector3& way, float length) // for each metre; 0 at the edge of a floor
    {
        std::array<float, 2> heights;
        for (const int end : {0, 1})
        {
            const Vector3 above = _place.Position() + way * (end == 0 ? -length : length) + Math::Up * length;
            RaycastHit ground;
            if (!Physics::Raycast({above, -Math::Up}, ground, 2 * length, _ground, Triggers::Ignore) ||
                ground.collider->GetGameObject().Layer() != Layers::Terrain)
                return 0.0f;
            heights[std::size_t(end)] = ground.point.y;
        }
        return (heights[1] - heights[0]) / (2 * length);
    };
    const Vector3 right = _place.Right(), forward = _place.Forward();
    const Vector3 lean = right * rise(right, reach.x) + forward * rise(forward, reach.z);
    const float share = steepest / std::max(glm::length(lean), steepest);
    _place.SetRotation(Math::FromToRotation(Math::Up, Math::Up - lean * share) * _place.Rotation());
}
} // namespace Sundrift::Building
