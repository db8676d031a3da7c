/*
 * Decides whether an item counts as drink or food by its default property values, then compares
 * the player's matching supply with half of its maximum.
 */
#include "tutorial/FoodNeed.h"

#include "core/ModelsSystem.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/water/PlayerWaterModel.h"

namespace Game::Tutorial
{
bool NeedsFood(const std::string& itemName)
{
    const ItemData& item = Models::ItemsDB::Instance().GetItem(itemName);
    const auto given = [&](const char* property)
    {
        // An item without the property gives 0 of it.
        const ItemProperty::Value* const value = item.GetProperty(property);
        return value ? value->Int.Default : 0;
    };
    // An item that gives 20 water and 10 food is judged by water. Equal values, even two zeros,
    // are judged by food.
    if (given(ItemProperty::Name::ThirstChange) > given(ItemProperty::Name::HungerChange))
    {
        const auto water = Core::Model<Models::PlayerWaterModel>();
        // With a maximum of 100, 49 is a need and 50 isn't.
        return water->Water() < water->WaterMax() / 2;
    }
    const auto food = Core::Model<Models::PlayerFoodModel>();
    return food->Food() < food->FoodMax() / 2;
}
} // namespace Game::Tutorial
