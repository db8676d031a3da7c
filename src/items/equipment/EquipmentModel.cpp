/*
 * Names the data fields of the set bonuses and of the model. EquipmentSetItemCounts isn't among
 * them, because EquipmentBonusesController works it out again from the worn pieces.
 */
#include "items/equipment/EquipmentModel.h"

#include "core/Order.h"

namespace Game
{
void EquipmentSetInfo::Describe(Fields& fields)
{
    fields("bonusProperty", bonusProperty);
    fields("abilityID", abilityID);
    fields("fullSetCount", fullSetCount);
}
} // namespace Game

namespace Game::Models
{
REGISTER_TYPE(EquipmentSetInfoProvider)
REGISTER_TYPE(EquipmentModel, Order::Model)

void EquipmentModel::Describe(Fields& fields)
{
    fields("deathDurabilityRelativeDamage", deathDurabilityRelativeDamage);
    fields("equipmentSetInfoProvider", equipmentSetInfoProvider);
}
} // namespace Game::Models
