/*
 * Works out which room the player means and where on its floor a thing can stand, by casting rays
 * at walls. MeantBy tries nearby doorways first and then the player's own place; both lead to
 * Around, which gives a room if enough ways around it meet a house. A room is just a middle point
 * at lintel height, a floor height and the wall layers. FloorUnder and KeepOffOthers use Beyond to
 * turn down places behind a wall, while KeepInside casts from the thing itself at the height of
 * that middle.
 */
#include "base/placement/Room.h"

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
constexpr float lintel = 2.4f;     // metres above the floor; the walls of a lower one reach no higher
constexpr float widest = 9;        // metres to the farthest wall
constexpr float clearance = 0.05f; // between a thing and a wall
constexpr int ways = 8;            // in which walls are looked for

bool IsPartOfHouse(const RaycastHit& hit)
{
    return static_cast<bool>(
        hit.collider->GetGameObject().GetComponentInParent<Framewright::Runtimes::PartBehaviour>());
}

// Number 2 is a turn of 90 degrees. Numbers from 8 on go round again, which KeepInside makes use
// of.
Vector3 Way(int number)
{
    return Math::FromEuler(0, 360.0f * float(number) / ways, 0) * Math::Forward;
}
} // namespace

std::optional<Room> Room::MeantBy(const Transform& player, int walls)
{
    const std::optional<Room> next = BehindDoorway(player, walls);
    return next ? next : Around(player.Position(), walls);
}

// The one that the dot looks into. Whoever stands in the doorway itself may also look past its posts.
std::optional<Room> Room::BehindDoorway(const Transform& player, int walls)
{
    constexpr float farthest = 2.5f, inIt = 0.6f; // metres from the player to the doorway
    constexpr float half = 0.6f, height = 2.2f;   // of the opening
    constexpr float sideways = 0.35f;             // along the wall rather than across it
    constexpr float beyond = 0.35f, knee = 0.5f;
    const Ray view = Camera::Main()->ViewportRay({0.5f, 0.5f});
    for (const Ref<Collider>& part : Physics::OverlapSphere(player.Position(), farthest, walls, Triggers::Ignore))
    {
        const Ref<NavMeshObstacle> wall = part->GetComponent<NavMeshObstacle>();
        if (!wall || !wall->isDoorway)
            continue;
        const Transform& doorway = wall->GetTransform();
        // From here on the doorway's own axes count: x runs along the wall, y up and z through the
        // opening, with the threshold at 0.
        const Vector3 feet = doorway.InverseTransformPoint(player.Position());
        const Vector3 start = doorway.InverseTransformPoint(view.origin);
        const Vector3 way = glm::inverse(doorway.Rotation()) * view.direction;
        if (way.z == 0)
            continue;
        // Where the view meets the plane of the wall. With start.z 2 and way.z -0.8, it goes 2.5
        // times along the way, which brings z to 0.
        const Vector3 crossing = start - way * (start.z / way.z);
        const float side = way.z > 0 ? 1.0f : -1.0f;
        // The feet must be on the near side of the wall, or he would be looking out of the room he
        // is in. A view that crosses the plane behind the camera isn't sorted out here.
        const bool looksThrough =
            feet.z * side < 0 && std::abs(crossing.x) < half && crossing.y > 0 && crossing.y < height;
        const bool isInIt = std::abs(feet.x) < half && std::abs(feet.z) < inIt && std::abs(way.z) > sideways;
        if (!looksThrough && !isInIt)
            continue;
        const Vector3 place = doorway.TransformPoint({0, 0, beyond * side}) + Math::Up * 0.05f;
        const Vector3 from = player.Position() + Math::Up * knee, to = place + Math::Up * knee - from;
        RaycastHit door;
        // Something on the wall layers between his knees and the place behind the threshold, such
        // as a closed door, rules this doorway out.
        if (Physics::Raycast({from, to}, door, glm::length(to), walls, Triggers::Ignore))
            continue;
        if (const std::optional<Room> room = Around(place, walls))
            return room;
    }
    return {};
}

std::optional<Room> Room::Around(const Vector3& place, int walls)
{
    constexpr float knee = 0.5f;
    constexpr int closed = 6; // of the ways around it
    RaycastHit hit;
    const Vector3 start = place + Math::Up * knee;
    // Starts half a metre up and goes down one metre, so a floor is found from 0.5 above the place
    // to 0.5 below it.
    if (!Physics::Raycast({start, -Math::Up}, hit, 2 * knee, walls, Triggers::Ignore) || !IsPartOfHouse(hit))
        return {};
    const Room room({start.x, hit.point.y + lintel, start.z}, hit.point.y, walls);
    int count = 0;
    for (int i = 0; i < ways; ++i)
        count += Physics::Raycast({room._middle, Way(i)}, hit, widest, walls, Triggers::Ignore) && IsPartOfHouse(hit);
    // Two of the eight ways may miss, for instance through a gap; with three open it doesn't count
    // as a room.
    return count >= closed ? std::optional(room) : std::nullopt;
}

float Room::Beyond(const Vector3& place) const
{
    const Vector3 way = (place - _middle) * Vector3(1, 0, 1);
    const float length = glm::length(way);
    RaycastHit wall;
    // Height is left out. If the place is 5 metres from the middle and the wall 3.5, the result is
    // 1.5. The check of the length avoids a ray without a direction.
    return length > 0 && Physics::Raycast({_middle, way}, wall, length, _walls, Triggers::Ignore)
               ? length - wall.distance
               : 0;
}

Vector3 Room::WalkTowards(const Vector3& place) const
{
    constexpr int corners = 2;
    Vector3 at = _middle, way = (place - _middle) * Vector3(1, 0, 1);
    for (int i = 0; i <= corners; ++i)
    {
        RaycastHit wall;
        const float length = glm::length(way);
        if (length < clearance)
            break;
        if (!Physics::Raycast({at, way}, wall, length + clearance, _walls, Triggers::Ignore))
            return at + way;
        // Takes off what has been walked, then the part that points into the wall. With (4, 0, 3)
        // to go and a wall at x = 3, he stops at (2.95, 0, 2.25); of the remaining (1.05, 0, 0.75)
        // just (0, 0, 0.75) is left to slide.
        const Vector3 next = wall.point + wall.normal * clearance;
        way -= next - at;
        way -= wall.normal * glm::dot(way, wall.normal);
        at = next;
    }
    return at;
}

// Where the line of sight is before the player, if not yet in the floor. Between the camera and him, it may be in the
// room only behind his back.
float Room::FirstAhead(const Ray& view) const
{
    constexpr float ahead = 0.6f, steepest = 0.1f; // metres; the least level part of the view
    const Vector3 level = view.direction * Vector3(1, 0, 1);
    const float part = std::max(glm::length(level), steepest);
    // Distance along the view, not along the floor. If the view's level part is 0.8 and the player
    // is 4 metres ahead, this gives 5 + 0.75 = 5.75, which is 4.6 metres on the level. The lower
    // limit of the part keeps a view straight down from dividing by zero.
    const float toPlayer = glm::dot(_middle - view.origin, level) / (part * part) + ahead / part;
    const float toFloor = view.direction.y < 0 ? (_floor - view.origin.y) / view.direction.y : Physics::Endless;
    return std::max(std::min(toPlayer, toFloor), 0.0f);
}

std::optional<Vector3> Room::FloorUnder(const Ray& view) const
{
    constexpr float step = 0.2f, finest = 0.01f, farthest = 20;
    const float first = FirstAhead(view);
    RaycastHit dot; // on a floor, though that may be some steps higher or lower than his
    // The direct hit counts if it is a level part of a house, below the lintel and not behind a
    // wall. Otherwise the search below looks along the view for the place least far beyond the
    // walls.
    if (Physics::Raycast({view.At(first), view.direction}, dot, farthest, _walls, Triggers::Ignore) &&
        IsPartOfHouse(dot) && !IsSteep(dot.normal) && dot.point.y < _middle.y && Beyond(dot.point) == 0)
        return dot.point;
    float best = first, least = Physics::Endless;
    const auto isBest = [&](float distance)
    {
        const Vector3 place = view.At(distance);
        if (place.y < _floor || place.y > _floor + lintel)
            return false;
        const float beyond = Beyond(place);
        // Equal places pass, so among those inside the room the farthest along the view wins.
        if (beyond > least)
            return false;
        least = beyond;
        best = distance;
        return true;
    };
    for (float distance = first; distance < first + farthest; distance += step)
        isBest(distance);
    // Refines the coarse result with steps of 0.1, 0.05, 0.025 and 0.0125, each kept if it is no
    // worse.
    for (float further = step / 2; further > finest; further /= 2)
        isBest(best + further);
    return FloorAt(WalkTowards(view.At(best)));
}

std::optional<Vector3> Room::FloorAt(const Vector3& place) const
{
    constexpr float rise = 0.7f; // from one floor to the next, at most
    const Vector3 above(place.x, _floor + rise, place.z);
    // Takes hits in a range of 0.7 above to 0.7 below the room's floor, and passes over things
    // that aren't part of a house.
    for (const RaycastHit& hit : Physics::RaycastAll({above, -Math::Up}, 2 * rise, _walls, Triggers::Ignore))
        if (IsPartOfHouse(hit))
            return hit.point;
    return {};
}

void Room::KeepInside(Transform& thing, const Box& box) const
{
    const float reach = std::hypot(box.extents.x, box.extents.z) + clearance;
    for (int i = 0; i < 2 * ways; ++i) // twice, as one wall may move it into the next one
    {
        // Worked out anew in each pass, since the one before may have moved the thing.
        const Vector3 middle = thing.TransformPoint(box.center) * Vector3(1, 0, 1) + Math::Up * _middle.y;
        RaycastHit wall;
        if (!Physics::Raycast({middle, Way(i)}, wall, 2 * reach, _walls, Triggers::Ignore))
            continue;
        // How far the box reaches towards this wall, whichever way it is turned. With extents of 1
        // by 0.5 and its z axis facing the wall, that is 0.55 with the clearance; a middle 0.3
        // from the wall is then pushed out by 0.25.
        const float depth = glm::dot(glm::abs(glm::conjugate(thing.Rotation()) * wall.normal), box.extents) + clearance;
        const float missing = depth - glm::dot(middle - wall.point, wall.normal);
        thing.SetPosition(thing.Position() + wall.normal * std::max(missing, 0.0f));
    }
}

void Room::KeepOffOthers(const BuildingPiece& piece, int blockers) const
{
    constexpr float step = 0.1f, farthest = 1.8f;
    Transform& place = piece.GetTransform();
    const auto inTheWay = [&](const Vector3& shift)
    {
        return Physics::OverlapBox(
            place.TransformPoint(piece.Bounds().center) + shift, piece.Bounds().extents, place.Rotation(), blockers,
            Triggers::Ignore);
    };
    const auto isSameKind = [&](const Ref<Collider>& thing)
    {
        const auto other = thing->GetGameObject().GetComponentInParent<BuildingPiece>();
        return other && other->ItemId() == piece.ItemId();
    };
    const auto others = inTheWay({});
    if (others.empty() || std::ranges::any_of(others, isSameKind))
        return;
    // Rings grow by 0.1 metres, so the first free place is the nearest to within a step. If none
    // is free, the piece stays where it is.
    for (float distance = step; distance < farthest; distance += step)
        for (int i = 0; i < ways; ++i)
        {
            const auto next = FloorAt(place.Position() + Way(i) * distance);
            // The shift includes the change in floor height, so the box is tested just where the
            // piece would stand.
            if (next && Beyond(*next) == 0 && inTheWay(*next - place.Position()).empty())
                return place.SetPosition(*next);
        }
}
} // namespace Sundrift::Building
