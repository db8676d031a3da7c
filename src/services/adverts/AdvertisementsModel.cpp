#include "services/adverts/AdvertisementsModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(AdvertisementsModel, Order::Model)
} // namespace Game::Models
