/*
 * Lowers a dead creature's body below the ground during the last moments before its object goes
 * away. SinkWithin finds the component and starts Sink, which waits, switches the body's colliders
 * off and moves the body down frame by frame. OnEnable remembers the body's resting place and
 * OnDisable restores it together with the colliders, so one object can go through several lives.
 */
#include "creatures/death/DeadBody.h"

#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/time/Time.h"
#include "world/objects/Lying.h"

namespace Game
{
REGISTER_TYPE(DeadBody)

void DeadBody::SinkWithin(const Ref<GameObject>& object, float seconds)
{
    const auto self = object ? object->GetComponent<DeadBody>() : nullptr;
    const double end = Time::Now() + seconds;
    // The first call after OnEnable passes for any finite time, as _goneAt is infinite until then.
    // Later calls pass only with an earlier end.
    if (!self || !self->IsActiveAndEnabled() || end >= self->_goneAt)
        return;
    // Still infinite means that this is the first call in this life, so a second one doesn't make
    // the body lie down again.
    if (const auto lying = self->GetComponent<Lying>(); lying && !std::isfinite(self->_goneAt))
        lying->LieDown();
    self->_goneAt = end;
    // Two routines at once would both set the body's position.
    self->StopAllRoutines();
    self->StartRoutine(self->Sink(seconds));
}

void DeadBody::OnEnable()
{
    _place = _body->LocalPosition();
    _goneAt = std::numeric_limits<double>::infinity();
}

void DeadBody::OnDisable()
{
    if (_body)
        _body->SetLocalPosition(_place);
    // The exchange empties the list, so each collider is switched on once. Those that were already
    // off before the sinking aren't in it and stay off.
    for (const Ref<Collider>& collider : std::exchange(_colliders, {}))
        if (collider)
            collider->SetEnabled(true);
}

Routine DeadBody::Sink(float seconds)
{
    constexpr float longest = 1.5f; // seconds
    const float duration = std::min(seconds, longest);
    // With 4 seconds it waits for 2.5 and sinks for 1.5; with 1 second it sinks at once, for the
    // whole second.
    co_await Seconds(seconds - duration);
    for (const Ref<Collider>& collider : _body->GetGameObject().GetComponentsInChildren<Collider>())
        if (collider->IsEnabled())
        {
            collider->SetEnabled(false); // its loot would appear below the ground
            _colliders.push_back(collider);
        }
    // Measured only after the wait, when the body has the pose in which it sinks.
    const float depth = Depth();
    for (float time = 0; time < duration; co_await NextFrame())
    {
        time += Time::DeltaTime();
        const float share = std::min(time / duration, 1.0f);
        // The square makes it start slowly: after half the time, the body is down by a quarter of
        // the depth.
        _body->SetLocalPosition(_place - Vector3(0, depth * share * share, 0));
    }
}

// How far the body must sink to be hidden, even on a slope.
float DeadBody::Depth() const
{
    constexpr float steepest = 0.8f;
    const Vector3 place = GetTransform().Position();
    float depth = 0;
    for (const Ref<MeshRenderer>& renderer : _body->GetGameObject().GetComponentsInChildren<MeshRenderer>())
    {
        const Bounds bounds = renderer->GetBounds();
        const Vector3 reach = glm::abs(bounds.center - place) + bounds.extents;
        // The height of the top above the place, plus what a slope can fall away over the farthest
        // horizontal reach. A top at 1 and a reach of 3 and 4 give 1 + 0.8 * 5 = 5.
        depth = std::max(depth, bounds.Max().y - place.y + steepest * glm::length(Vector2(reach.x, reach.z)));
    }
    return depth;
}

void DeadBody::Describe(Fields& fields)
{
    fields("_body", _body);
}
} // namespace Game
