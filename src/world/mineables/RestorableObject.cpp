/*
 * Repairs an object through a health component that is looked up on first use and then kept.
 */
#include "world/mineables/RestorableObject.h"

#include "core/IHealth.h"
#include "engine/scene/GameObject.h"

REGISTER_TYPE(RestorableObject)

Ref<IHealth> RestorableObject::Health()
{
    if (!_health)
        _health = GetGameObject().GetComponentInParent<IHealth>();
    return _health;
}

// Needs a health to exist. Healing 90 of 100 by 25 may give 115; the excess of 15 is then taken
// off again.
void RestorableObject::Restore(float healValue)
{
    const Ref<IHealth> health = Health();
    health->AdjustHealth(healValue);
    if (const float excess = health->Health() - health->HealthMax(); excess > 0)
        health->AdjustHealth(-excess);
}

void RestorableObject::Describe(Fields& fields)
{
    fields("_id", _id);
    fields("_audioIDRestorable", _audioIDRestorable);
}
