/*
 * Switches a room's walls between two ways of being drawn, and makes them transparent while they
 * stand between the camera and its subject. Awake gathers the walls, SetOpen sets how they behave,
 * and LateUpdate then moves their common alpha towards the result of HidesPlayer.
 */
#include "quests/puzzles/ClosedRoom.h"

#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "engine/time/Time.h"

namespace Game::Puzzles
{
REGISTER_TYPE(ClosedRoom)

void ClosedRoom::Awake()
{
    _walls = GetGameObject().GetComponentsInChildren<MeshRenderer>(true);
    _walls.insert(_walls.end(), _others.begin(), _others.end());
    // Needs the complete list of walls, so it comes after both sources are joined.
    SetOpen(_isOpen);
}

void ClosedRoom::SetOpen(bool isOpen)
{
    _isOpen = isOpen;
    for (const Ref<MeshRenderer>& wall : _walls)
    {
        wall->SetFades(isOpen);
        wall->SetVanishes(!isOpen);
    }
    for (const Ref<Collider>& thing : _things)
        thing->SetEnabled(isOpen);
}

void ClosedRoom::LateUpdate()
{
    constexpr float seconds = 0.2f;
    const float step = Time::DeltaTime() / seconds;
    // With a frame of 0.05 s the step is 0.25, so the walls are gone after four frames. An opened
    // room counts as not hiding, so its walls come back at the same pace.
    const float vanished = Math::Clamp01(_vanished + (!_isOpen && HidesPlayer() ? step : -step));
    if (vanished == _vanished)
        return;
    _vanished = vanished;
    for (const Ref<MeshRenderer>& wall : _walls)
    {
        Color color = wall->GetColor();
        color.a = 1 - vanished;
        wall->SetColor(color);
    }
}

bool ClosedRoom::HidesPlayer() const
{
    const Ref<Camera> camera = Camera::Main();
    if (!camera || !camera->subject)
        return false;
    const Vector3 eye = camera->GetTransform().Position();
    const auto isBefore = [&](const Vector3& point)
    {
        // Takes all hits up to the eye and not just the nearest, so another object in between
        // can't mask a wall. Colliders outside this hierarchy don't count.
        return std::ranges::any_of(
            Physics::RaycastAll(
                {point, Math::Normalize(eye - point)}, Math::Distance(eye, point), Layers::Visible, Triggers::Ignore),
            [this](const RaycastHit& hit) { return hit.collider->GetTransform().IsChildOf(GetTransform()); });
    };
    return isBefore(*camera->subject) || isBefore(*camera->subject + Math::Up);
}

void ClosedRoom::Describe(Fields& fields)
{
    fields("others", _others);
    fields("things", _things);
}
} // namespace Game::Puzzles
