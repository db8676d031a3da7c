/*
 * Registers the story progress model, whose logic is all in its header.
 */
#include "quests/QuestsLifecycleModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(QuestsLifecycleModel, Order::Model)
}
