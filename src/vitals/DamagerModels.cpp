/*
 * Counts down to the next damage of hunger and thirst, and describes the saved time and the
 * settings that all the damagers share. ProcessDamage raises OnDamage for each interval that has
 * run out. The model for cold has no countdown here.
 */
#include "vitals/DamagerModels.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerHungerDamagerModel, Order::Model)
REGISTER_TYPE(PlayerThirstDamagerModel, Order::Model)
REGISTER_TYPE(PlayerColdDamagerModel, Order::Model)
REGISTER_TYPE_AS("PlayerHungerDamagerModel.Data", PlayerHungerDamagerModel::Data)
REGISTER_TYPE_AS("PlayerThirstDamagerModel.Data", PlayerThirstDamagerModel::Data)
REGISTER_TYPE_AS("PlayerColdDamagerModel.Data", PlayerColdDamagerModel::Data)

void DamagerModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("RemainingTimeHealthDecrease", RemainingTimeHealthDecrease);
    if (fields.IsReading())
        RemainingTimeHealthDecrease = std::max(RemainingTimeHealthDecrease, 0.0f);
}

void DamagerModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_timeHealthDecrease", _timeHealthDecrease);
    fields("_healthAdjustment", _healthAdjustment);
    if (fields.IsReading() && !IsWorking())
        fields.Fail("_timeHealthDecrease is too short, so there will be no damage");
}

bool DamagerModel::IsWorking() const
{
    // The limit also lets the loop in ProcessDamage end, since adding an interval of 0 would never
    // bring the time above 0.
    return _timeHealthDecrease >= 0.01f;
}

void DamagerModel::SetRemainingTimeHealthDecrease(float seconds)
{
    _data->RemainingTimeHealthDecrease = seconds;
    _data->ChangeData();
}

void StarvationDamagerModel::ProcessDamage(float deltaTime)
{
    if (!IsWorking())
        return;
    SetRemainingTimeHealthDecrease(RemainingTimeHealthDecrease() - deltaTime);
    // With 1 second left, a frame of 12 and an interval of 5, the time goes from -11 to -6, -1 and
    // 4, which makes three damages.
    while (RemainingTimeHealthDecrease() <= 0)
    {
        SetRemainingTimeHealthDecrease(RemainingTimeHealthDecrease() + TimeHealthDecrease());
        OnDamage();
    }
}
} // namespace Game::Models
