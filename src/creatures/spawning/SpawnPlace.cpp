/*
 * Finds ground where creatures can appear, by asking the navigation mesh for ground and ways,
 * physics for roofs and walls, and the main camera for what the player sees. FindUnseenPlace and
 * FindFreePlace try points on circles around a centre and fall back on the given place if none
 * fits. Nothing is remembered between calls, so an answer holds for the buildings, mesh and camera
 * of that moment.
 */
#include "creatures/spawning/SpawnPlace.h"

#include "control/player/PlayerEventHandler.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ModelsSystem.h"
#include "creatures/Target.h"
#include "engine/Application.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/GameObject.h"

namespace Game
{
namespace
{
constexpr float highestRoof = 30;

bool HasWay(const Vector3& from, const Vector3& to)
{
    NavMeshPath path;
    // A path can be found and still end short of its goal, so the status counts, too.
    return Navigation::Current().CalculatePath(from, to, path) && path.status == NavMeshPath::Status::Complete;
}

// Whether something that the player has built is within this distance of the line.
bool IsBuiltNear(const Vector3& from, const Vector3& to, float distance)
{
    const auto isBuilt = [](const Ref<Collider>& collider) { return IsBuilt(collider->GetGameObject()); };
    return std::ranges::any_of(
        Physics::OverlapCapsule(from, to, distance, Layers::MaskOf({"Default", "Scenery"}), Triggers::Ignore), isBuilt);
}

bool IsBuiltOver(const Vector3& place)
{
    // Starts a metre up, so that a floor laid on the ground isn't taken for a roof.
    return IsBuiltNear(place + Math::Up, place + Math::Up * highestRoof, 0.1f);
}

// Whether all ways from the place are blocked, at least one of them by something that the player has built.
bool IsShutIn(const Vector3& place)
{
    constexpr float widestYard = 40, unevenness = 12;
    bool isBuilt = false;
    // One complete way out of eight is enough to be free. Headings without ground or path prove
    // nothing and are skipped; if none is left, the place doesn't count as shut in.
    for (float heading = 0; heading < 360; heading += 45)
    {
        const Vector3 away = place + Math::FromEuler(0, heading, 0) * Vector3(0, 0, widestYard);
        const std::optional<Vector3> ground = Navigation::Current().SamplePosition(away, unevenness);
        NavMeshPath path;
        if (!ground || !Navigation::Current().CalculatePath(place, *ground, path))
            continue;
        if (path.status == NavMeshPath::Status::Complete)
            return false;
        // A partial path ends where it is blocked. Something built within a metre of that point
        // makes it the player's wall; a cliff leaves isBuilt as it was.
        const Vector3 end = path.corners.back() + Math::Up;
        isBuilt = isBuilt || IsBuiltNear(end, end, 1);
    }
    return isBuilt;
}
} // namespace

SpawnPlace::SpawnPlace(const Vector3& around, float radius, float sampleDistance)
{
    Random& random = Application::Current().GetRandom();
    for (int attempt = 0; attempt < 10; ++attempt)
    {
        const Vector3 direction = Math::Normalize(random.InsideUnitSphere());
        // The distance is drawn evenly, so points gather near the centre: with a radius of 10,
        // half of them lie within 5.
        point = around + direction * random.Range(0.0f, radius);
        ground = Navigation::Current().SamplePosition(point, sampleDistance);
        if (!ground || HasWay(around, *ground))
            return;
    }
}

bool IsUnderOpenSky(const Vector3& point)
{
    return !Physics::Raycast(
        {point + Math::Up * 0.5f, Math::Up}, highestRoof, Layers::MaskOf({"Terrain", "Scenery"}), Triggers::Ignore);
}

bool IsInSight(const Vector3& place, float near, float far)
{
    const Ref<Camera> eye = Camera::Main();
    if (!eye)
        return false;
    const Vector3 way = place - eye->GetTransform().Position();
    const float distance = glm::length(way);
    // With 30 and 70, a place 20 m behind the camera is in sight, one 50 m behind isn't, and one
    // 50 m ahead is, even if a wall hides it.
    return distance < near || (distance < far && glm::dot(way, eye->GetTransform().Forward()) > 0);
}

bool IsSeenToCome(const Vector3& place)
{
    constexpr float near = 30, far = 70; // farther away, creatures aren't drawn
    return !Core::Model<Models::PlayerScenesModel>()->SceneLoading() && IsInSight(place, near, far);
}

Vector3 FindUnseenPlace(const Vector3& place)
{
    constexpr float least = 33, unevenness = 8;
    if (!IsSeenToCome(place))
        return place;
    const Vector3 player = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform().Position();
    // At least 33 m keeps the circle outside the 30 m within which IsSeenToCome looks in every
    // direction. For a place 20 m from the player the circle has a radius of 33 m, for one 50 m
    // away 50 m.
    const float away = std::max(least, Math::Distance(place, player));
    std::optional<Vector3> best;
    for (float heading = 0; heading < 360; heading += 15)
    {
        const Vector3 around = player + Math::FromEuler(0, heading, 0) * Vector3(0, 0, away);
        const std::optional<Vector3> ground = Navigation::Current().SamplePosition(around, unevenness);
        // Distances are compared before the ray and the path, which cost more and are spared for
        // ground that couldn't win.
        if (ground && (!best || Math::Distance(*ground, place) < Math::Distance(*best, place)) &&
            !IsSeenToCome(*ground) && IsUnderOpenSky(*ground) && HasWay(*ground, place))
            best = ground;
    }
    return best.value_or(place);
}

Vector3 FindFreePlace(const Vector3& place)
{
    constexpr float farthest = 40, step = 2;
    if (!IsBuiltOver(place) && !IsShutIn(place))
        return place;
    // The circles grow by 2 m, so the first ground that passes is about the nearest.
    for (float distance = step; distance <= farthest; distance += step)
        for (float heading = 0; heading < 360; heading += 45)
        {
            const Vector3 beside = place + Math::FromEuler(0, heading, 0) * Vector3(0, 0, distance);
            const std::optional<Vector3> ground = Navigation::Current().SamplePosition(beside, step);
            if (ground && IsUnderOpenSky(*ground) && !IsShutIn(*ground))
                return *ground;
        }
    return place;
}
} // namespace Game
