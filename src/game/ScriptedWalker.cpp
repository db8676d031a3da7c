/*
 * Walks to a place or away from an enemy by turning the view and holding keys, along the corners
 * of a navigation path. Play measures from frame to frame whether the player gets on; WalkTowards
 * uses that to start a jump aside when stuck, and its later calls release those keys. RunFrom
 * picks a point and leaves the rest to WalkTowards. Play has to run before Post, which reads the
 * position stored by the first call.
 */
#include "game/ScriptedWalker.h"

#include "control/cameras/PlayerCameras.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "engine/camera/Camera.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Terrain.h"
#include "game/ScriptedKeys.h"
#include "world/interactables/Doors.h"

namespace Game
{
namespace
{
Vector3 Here()
{
    return Core::Model<Sundrift::PlayerEventHandler>()->GetTransform().Position();
}
} // namespace

float ScriptedWalker::Distance(const Vector3& a, const Vector3& b)
{
    return std::hypot(a.x - b.x, a.z - b.z);
}

float ScriptedWalker::GroundAt(const Vector3& place)
{
    const auto terrain = Application::Current().Scenes().FindObjectOfType<Terrain>();
    return terrain ? terrain->GetTransform().Position().y + terrain->SampleHeight(place) : place.y;
}

void ScriptedWalker::Play(float seconds)
{
    _free -= seconds;
    const Vector3 here = Here();
    if (!_post)
        _post = here;
    // Slower than 1.5 m/s counts as standing still: in a frame of 0.02 s, that is up to 0.03 m.
    _still = glm::distance(here, _before) > 1.5f * seconds ? 0 : _still + seconds;
    _before = here;
}

void ScriptedWalker::WalkTowards(const Vector3& place)
{
    _keys.CloseWindow();
    const Vector3 here = Here();
    Navigation& navigation = Navigation::Current();
    const auto ground = [&](const Vector3& point) { return navigation.SamplePosition(point, 6).value_or(point); };
    Vector3 next = place;
    NavMeshPath path;
    Vector3 target = place;
    // A height of 0 is taken for an unknown one.
    if (target.y == 0)
        target.y = GroundAt(target);
    if (constexpr float far = 100; !navigation.SamplePosition(here, 6))
        next = navigation.SamplePosition(here, far).value_or(place); // in deep water: first to the shore
    else if (constexpr bool opensDoors = true; navigation.CalculatePath(ground(here), ground(target), path, opensDoors))
        for (const Vector3& corner : path.corners)
            if (Distance(corner, here) > 0.7f)
            {
                next = corner;
                break;
            }
    const Vector3 way = next - here;
    // Without a length there is no direction to normalise; the keys stay as they are.
    if (std::hypot(way.x, way.z) < 0.05f)
        return;
    _keys.Turn({way.x, 0, way.z}, false);
    const Vector3 view = Core::Model<Models::WorldCameraModel>()->WorldCamera->GetTransform().Forward();
    const bool isAhead =
        glm::dot(glm::normalize(Vector2(view.x, view.z)), glm::normalize(Vector2(way.x, way.z))) > 0.8f;
    // W moves along the view, so it waits until the view is within about 37 degrees of the way.
    _keys.Hold(Key::W, isAhead);
    _keys.Hold(Key::LeftShift, isAhead && Distance(here, place) > 6);
    if (isAhead && _still > 0.8f)
        FreeYourself();
    if (_free < 0)
        for (const Key key : {Key::A, Key::D, Key::Space, Key::E})
            _keys.Hold(key, false);
}

void ScriptedWalker::FreeYourself()
{
    // Counting from 0 again puts the next attempt at least 0.8 s away, when the 0.7 s of this one
    // are over.
    _still = 0;
    _free = 0.7f;
    _keys.Hold(Key::Space, true);
    _keys.Hold(++_turns % 2 ? Key::A : Key::D, true);
    const auto look = Core::Model<Sundrift::PlayerEventHandler>()->RaycastData.Value();
    _keys.Hold(Key::E, look && look->HitObject() && look->HitObject()->GetComponentInParent<ManualDoorOpener>());
}

// Runs in the direction with the most room.
void ScriptedWalker::RunFrom(const Vector3& enemy)
{
    Navigation& navigation = Navigation::Current();
    const Vector3 here = navigation.SamplePosition(Here(), 6).value_or(enemy);
    const float away = std::atan2(here.x - enemy.x, here.z - enemy.z);
    Vector3 best = navigation.SamplePosition(here + (here - enemy) * 3.0f, 6).value_or(here); // not into the sea
    float most = 0;
    for (const float turn : {0.0f, 40.0f, -40.0f, 75.0f, -75.0f, 105.0f, -105.0f})
    {
        const float angle = away + glm::radians(turn);
        NavMeshHit hit;
        navigation.Raycast(here, here + Vector3(std::sin(angle), 0, std::cos(angle)) * 12.0f, hit);
        const float room = Distance(hit.position, enemy);
        // A direction must beat the best by more than 1 m, so the smaller turn wins a tie. With
        // the enemy 5 m away and the way straight on blocked after 3 m, that gives 8 m; a clear
        // run at 40 degrees gives about 16 and wins.
        if (room > most + 1)
        {
            best = hit.position;
            most = room;
        }
    }
    WalkTowards(best);
}
} // namespace Game
