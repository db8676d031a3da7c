/*
 * Changes the player's food and tells listeners about it. Each change is stored before an event is
 * raised, so listeners read the new values. The hunger state is only kept here;
 * PlayerHungerController decides when it starts and stops.
 */
#include "vitals/food/PlayerFoodModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerFoodModel, Order::Model)
REGISTER_TYPE_AS("PlayerFoodModel.Data", PlayerFoodModel::Data)

void PlayerFoodModel::AdjustFood(float adjustment)
{
    if (IsCantHunger)
        return;
    Adjust(adjustment);
    TellOfAdjustment(adjustment);
}

void PlayerFoodModel::AdjustFood(float adjustment, bool isOverflow)
{
    if (IsCantHunger)
        return;
    Adjust(adjustment, isOverflow);
    TellOfAdjustment(adjustment);
}

void PlayerFoodModel::RefillFood()
{
    // Empties the addon as well as filling the base. It works even while IsCantHunger is set.
    Store(FoodMax(), 0);
    OnChangeFood();
}

void PlayerFoodModel::AddFood(float amount)
{
    Add(amount);
    OnChangeFood();
    OnAddFood();
}

void PlayerFoodModel::TellOfAdjustment(float adjustment)
{
    OnChangeFood();
    if (adjustment > 0)
        OnAddFood();
}

void PlayerFoodModel::StartHunger()
{
    // The exchange returns the old state, so repeated calls raise the event once.
    if (!std::exchange(_isHungering, true))
        OnStartHungering();
}

void PlayerFoodModel::StopHunger()
{
    if (std::exchange(_isHungering, false))
        OnStopHungering();
}
} // namespace Game::Models
