#include "base/placement/PieceFitter.h"

#include "base/framework/Ground.h"
#include "base/placement/BuildingPiece.h"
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

bool IsFence(const BuildingPiece& piece) // or a wall or gate
{
    const Vector3& size = piece.Bounds().extents;
    return size.x > 3 * size.z;
}
} // namespace

Vector3 Flat(const Vector3& normal)
{
    return Math::Normalize(Vector3(normal.x, 0, normal.z));
}

Vector3 PieceFitter::FreeRoom() const
{
    constexpr float corner = 0.35f; // metres; fences may meet there at any angle
    return _piece.Bounds().extents - Vector3(IsFence(_piece) ? corner : 0, 0, 0);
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
    if (IsFence(_piece))
        JoinFence();
    else
    {
        TurnToWall();
        KeepOffWalls();
    }
    if (_piece.RotateAccordingSlope())
        LeanOnSlope();
}

Ref<NavMeshObstacle> PieceFitter::FindDoorway(const Ray& aim) const
{
    constexpr float reach = 8, inIt = 0.5f, middle = 1.1f; // metres
    constexpr float widest = 60;                           // degrees from the dot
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
        const Vector3 place = doorway->GetTransform().Position();
        const float aside = Math::Angle(aim.direction, place + Math::Up * middle - aim.origin);
        const auto isInIt = [&](const Vector3& door) { return Math::Distance(door, place) < inIt; };
        if (aside >= least || std::ranges::any_of(doors, isInIt))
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
    const Vector3 start = _place.Position();
    for (const Vector3& way : {_place.Forward(), -_place.Forward(), _place.Right(), -_place.Right()})
    {
        const Vector3 middle = _place.TransformPoint(room.center);
        RaycastHit wall;
        if (!FindWall({middle, way}, wall, std::hypot(room.extents.x, room.extents.z) + gap) || !IsSteep(wall.normal))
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
    PutOnGround();
}

void PieceFitter::PutOnGround() const
{
    constexpr float step = 1; // metres, up or down
    RaycastHit ground;
    const Ray down{_place.Position() + Math::Up * step, -Math::Up};
    if (Physics::Raycast(down, ground, 2 * step, _ground, Triggers::Ignore))
        _place.SetPosition(ground.point);
}

// Puts an end of a fence, wall or gate to the nearest end of another one, if that is near. They stand in line if they
// nearly do so.
void PieceFitter::JoinFence() const
{
    constexpr float farthest = 2, straight = 30; // metres from end to end, degrees
    const Box& room = _piece.Bounds();
    const Vector3 half = room.extents + Vector3(gap, 0, gap), start = _place.Position();
    const Quaternion turn = _place.Rotation();
    const Vector3 around(2 * half.x + farthest, half.y, 2 * half.x + farthest);
    Vector3 best = start;
    Quaternion bestTurn = turn;
    float least = farthest;
    for (const Ref<Collider>& thing :
         Physics::OverlapBox(_place.TransformPoint(room.center), around, turn, _blockers, Triggers::Ignore))
    {
        const auto next = thing->GetGameObject().GetComponentInParent<BuildingPiece>();
        if (!next || !IsFence(*next))
            continue;
        for (const Vector3& out : {next->GetTransform().Right(), -next->GetTransform().Right()})
            for (const float side : {1.0f, -1.0f})
            {
                const Vector3 end = next->GetTransform().Position() + out * (next->Bounds().extents.x + gap);
                Vector3 row = turn * Vector3(side, 0, 0);
                const float away = glm::length((start - row * half.x - end) * Vector3(1, 0, 1));
                if (away >= least)
                    continue;
                const float angle = Math::Angle(row, out);
                const Quaternion turned =
                    angle < straight ? Math::FromEuler(0, Heading(out) - Heading(row), 0) * turn : turn;
                row = turned * Vector3(side, 0, 0);
                const Vector3 place = (end + row * half.x) * Vector3(1, 0, 1) + Math::Up * start.y;
                least = away;
                best = place;
                bestTurn = turned;
            }
    }
    _place.SetPositionAndRotation(best, bestTurn);
    if (best != start)
        PutOnGround();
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
