/*
 * Hides the shot's own mesh and shows this one slanting from the weapon into the line of sight.
 * Begin fixes path and duration once, while this is still a child of the shot; LateUpdate then
 * samples At for the pose and the streak, and finally shows the shot's mesh again.
 */
#include "control/combat/ranged/DrawnShot.h"

#include "core/Order.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/render/LineRenderer.h"
#include "engine/scene/GameObject.h"
#include "engine/time/Time.h"

REGISTER_TYPE(DrawnShot, Order::GameUpdate)

void DrawnShot::Begin(const Vector3& weapon, const Ray& way, float length)
{
    const GameObject& shot = GetTransform().Parent()->GetGameObject();
    _shot = shot.GetComponent<MeshRenderer>();
    _shot->SetEnabled(false);
    GetTransform().SetParent(nullptr);
    const float point = shot.GetComponent<Collider>()->Center().z, ahead = glm::dot(weapon - way.origin, way.direction);
    // The way starts back by the tip's offset, so the tip, not the object's origin, begins at the
    // weapon and ends at the hit.
    _way = {way.At(ahead - point), way.direction};
    _aside = weapon - way.At(ahead);
    _length = std::max(length - ahead, 0.1f);
    _begunAt = Time::Now();
    _duration = std::max(_length / _speed, _shortest);
    LateUpdate();
}

Vector3 DrawnShot::At(double seconds) const
{
    constexpr float longest = 12; // metres until it is in the line of sight
    const float flown = _length * static_cast<float>(std::clamp(seconds / _duration, 0.0, 1.0));
    // On a flight of 12 m or more, half of the offset is left after 6 m.
    return _way.At(flown) + _aside * std::max(1 - flown / std::min(_length, longest), 0.0f);
}

void DrawnShot::LateUpdate()
{
    constexpr double step = 0.01; // seconds
    constexpr int steps = 8;
    const double flown = Time::Now() - _begunAt;
    const bool isFlying = flown < _duration;
    GetComponent<MeshRenderer>()->SetEnabled(isFlying);
    if (isFlying)
        GetTransform().SetPositionAndRotation(At(flown), Math::LookRotation(At(flown + step) - At(flown - step)));
    else if (_shot)
        _shot->SetEnabled(true);
    std::vector<Vector3>& streak = GetComponent<LineRenderer>()->points;
    streak.resize(steps + 1);
    for (int i = 0; i <= steps; ++i)
        streak[i] = At(flown - i * step);
    // At stands still once the flight is over, so the streak's tail, 0.08 s behind, catches up
    // before the object goes.
    if (flown > _duration + steps * step)
        Destroy(GetGameObject());
}

void DrawnShot::Describe(Fields& fields)
{
    fields("_speed", _speed);
    fields("_shortest", _shortest);
}
