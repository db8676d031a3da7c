/*
 * Finds the entity's hub when first asked and repeats the search while m_Entity is empty.
 */
#include "core/player/EntityEventHandler.h"

namespace Sundrift
{
REGISTER_TYPE(EntityEventHandler)

Ref<EntityEventHandler> EntityBehaviour::Entity()
{
    if (!m_Entity)
        m_Entity = GetGameObject().GetComponentInParent<EntityEventHandler>();
    return m_Entity;
}
} // namespace Sundrift
