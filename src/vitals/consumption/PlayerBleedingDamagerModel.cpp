/*
 * Keeps whether the player bleeds, and how hard and how often that hurts;
 * PlayerBleedingDamagerController counts the delay down and deals the damage.
 */
#include "vitals/consumption/PlayerBleedingDamagerModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerBleedingDamagerModel, Order::Model)
REGISTER_TYPE_AS("PlayerBleedingDamagerModel.Data", PlayerBleedingDamagerModel::Data)

void PlayerBleedingDamagerModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("IsHitFromEnemy", IsHitFromEnemy);
}

void PlayerBleedingDamagerModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_damageTimeDelay", _damageTimeDelay);
    fields("_damageTimeDelayDefault", _damageTimeDelayDefault);
    fields("_damage", _damage);
    fields("_lowerHealthThreshold", _lowerHealthThreshold);
}

// The flag is written before the event goes out, because the controller reads IsBleeding in its
// handler to start or stop.
void PlayerBleedingDamagerModel::SetBleeding(bool value)
{
    _data->WriteData([&] { _data->IsHitFromEnemy = value; });
    OnChangeHitFrom();
}
} // namespace Game::Models
