/*
 * Registers the hunger settings and describes them under names without the fields' leading
 * underscore.
 */
#include "vitals/food/PlayerHungerModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerHungerModel, Order::Model)

void PlayerHungerModel::Describe(Fields& fields)
{
    fields("HungerPerSecond", _hungerPerSecond);
    fields("FoodToHunger", _foodToHunger);
}
} // namespace Game::Models
