/*
 * Registers InfoPanelModel with the order that models use.
 */
#include "ui/hud/InfoPanelModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(InfoPanelModel, Order::Model)
} // namespace Game::Models
