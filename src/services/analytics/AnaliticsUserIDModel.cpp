#include "services/analytics/AnaliticsUserIDModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(AnaliticsUserIDModel, Order::Model)
} // namespace Game::Models
