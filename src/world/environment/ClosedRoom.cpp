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
    std::vector<Ref<Collider>> solid = GetGameObject().GetComponentsInChildren<Collider>(true);
    for (const Ref<MeshRenderer>& other : _others)
        if (const Ref<Collider> collider = other->GetComponent<Collider>())
            solid.push_back(collider);
    for (const Ref<Collider>& collider : solid)
        collider->SetLetsCamerasPass(true);
    SetOpen(_isOpen);
}

void ClosedRoom::SetOpen(bool isOpen)
{
    _isOpen = isOpen;
    for (const Ref<MeshRenderer>& wall : _walls)
        wall->SetFades(isOpen);
    for (const Ref<Collider>& thing : _things)
        thing->SetEnabled(isOpen);
}

void ClosedRoom::LateUpdate()
{
    constexpr float seconds = 0.2f;
    const float step = Time::DeltaTime() / seconds;
    const float vanished = Math::Clamp01(_vanished + (!_isOpen && IsInTheWay() ? step : -step));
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

bool ClosedRoom::IsInTheWay() const
{
    const Ref<Camera> camera = Camera::Main();
    if (!camera || !camera->subject)
        return false;
    constexpr float closest = 1.2f; // metres; what is nearer to the eye covers the view
    const auto isWall = [this](const Collider& thing) { return thing.GetTransform().IsChildOf(GetTransform()); };
    const auto isBetween = [&](const Vector3& from, const Vector3& to)
    {
        return std::ranges::any_of(
            Physics::RaycastAll(
                {from, Math::Normalize(to - from)}, Math::Distance(from, to), Layers::Visible, Triggers::Ignore),
            [&](const RaycastHit& hit) { return isWall(*hit.collider); });
    };
    const Vector3 eye = camera->GetTransform().Position(), middle = *camera->subject;
    // Nor may it be below the sight: a roof and what stands on it are seldom solid.
    return isBetween(middle, eye) || isBetween(middle + Math::Up, eye) ||
           isBetween(middle, Vector3(eye.x, middle.y, eye.z)) ||
           std::ranges::any_of(
               Physics::OverlapSphere(eye, closest, Layers::Visible, Triggers::Ignore),
               [&](const Ref<Collider>& thing) { return isWall(*thing); });
}

void ClosedRoom::Describe(Fields& fields)
{
    fields("isOpen", _isOpen);
    fields("look", _look);
    fields("others", _others);
    fields("things", _things);
}
} // namespace Game
