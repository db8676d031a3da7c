#include "control/look/UsableThings.h"

#include "control/cursors/CursorIdentifier.h"
#include "control/look/AimRay.h"
#include "core/ModelsSystem.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "items/world/ItemPickup.h"
#include "items/world/ItemPickUpTimeDelay.h"
#include "world/interactables/ClosedThing.h"
#include "world/interactables/Doors.h"
#include "world/markers/TokensModel.h"
#include "world/markers/TokenTarget.h"

namespace
{
constexpr float lowest = 0.5f, highest = 1.8f; // metres above the ground: the player bends down and stretches

float Heading(const Vector3& way)
{
    return glm::degrees(std::atan2(way.x, way.z));
}

// The box around a thing, turned as the thing is: the upright one around a slanting house reaches metres before its
// walls.
struct Body
{
    explicit Body(const Collider& thing) : form(thing.GetFormBounds()) { thing.GetPose(position, rotation); }
    Vector3 At(const Vector3& place) const { return position + rotation * place; }
    Vector3 Nearest(const Vector3& place) const
    {
        const Vector3 own = glm::inverse(rotation) * (place - position);
        const Vector3 nearest = glm::clamp(own, form.Min(), form.Max());
        return nearest == own ? place : At(nearest);
    }
    float Distance(const Vector3& player) const
    {
        const Vector3 nearest = Nearest({player.x, At(form.center).y, player.z});
        return glm::length((nearest - player) * Vector3(1, 0, 1));
    }
    float Aside(const Vector3& from, const Ray& sight) const;

    Bounds form;
    Vector3 position;
    Quaternion rotation;
};

float Body::Aside(const Vector3& from, const Ray& sight) const
{
    const Vector3 center = At(form.center), place(from.x, center.y, from.z);
    if (Nearest(place) == place)
        return 0;
    const float middle = Heading(center - place);
    float left = 0, right = 0; // of the middle
    for (const float x : {form.Min().x, form.Max().x})
        for (const float y : {form.Min().y, form.Max().y})
            for (const float z : {form.Min().z, form.Max().z})
            {
                const float corner = Math::DeltaAngle(middle, Heading(At({x, y, z}) - place));
                left = std::min(left, corner);
                right = std::max(right, corner);
            }
    const float view = Math::DeltaAngle(middle, Heading(sight.direction));
    return std::max({left - view, view - right, 0.0f});
}

// The place that the leaf of an open door fills when it is shut. None for whoever stands in it: he doesn't mean the
// door.
std::optional<Body> DoorwayBefore(const Vector3& player, const Collider& thing)
{
    constexpr float onSill = 0.3f; // metres
    const auto door = thing.GetComponent<Game::ManualDoorOpener>();
    if (!door || !door->IsOpened())
        return {};
    Body body(thing);
    const Quaternion turn = door->WayToShut();
    const Vector3 hinge = door->DoorRoot()->Position();
    body.position = hinge + turn * (body.position - hinge);
    body.rotation = turn * body.rotation;
    return body.Distance(player) > onSill ? std::optional(body) : std::nullopt;
}

// Whether no wall and no floor hides all of it from the player. Low and thin things that stand before it don't.
bool IsOpenTo(const Vector3& player, const Collider& thing)
{
    constexpr float eyes = 1.6f;                                    // metres
    const float skin = UsableThings::IsFloor(thing) ? 0.5f : 0.15f; // things lie on the ground, floors also under it
    const Vector3 from = player + Math::Up * eyes;
    const Bounds bounds = thing.GetBounds();
    const auto isOpenFrom = [&](const Vector3& eye, const Vector3& place)
    {
        const Vector3 way = place - eye;
        const float length = glm::length(way) - skin;
        RaycastHit hit;
        return length <= 0 ||
               !Physics::Raycast({eye, Math::Normalize(way)}, hit, length, Layers::Visible, Triggers::Ignore) ||
               hit.collider.Get() == &thing;
    };
    const auto isOpen = [&](const Vector3& place) { return isOpenFrom(from, place); };
    if (const std::optional<Body> doorway = DoorwayBefore(player, thing);
        doorway && isOpen(doorway->At(doorway->form.center)))
        return true;
    // Its frame hides a door from whoever stands close to the wall beside it, but his picture shows it.
    const Ref<Camera> camera = thing.GetComponent<Game::ManualDoorOpener>() ? Camera::Main() : nullptr;
    if (camera && isOpenFrom(camera->GetTransform().Position(), bounds.center))
        return true;
    const Vector3 side = Math::Normalize(Vector3(from.z - bounds.center.z, 0, bounds.center.x - from.x)) *
                         (0.8f * std::min(bounds.extents.x, bounds.extents.z));
    const Vector3 top = bounds.center + Math::Up * bounds.extents.y;
    // Not at the very side of a box, which may stick in the wall that hides it.
    const Vector3 nearest = Math::MoveTowards(
        glm::clamp(Vector3(from.x, top.y, from.z), bounds.Min(), bounds.Max()), top,
        UsableThings::IsHouse(thing) ? 0 : skin);
    return isOpen(nearest) || isOpen(bounds.center) || isOpen(top) || isOpen(top + side) || isOpen(top - side);
}

// How far it is to a thing, and how far aside of the view that begins at this point. To an open door, the way counts to
// its doorway, too.
struct Way
{
    Way(const Transform& player, const Ray& sight, const Collider& thing, const Vector3& from)
        : distance(UsableThings::Distance(player, thing)),
          aside(UsableThings::Aside(from, sight, thing))
    {
        const std::optional<Body> doorway = DoorwayBefore(player.Position(), thing);
        if (!doorway)
            return;
        distance = std::min(distance, doorway->Distance(player.Position()));
        aside = std::min(aside, doorway->Aside(from, sight));
    }
    Way(const Transform& player, const Ray& sight, const Collider& thing) : Way(player, sight, thing, player.Position())
    {
    }

    float distance, aside; // metres, degrees
};

// What he means most so far.
struct Best
{
    Ref<Collider> thing;
    float effort = Physics::Endless;
};

bool IsDoor(const Collider& thing)
{
    return bool(thing.GetComponent<Game::ManualDoorOpener>());
}

// Whoever has it before him means it rather than a plant or a house.
bool IsWanted(const Collider& thing)
{
    const Ref<Game::ItemPickup> pickup = thing.GetComponent<Game::ItemPickup>();
    return (pickup && pickup->IsLoot()) || UsableThings::IsMarked(thing);
}
} // namespace

bool UsableThings::IsFloor(const Collider& thing)
{
    constexpr float highest = 0.1f, least = 1;
    const Vector3 size = thing.GetBounds().extents;
    return size.y < highest && std::min(size.x, size.z) > least;
}

bool UsableThings::IsHouse(const Collider& thing)
{
    const auto cursor = thing.GetComponent<CursorIdentifier>();
    return cursor && cursor->CursorID() == CursorID::HouseBuildingCursor;
}

bool UsableThings::IsMarked(const Collider& thing)
{
    // It may float above the thing.
    const auto marker = thing.GetGameObject().GetComponentInChildren<Game::TokenTarget>();
    if (marker && marker->IsEnabled())
        return true;
    // Trunks lean away from the place above their foot, where their marker is.
    constexpr float highest = 2.5f, beside = 0.05f; // metres
    const Bounds bounds = thing.GetBounds();
    const Vector3 foot = thing.GetTransform().Position();
    const auto isAbove = [&](const Vector3& up)
    { return up.y >= 0 && up.y < highest && std::hypot(up.x, up.z) < beside; };
    return std::ranges::any_of(
        Core::Model<Game::Models::TokensModel>()->Tokens(),
        [&](const Game::TokenData& token) {
            return glm::clamp(token.position, bounds.Min(), bounds.Max()) == token.position ||
                   isAbove(token.position - foot);
        });
}

bool UsableThings::IsClosed(const Collider& thing)
{
    const auto closed = thing.GetComponent<Game::ClosedThing>();
    return closed && !closed->CanUse();
}

bool UsableThings::LiesOn(const Collider& thing, const Collider& ground)
{
    const Vector3 place = thing.GetBounds().center;
    const Bounds bounds = ground.GetBounds();
    return IsWanted(thing) && place.x > bounds.Min().x && place.x < bounds.Max().x && place.z > bounds.Min().z &&
           place.z < bounds.Max().z;
}

bool UsableThings::StandsBefore(const Transform& player, const Collider& thing, const Collider& task)
{
    constexpr float beside = 0.6f; // metres
    return Distance(player, thing) + beside < Distance(player, task);
}

bool UsableThings::IsBeyondDoorway(const Transform& player, const Collider& door, const Collider& other)
{
    const auto opener = door.GetComponent<Game::ManualDoorOpener>();
    return DoorwayBefore(player.Position(), door) &&
           opener->IsInFront(player) != opener->IsInFront(other.GetTransform());
}

float UsableThings::Distance(const Transform& player, const Collider& thing)
{
    const Vector3 place = player.Position();
    const Bounds bounds = thing.GetBounds();
    const Vector3 nearest = Body(thing).Nearest({place.x, bounds.center.y, place.z});
    const float up = std::max({bounds.Min().y - place.y - highest, place.y + lowest - bounds.Max().y, 0.0f});
    return glm::length(Vector3(nearest.x - place.x, up, nearest.z - place.z));
}

float UsableThings::Aside(const Transform& player, const Ray& sight, const Collider& thing)
{
    return Aside(player.Position(), sight, thing);
}

float UsableThings::Aside(const Vector3& from, const Ray& sight, const Collider& thing)
{
    return Body(thing).Aside(from, sight);
}

float UsableThings::Effort(float distance, float aside, float twiceAsFar)
{
    constexpr float least = 0.3f; // metres; things at his feet aren't all the same
    return (distance + least) * (1 + aside / twiceAsFar);
}

std::span<const Ref<Collider>> UsableThings::FindNear(
    const Transform& player, float reach, LayerMask layers, std::span<Ref<Collider>> buffer)
{
    const Vector3 feet = player.Position();
    return buffer.first(Physics::OverlapCapsule(
        feet + Math::Up * lowest, feet + Math::Up * highest, reach, buffer, layers, Triggers::Include));
}

Ref<Collider> UsableThings::Find(const Transform& player, const Ray& sight, float reach, LayerMask layers)
{
    constexpr float lessAside = 0.4f;       // metres of the reach, for what is farthest aside
    constexpr float widestForLoot = 120;    // degrees; it may have fallen right beside him
    constexpr float near = 1.2f;            // metres; there things count also behind him, if nothing is ahead
    constexpr float last = 100;             // the effort for floors and closed things: all else comes before them
    constexpr float wide = 0.6f;            // metres that houses count as farther: they can be used from elsewhere, too
    constexpr float steady = 0.8f;          // the latest one stays until another is clearly nearer
    constexpr float up = 0.2f, knee = 0.9f; // the slope of a raised view, metres
    constexpr float twiceAsFar = 20;        // degrees
    constexpr float rather = 0.3f;          // metres that things below the dot count as nearer; it is right of him
    const Vector3 place = player.Position();
    const bool looksUp = sight.direction.y > up; // and doesn't mean what lies on the ground
    Best before, loot, atFeet;
    const Ray dot = AimRay(player);
    for (const Ref<Collider>& thing : FindNear(player, reach, layers, _near))
    {
        const auto [distance, aside] = Way(player, sight, *thing);
        const bool isBelowDot = Way(player, dot, *thing, dot.origin).aside == 0;
        const bool isLoot = IsWanted(*thing), isLast = IsFloor(*thing) || IsClosed(*thing);
        const bool isAtFeet = distance < near && !isLast && !IsHouse(*thing) && !IsDoor(*thing);
        const float widestHere = isAtFeet ? 180 : isLoot ? std::max(widestForLoot, _widestAside) : _widestAside;
        if (aside > widestHere || distance > reach - lessAside * aside / widest ||
            (looksUp && thing->GetBounds().Max().y < place.y + knee))
            continue;
        const float way = std::max(distance - (isBelowDot ? rather : 0), 0.0f) + (IsHouse(*thing) ? wide : 0);
        const float effort = (isLast ? last : 0) + Effort(way, isBelowDot ? 0 : aside, twiceAsFar) *
                                                       (_latest.Get() == &thing->GetGameObject() ? steady : 1);
        const float effortOfLoot = effort + (IsMarked(*thing) ? 0 : last);
        const bool isBest = aside <= _widestAside && effort < before.effort;
        const bool isBestLoot = isLoot && effortOfLoot < loot.effort, isBestAtFeet = isAtFeet && effort < atFeet.effort;
        if ((!isBest && !isBestLoot && !isBestAtFeet) || !_isMeant(thing->GetGameObject()) || !IsOpenTo(place, *thing))
            continue;
        if (isBest)
            before = {thing, effort};
        if (isBestLoot)
            loot = {thing, effortOfLoot};
        if (isBestAtFeet)
            atFeet = {thing, effort};
    }
    const auto isFirst = [&](const Collider& task, const Collider& other)
    { return IsMarked(task) && !IsHouse(task) && !IsMarked(other) && Aside(player, sight, task) <= _widestAside; };
    const auto isLootMeantBefore = [&](const Collider& other)
    {
        return isFirst(*loot.thing, other) || other.GetComponent<Game::ItemPickUpTimeDelayModel>() || IsHouse(other) ||
               LiesOn(*loot.thing, other) || (IsMarked(*loot.thing) && other.GetComponent<Game::ItemPickup>());
    };
    const Best& best = !before.thing ? atFeet : loot.thing && isLootMeantBefore(*before.thing) ? loot : before;
    _latest = best.thing ? Ref(best.thing->GetGameObject()) : nullptr;
    return best.thing;
}

Ref<Collider> UsableThings::FindAhead(
    const Transform& player, const Ray& sight, float farthest, float widestAside, LayerMask layers) const
{
    constexpr float allRound = 180, toDoor = 75; // degrees; the open leaf of a door at his back may touch him
    std::array<Ref<Collider>, 256> near;         // also in a wood
    const Vector3 place = player.Position();
    Ref<Collider> best;
    float least = Physics::Endless;
    for (const Ref<Collider>& thing : FindNear(player, farthest, layers, near))
    {
        const auto [distance, aside] = Way(player, sight, *thing);
        const float effort = Effort(distance, aside);
        const bool isDoorAside = aside > toDoor && widestAside < allRound && IsDoor(*thing);
        if (aside > widestAside || effort >= least || isDoorAside || !_isMeant(thing->GetGameObject()) ||
            !IsOpenTo(place, *thing))
            continue;
        best = thing;
        least = effort;
    }
    return best;
}
