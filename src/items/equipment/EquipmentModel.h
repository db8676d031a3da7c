#pragma once

#include "core/providers/Provider.h"
#include "items/definitions/ItemProperty.h"

#include <map>

namespace Game
{
// The bonus for wearing a complete set.
struct EquipmentSetInfo
{
    std::shared_ptr<ItemProperty::Value> bonusProperty;
    AbilityID abilityID{}; // the ability that the bonus raises; only IncreaseHealth has an effect
    int fullSetCount = 0;
    void Describe(Fields& fields);
};
} // namespace Game

namespace Game::Models
{
class EquipmentSetInfoProvider : public Core::Providers::ProviderScriptable<EquipmentSet, EquipmentSetInfo>
{
};

// The effects of worn equipment.
class EquipmentModel : public Component
{
public:
    // The share of its full durability that each piece loses when the player comes back to life after a death.
    float DeathDurabilityRelativeDamage() const { return deathDurabilityRelativeDamage; }
    const Ref<Models::EquipmentSetInfoProvider>& EquipmentSetInfoProvider() const { return equipmentSetInfoProvider; }
    std::map<EquipmentSet, int> EquipmentSetItemCounts; // of worn pieces that aren't broken

    void Describe(Fields& fields) override;

private:
    float deathDurabilityRelativeDamage = 0.3f;
    Ref<Models::EquipmentSetInfoProvider> equipmentSetInfoProvider;
};
} // namespace Game::Models
