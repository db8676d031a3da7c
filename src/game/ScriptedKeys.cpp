/*
 * Turns what a script wants into keyboard and mouse events, pushed to Input::Current(). The held
 * keys and the click under way are remembered, so that a repeated Hold pushes nothing new and
 * LetGo can release what is still down. Play has to run each frame, as it ends clicks and counts
 * down `pause`, which Aim and CloseWindow set to space out presses.
 */
#include "game/ScriptedKeys.h"

#include "control/cameras/PlayerCameras.h"
#include "core/ModelsSystem.h"
#include "engine/camera/Camera.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "ui/views/state/ViewsStateModel.h"

namespace Game
{
namespace
{
const Transform& Eye()
{
    return Core::Model<Models::WorldCameraModel>()->WorldCamera->GetTransform();
}
} // namespace

void ScriptedKeys::Play(float seconds)
{
    if (_clicking > 0 && (_clicking -= seconds) <= 0)
        Press(MouseButton::Left, false);
    pause -= seconds;
}

void ScriptedKeys::Hold(Key key, bool isHeld)
{
    const auto found = std::ranges::find(_held, key);
    // Only a change is pushed, so no key is in the list twice.
    if (isHeld == (found != _held.end()))
        return;
    if (isHeld)
        _held.push_back(key);
    else
        _held.erase(found);
    Input::Current().Push({.kind = isHeld ? WindowEvent::Kind::KeyDown : WindowEvent::Kind::KeyUp, .key = key});
}

void ScriptedKeys::Press(MouseButton button, bool isHeld)
{
    Input::Current().Push(
        {.kind = isHeld ? WindowEvent::Kind::MouseDown : WindowEvent::Kind::MouseUp,
         .button = button,
         .position = {640, 360}});
}

void ScriptedKeys::Click()
{
    Press(MouseButton::Left, true);
    _clicking = 0.1f;
}

// One click starts aiming, and the next one ends it.
void ScriptedKeys::Aim(bool aims)
{
    if (std::exchange(_isAiming, aims) == aims)
        return;
    Press(MouseButton::Right, true);
    Press(MouseButton::Right, false);
    pause = 0.8f; // while the bow is drawn
}

void ScriptedKeys::CloseWindow()
{
    const bool isOpen = Core::Model<Models::ViewsStateModel>()->WindowOpened() && pause < 0;
    // Escape goes down in one call and up in the next, since `pause` is 1 by then and isOpen turns
    // false.
    Hold(Key::Escape, isOpen);
    if (isOpen)
        pause = 1;
}

void ScriptedKeys::LetGo()
{
    if (std::exchange(_clicking, 0) > 0)
        Press(MouseButton::Left, false);
    Aim(false);
    // Hold erases the key from the list, which ends the loop.
    while (!_held.empty())
        Hold(_held.back(), false);
}

Bounds ScriptedKeys::BoundsOf(const GameObject& object)
{
    if (const auto collider = object.GetComponentInChildren<Collider>())
        return collider->GetBounds();
    if (const auto shown = object.GetComponentInChildren<Renderer>())
        return shown->GetBounds();
    return {object.GetTransform().Position(), {}};
}

bool ScriptedKeys::LookAt(const Vector3& place)
{
    const Vector3 way = glm::normalize(place - Eye().Position());
    Turn(way, true);
    // The cosine of about 2.6 degrees.
    return glm::dot(way, Eye().Forward()) > 0.999f;
}

void ScriptedKeys::Turn(const Vector3& direction, bool alsoUp)
{
    const Vector3 view = Eye().Forward();
    const auto yaw = [](const Vector3& v) { return glm::degrees(std::atan2(v.x, v.z)); };
    const auto pitch = [](const Vector3& v)
    { return glm::degrees(std::asin(glm::clamp(glm::normalize(v).y, -1.0f, 1.0f))); };
    // Takes the short way round: from a yaw of 170 to one of -170 the difference is -340, which
    // becomes 20 degrees, or 40 pixels.
    const float aside = std::remainder(yaw(direction) - yaw(view), 360.0f);
    const float down = alsoUp ? pitch(view) - pitch(direction) : 0;
    // At most 30 degrees in one call, so a wide turn takes several frames.
    constexpr float pixelsPerDegree = 2, most = 60;
    Input::Current().Push(
        {.kind = WindowEvent::Kind::MouseMove,
         .position = {640, 360},
         .movement = glm::clamp(Vector2(aside, down) * pixelsPerDegree, -most, most)});
}
} // namespace Game
