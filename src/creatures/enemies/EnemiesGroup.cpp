/*
 * Registers the EnemyContext found in Awake with a runtime set, and moves it along when that set
 * is replaced.
 */
#include "creatures/enemies/EnemiesGroup.h"

#include "engine/scene/GameObject.h"

namespace Signalwork
{
REGISTER_TYPE(GameObjectsRuntimeSet)
REGISTER_TYPE(EnemiesContextRuntimeSet)
REGISTER_TYPE(EnemiesGroup)

void EnemiesGroup::Awake()
{
    context = GetGameObject().GetComponentInChildren<EnemyContext>();
}

void EnemiesGroup::SetRuntimeSet(const Ref<EnemiesContextRuntimeSet>& newSet)
{
    // Must come before the assignment, since RemoveFromSet works on whichever set is current.
    RemoveFromSet();
    set = newSet;
    AddToSet();
}

void EnemiesGroup::AddToSet()
{
    if (set)
        set->Add(context);
}

void EnemiesGroup::RemoveFromSet()
{
    if (set)
        set->Remove(context);
}
} // namespace Signalwork
