/*
 * Changes the warmth within its limits, raises the cold events only when that state really
 * switches, and lets old zone reports lapse at each physics step.
 */
#include "vitals/cold/PlayerWarmModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerWarmModel, Order::Model)
REGISTER_TYPE_AS("PlayerWarmModel.Data", PlayerWarmModel::Data)

void PlayerWarmModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("warm", warm);
}

void PlayerWarmModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_maxWarm", _maxWarm);
    fields("_coldPerSecond", _coldPerSecond);
    fields("_warmPerSecond", _warmPerSecond);
    fields("_warmToFreeze", _warmToFreeze);
}

void PlayerWarmModel::AdjustWarm(float value)
{
    // With a maximum of 100, adding 0.5 to 99.8 gives 100. The event follows the write, so
    // listeners read the new value.
    _data->WriteData([&] { _data->warm = std::clamp(Warm() + value, 0.0f, _maxWarm); });
    OnChangeWarm();
}

void PlayerWarmModel::StartColding()
{
    if (!std::exchange(_isColding, true))
        OnStartColding();
}

void PlayerWarmModel::StopColding()
{
    if (std::exchange(_isColding, false))
        OnStopColding();
}

void PlayerWarmModel::FixedUpdate()
{
    _coldZone.Step();
    _warmZone.Step();
}
} // namespace Game::Models
