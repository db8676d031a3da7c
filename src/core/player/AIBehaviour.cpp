/*
 * Finds the creature's event hub on first use and keeps it, searching again while m_AI is empty.
 */
#include "core/player/AIBehaviour.h"

#include "engine/scene/GameObject.h"

namespace Sundrift
{
REGISTER_TYPE(AIEventHandler)
REGISTER_TYPE(AIBehaviour)

Ref<AIEventHandler> AIBehaviour::AI()
{
    if (!m_AI)
        m_AI = GetGameObject().GetComponentInParent<AIEventHandler>();
    return m_AI;
}
} // namespace Sundrift
