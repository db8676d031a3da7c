/*
 * Keeps a list of running poisons and works out what they do over a stretch of time. AddPoison and
 * AddAntidote change the list and then send an event; PlayerPoisonDamagerController calls
 * GetPoisonDamage once per cooldown and takes the sum from the health.
 */
#include "vitals/consumption/PlayerPoisonDamagerModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerPoisonDamagerModel, Order::Model)
REGISTER_TYPE_AS("PlayerPoisonDamagerModel.Data", PlayerPoisonDamagerModel::Data)

void PoisonData::Describe(Fields& fields)
{
    fields("_allTime", AllTime);
    fields("_remainingTime", RemainingTime);
    fields("_damage", Damage);
}

void PlayerPoisonDamagerModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("Poisons", Poisons);
}

void PlayerPoisonDamagerModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_damageTimeDelay", _damageTimeDelay);
    fields("_damageCoolDown", _damageCoolDown);
    // The controller passes the cooldown to GetPoisonDamage as the time gone by, so with 0 a
    // lasting poison would never run out.
    if (fields.IsReading() && _damageCoolDown <= 0)
    {
        fields.Fail("_damageCoolDown must be above 0");
        _damageCoolDown = 1;
    }
}

void PlayerPoisonDamagerModel::AddPoison(float time, float damage)
{
    _data->WriteData([&] { _data->Poisons.push_back({time, time, damage}); });
    OnAddPosion();
}

void PlayerPoisonDamagerModel::AddAntidote()
{
    _data->WriteData([this] { _data->Poisons.clear(); });
    OnAddAntidote();
}

// Each poison spreads its damage evenly, and min cuts the last share: 20 damage over 10 seconds in
// steps of 3 gives 6, 6, 6 and 2. One without a duration starts with 0 left, so it is removed
// after its single hit.
float PlayerPoisonDamagerModel::GetPoisonDamage(float deltaTime)
{
    float sum = 0;
    for (PoisonData& poison : _data->Poisons)
    {
        // A poison without a duration does all its damage at once.
        sum += poison.AllTime > 0 ? poison.Damage / poison.AllTime * std::min(poison.RemainingTime, deltaTime)
                                  : poison.Damage;
        poison.RemainingTime -= deltaTime;
    }
    std::erase_if(_data->Poisons, [](const PoisonData& poison) { return poison.RemainingTime <= 0; });
    _data->ChangeData();
    return sum;
}
} // namespace Game::Models
