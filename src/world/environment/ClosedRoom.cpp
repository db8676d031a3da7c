#include "world/environment/ClosedRoom.h"

#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "engine/time/Time.h"

namespace Game
{
REGISTER_TYPE(ClosedRoom)

void ClosedRoom::Awake()
{
    _walls = (_look ? *_look : GetGameObject()).GetComponentsInChildren<MeshRenderer>(true);
    _walls.insert(_walls.end(), _others.begin(), _others.end());
    _solid = {GetComponent<Collider>()}; // but not the colliders of creatures inside
    for (const Ref<MeshRenderer>& wall : _walls)
    {
        wall->SetFades(true);
        _solid.push_back(wall->GetComponent<Collider>());
    }
    std::erase(_solid, nullptr);
    for (const Ref<Collider>& collider : GetGameObject().GetComponentsInChildren<Collider>(true))
        collider->SetLetsCamerasPass(true);
    SetOpen(_isOpen);
}

void ClosedRoom::SetOpen(bool isOpen)
{
    _isOpen = isOpen;
    for (const Ref<MeshRenderer>& wall : _walls)
        wall->SetClosed(!isOpen);
    for (const Ref<Collider>& thing : _things)
        thing->SetEnabled(isOpen);
}

void ClosedRoom::LateUpdate()
{
    constexpr float seconds = 0.2f;
    constexpr double rest = 0.4; // seconds; else the walls would flicker for a player who walks along their corner
    const Ref<Camera> camera = Camera::Main();
    const bool isPlaying = camera && camera->subject; // cutscenes show all walls
    if (!_isOpen && isPlaying && IsInTheWay(*camera))
        _comesBackAt = Time::Now() + rest;
    const float step = Time::DeltaTime() / seconds;
    const float vanished = isPlaying ? Math::Clamp01(_vanished + (Time::Now() < _comesBackAt ? step : -step)) : 0;
    if (vanished == 0 && _vanished == 0)
        return;
    _vanished = vanished;
    for (const Ref<MeshRenderer>& wall : _walls)
        wall->SetVanished(vanished);
    if (_effects)
        for (const Ref<Renderer>& effect : _effects->GetComponentsInChildren<Renderer>())
            effect->SetVanished(vanished);
}

bool ClosedRoom::IsInTheWay(const Camera& camera) const
{
    constexpr float closest = 1.2f; // metres; a wall nearer to the camera than this covers the view
    constexpr float eaves = 0.8f;   // metres; how far a roof may reach beyond the walls
    const Vector3 eye = camera.GetTransform().Position(), middle = *camera.subject;
    const Bounds sight{(eye + middle) / 2.0f, glm::abs(eye - middle) / 2.0f + closest};
    return std::ranges::any_of(
        _solid,
        [&](const Ref<Collider>& wall)
        {
            const Bounds bounds = wall->GetBounds();
            if (!bounds.Intersects(sight))
                return false; // most walls are far off
            if (Bounds{bounds.center, bounds.extents - eaves}.Contains(eye))
                return true; // the eye is inside, and may look at the player through the door
            const auto isBetween = [&](const Vector3& from, const Vector3& to)
            {
                RaycastHit hit;
                return wall->Raycast({from, Math::Normalize(to - from)}, hit, Math::Distance(from, to));
            };
            // Nor may it lie straight below the line of sight: a roof and the things on it are seldom solid.
            if (isBetween(middle, eye) || isBetween(middle + Math::Up, eye) ||
                isBetween(middle, Vector3(eye.x, middle.y, eye.z)))
                return true;
            const auto close = Physics::OverlapSphere(eye, closest, Layers::Visible, Triggers::Ignore);
            return std::ranges::find(close, wall) != close.end();
        });
}

void ClosedRoom::Describe(Fields& fields)
{
    fields("isOpen", _isOpen);
    fields("look", _look);
    fields("others", _others);
    fields("effects", _effects);
    fields("things", _things);
}
} // namespace Game
