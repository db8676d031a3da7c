#pragma once

#include "core/player/EntityEventHandler.h"

namespace Sundrift
{
// The event hub of a creature.
class AIEventHandler : public EntityEventHandler
{
};

// A part of a creature.
class AIBehaviour : public EntityBehaviour
{
public:
    Ref<AIEventHandler> AI(); // on its object or one above it; may be none

private:
    Ref<AIEventHandler> m_AI;
};
} // namespace Sundrift
