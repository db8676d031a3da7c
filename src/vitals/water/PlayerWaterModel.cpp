/*
 * Changes the player's water and tells listeners once the new value is stored. Adjustments are
 * dropped without an event while IsCantThirst is set, but setting, refilling and adding don't look
 * at that flag. Starting or stopping thirst raises an event only when the state flips.
 */
#include "vitals/water/PlayerWaterModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerWaterModel, Order::Model)
REGISTER_TYPE_AS("PlayerWaterModel.Data", PlayerWaterModel::Data)

void PlayerWaterModel::Describe(Fields& fields)
{
    LayeredStat::Describe(fields, "_waterMax", "_waterBonus");
    fields("_waterToThirst", _waterToThirst);
}

void PlayerWaterModel::AdjustWater(float adjustment)
{
    if (IsCantThirst)
        return;
    Adjust(adjustment);
    TellOfAdjustment(adjustment);
}

void PlayerWaterModel::AdjustWater(float adjustment, bool isOverflow)
{
    if (IsCantThirst)
        return;
    Adjust(adjustment, isOverflow);
    TellOfAdjustment(adjustment);
}

void PlayerWaterModel::SetWater(float value)
{
    // Only the base is clamped; the addon is passed back unchanged. With a maximum of 100, a value
    // of 130 stores 100.
    Store(std::clamp(value, 0.0f, WaterMax()), WaterAddon());
    OnChangeWater();
}

void PlayerWaterModel::RefillWater()
{
    // A refill also clears the addon.
    Store(WaterMax(), 0);
    OnChangeWater();
}

void PlayerWaterModel::AddWater(float amount)
{
    Add(amount);
    OnChangeWater();
    OnAddWater();
}

void PlayerWaterModel::TellOfAdjustment(float adjustment)
{
    OnChangeWater();
    // Losses and zero adjustments raise only the change event.
    if (adjustment > 0)
        OnAddWater();
}

void PlayerWaterModel::StartThirst()
{
    if (!std::exchange(_isThirsting, true))
        OnStartThirsting();
}

void PlayerWaterModel::StopThirst()
{
    if (std::exchange(_isThirsting, false))
        OnStopThirsting();
}
} // namespace Game::Models
