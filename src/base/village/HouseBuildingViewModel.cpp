#include "base/village/HouseBuildingViewModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(HouseBuildingViewModel, Order::Model)
} // namespace Game::Models
