/*
 * Lets the parts of a skeleton fly off and tumble under gravity. LeaveBones copies the figure,
 * frees the copy from its parent and calls Apply on it, so that the skeleton itself can leave at
 * once. FallApart computes one Flight for each part at the start and then moves all parts each
 * frame.
 */
#include "creatures/death/SkeletonDeathEffect.h"

#include "base/framework/Look.h"
#include "engine/animation/Animator.h"
#include "engine/math/Math.h"
#include "engine/time/Time.h"

namespace Game
{
REGISTER_TYPE(SkeletonDeathEffect)

namespace
{
constexpr float GRAVITY = 9.8f;

struct Flight
{
    Vector3 direction;
    Vector3 axis; // of the part's spin
    float spin;   // degrees a second, which increase
};
} // namespace

void SkeletonDeathEffect::LeaveBones(const GameObject& skeleton)
{
    const auto figure = skeleton.GetComponentInChildren<SkeletonDeathEffect>();
    if (!figure)
        return;
    GameObject& bones = MakeLook(figure, figure->GetTransform().Parent());
    // Without a parent, the bones don't move or vanish with the skeleton. They keep their place in
    // the world.
    bones.GetTransform().SetParent({}, KeepWorld::Yes);
    const auto effect = bones.GetComponent<SkeletonDeathEffect>();
    effect->Apply();
    Destroy(bones, effect->_animationDuration);
}

void SkeletonDeathEffect::Apply()
{
    StopAllRoutines(); // it may still run from the last death
    StartRoutine(FallApart());
}

float SkeletonDeathEffect::Force() const
{
    // One is neutral: it leaves the speed and the spin as they are without a force.
    return _hitForce ? _hitForce->Float : 1;
}

Routine SkeletonDeathEffect::FallApart()
{
    // An animator that runs on would pose the parts against this routine.
    if (_animator)
        _animator->SetEnabled(false);
    const Vector3 hit = _hitDirection ? Math::Normalize(_hitDirection->Position) : Vector3();
    // Without a hit point, the parts fly away from a point one unit above the figure's origin.
    const Vector3 from = _hitPoint ? _hitPoint->GetTransform().Position() : GetTransform().Position() + Math::Up;
    // Perpendicular to the blow, so the parts tumble along with it. Without a hit direction the
    // cross product is zero, and the check in the loop below leaves the rotation alone.
    const Vector3 axis = Math::Normalize(glm::cross(GetTransform().Position() - from, hit));
    std::vector<Flight> flights;
    for (const Ref<Transform>& part : _parts)
    {
        const Vector3 way = part->Position() - from;
        flights.push_back(
            {Math::Normalize(hit * _hitInfluence + Math::Normalize(way)), axis,
             glm::length(way) * _rotationSpeed * Force()});
    }
    // The time is real, so the limit is divided by the speed: a duration of 1 at speed 2 ends
    // after half a second.
    for (float time = 0; time <= _animationDuration / _animationSpeed;)
    {
        time += Time::DeltaTime();
        const float step = _animationSpeed * Time::DeltaTime();
        for (std::size_t i = 0; i < _parts.size(); ++i)
        {
            const Flight& flight = flights[i];
            // The fall grows with time, to 4.9 down after half a second, while the push from the
            // hit stays the same.
            const Vector3 speed = Vector3(0, -GRAVITY * time, 0) + flight.direction * Force();
            _parts[i]->SetPosition(_parts[i]->Position() + speed * step);
            const float degrees = _animationSpeed * time * flight.spin;
            if (flight.axis != Vector3())
                _parts[i]->SetRotation(Math::AngleAxis(degrees, flight.axis) * _parts[i]->Rotation());
        }
        co_await NextFrame();
    }
}

void SkeletonDeathEffect::Describe(Fields& fields)
{
    fields("_parts", _parts);
    fields("_hitPoint", _hitPoint);
    fields("_hitDirection", _hitDirection);
    fields("_hitForce", _hitForce);
    fields("_animator", _animator);
    fields("_animationSpeed", _animationSpeed);
    fields("_animationDuration", _animationDuration);
    fields("_hitInfluence", _hitInfluence);
    fields("_rotationSpeed", _rotationSpeed);
}
} // namespace Game
