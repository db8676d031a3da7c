#pragma once

#include "core/player/HubValues.h"

class Collider;

namespace Sundrift
{
class EntityEventHandler;

struct HealthEventData
{
    HealthEventData(
        float delta, Ref<EntityEventHandler> damager = {}, Vector3 hitPoint = {}, Vector3 hitDirection = {},
        float hitImpulse = 0)
        : Delta(delta),
          Damager(std::move(damager)),
          HitPoint(hitPoint),
          HitDirection(hitDirection),
          HitImpulse(hitImpulse)
    {
    }

    float Delta;
    Ref<EntityEventHandler> Damager; // may be none
    Vector3 HitPoint;
    Vector3 HitDirection;
    float HitImpulse;
    Ref<Collider> AffectedCollider;
};

// The event hub of a living entity: its parts set, try and listen to the members here, and never call each other.
class EntityEventHandler : public Component
{
public:
    // The health that was lost in the last change, or 0.
    virtual float HealthLost() const { return std::max(Health.LastValue() - Health.Value(), 0.0f); }

    ChangedValue<float> Health{100};
    Attempt<HealthEventData> ChangeHealth;
    ChangedValue<bool> IsGrounded{true};
    ChangedValue<Vector3> Velocity;
    Message<float> Land;
    Message<> Death;
    Message<> Respawn;
};

// A part of an entity.
class EntityBehaviour : public Component
{
public:
    Ref<EntityEventHandler> Entity(); // on its object or one above it; may be none

private:
    Ref<EntityEventHandler> m_Entity;
};
} // namespace Sundrift
