#pragma once

#include "core/providers/Provider.h"
#include "items/definitions/ItemProperty.h"

#include <map>

namespace Game
{
// What a set gives to who wears all of it.
struct EquipmentSetInfo
{
    std::shared_ptr<ItemProperty::Value> bonusProperty;
    AbilityID abilityID{}; // what the bonus raises; only IncreaseHealth does something
    int fullSetCount = 0;
    void Describe(Fields& fields);
};
} // namespace Game

namespace Game::Models
{
class EquipmentSetInfoProvider : public Core::Providers::ProviderScriptable<EquipmentSet, EquipmentSetInfo>
{
};

// What wearing something means.
class EquipmentModel : public Component
{
public:
    // The share of its full durability that each piece loses when the player begins anew after a death.
    float DeathDurabilityRelativeDamage() const { return deathDurabilityRelativeDamage; }
    const Ref<Models::EquipmentSetInfoProvider>& EquipmentSetInfoProvider() const { return equipmentSetInfoProvider; }
    std::map<EquipmentSet, int> EquipmentSetItemCounts; // of pieces that are worn and whole

    void Describe(Fields& fields) override;

private:
    float deathDurabilityRelativeDamage = 0.3f;
    Ref<Models::EquipmentSetInfoProvider> equipmentSetInfoProvider;
};
} // namespace Game::Models
