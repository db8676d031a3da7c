/*
 * Turns worn equipment into player bonuses and wears it down. One controller recalculates all
 * bonuses whenever the equipped items change, and leaves the number of pieces per set in
 * EquipmentModel, where the info panel reads it too. The other controller lowers durability on
 * hits and on revival, and reports each change through SetProperty so that listeners of the item
 * learn of it. Both work on the list of pieces that aren't broken.
 */
#include "control/combat/DamageReceivers.h"
#include "control/movement/PlayerMovementControllerGround.h"
#include "control/player/PlayerEventHandler.h"
#include "core/controllers/IController.h"
#include "core/ids/AudioID.h"
#include "core/ids/ItemIDs.h"
#include "engine/Application.h"
#include "items/containers/InventoryEquipmentModel.h"
#include "items/equipment/EquipmentModel.h"
#include "ui/audio/AudioSystem.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/health/PlayerHealthRegenerationModel.h"
#include "vitals/stamina/PlayerStaminaModel.h"
#include "vitals/water/PlayerWaterModel.h"

namespace Game::Controllers
{
using namespace Models;

// Gives the player the bonuses of all worn pieces that aren't broken.
class EquipmentBonusesController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_inventoryEquipmentModel->OnChangeEquipItem, &EquipmentBonusesController::UpdateEquipmentBonuses);
        // The event tells of later changes only, so pieces already worn are counted here.
        UpdateEquipmentBonuses();
    }

private:
    void UpdateEquipmentBonuses();
    float SetsHealthBonus() const;

    Injected<InventoryEquipmentModel> _inventoryEquipmentModel;
    Injected<EquipmentModel> _equipmentModel;
    Injected<PlayerHealthModel> _healthModel;
    Injected<PlayerFoodModel> _foodModel;
    Injected<PlayerWaterModel> _waterModel;
    Injected<PlayerStaminaModel> _staminaModel;
    Injected<PlayerMovementControllerGround> _movementController;
    Injected<PlayerHealthRegenerationModel> _regenerationModel;
};
REGISTER_TYPE(EquipmentBonusesController)

void EquipmentBonusesController::UpdateEquipmentBonuses()
{
    // Recalculates everything from the current list instead of adding differences, so repeated
    // calls don't pile up bonuses.
    const auto items = _inventoryEquipmentModel->GetNotBrokenEquipedItems();
    const auto sum = [&](std::string_view name)
    {
        // Pieces without the property add nothing: values of 5 and 10 beside a piece without one
        // give 15.
        int bonus = 0;
        for (const auto& item : items)
            if (const ItemProperty::Value* const value = item->GetProperty(name))
                bonus += value->Int.Current;
        return static_cast<float>(bonus);
    };
    // The counts must be complete before SetsHealthBonus reads them below. Clearing them first
    // also removes sets that are no longer worn.
    _equipmentModel->EquipmentSetItemCounts.clear();
    for (const auto& item : items)
        if (const ItemProperty::Value* const set = item->GetProperty(ItemProperty::Name::EquipmentSet);
            set && set->EquipmentSet != EquipmentSet::None)
            ++_equipmentModel->EquipmentSetItemCounts[set->EquipmentSet];

    _healthModel->SetEquipmentBonus(sum("HealthBonus") + SetsHealthBonus());
    _foodModel->SetEquipmentBonus(sum("FoodBonus"));
    _waterModel->SetEquipmentBonus(sum("WaterBonus"));
    _staminaModel->SetEquipmentPercentageBonus(sum("StaminaPercentageBonus"));
    _movementController->SetEquipmentPercentageBonus(sum("SpeedPercentageBonus"));
    _regenerationModel->SetRegenValue(sum("RegenHealthBonus"));
}

float EquipmentBonusesController::SetsHealthBonus() const
{
    int bonus = 0;
    // A set pays its bonus once, however many pieces exceed fullSetCount. With 4 needed, 3 pieces
    // give nothing and 4 give the whole bonus. Sets with another ability are skipped before
    // bonusProperty is dereferenced.
    for (const auto& [set, count] : _equipmentModel->EquipmentSetItemCounts)
        if (const EquipmentSetInfo info = _equipmentModel->EquipmentSetInfoProvider()->Item(set);
            count >= info.fullSetCount && info.abilityID == AbilityID::IncreaseHealth)
            bonus += info.bonusProperty->Int.Current;
    return static_cast<float>(bonus);
}

// Wears out the player's equipment by hits and by deaths.
class EquipmentDurabilityController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(
            _playerEventHandler->GetComponent<PlayerDamageReceiver>()->OnTakeDamage,
            &EquipmentDurabilityController::EquipmentHitDamge);
        Listen(_playerDeathModel->OnRevival, &EquipmentDurabilityController::EquipmentDeathDamge);
    }

private:
    void EquipmentHitDamge(float, Ref<GameObject>)
    {
        // A hit costs one random piece 1 point, whatever the damage was. The list is checked first
        // because there is nothing to pick from an empty one.
        if (const auto items = _inventoryEquipmentModel->GetNotBrokenEquipedItems(); !items.empty())
            Wear(*Application::Current().GetRandom().Element(items), 1);
    }
    void EquipmentDeathDamge()
    {
        // Uses a copy of the list, as a broken piece may leave its slot.
        for (const auto& item : _inventoryEquipmentModel->GetNotBrokenEquipedItems())
            Wear(
                *item, item->GetProperty(ItemProperty::Name::Durability)->Float.Default *
                           _equipmentModel->DeathDurabilityRelativeDamage());
    }
    void Wear(SavableItem& item, float damage)
    {
        ItemProperty::Value& durability = *item.GetProperty(ItemProperty::Name::Durability);
        // May go below 0, which IsBroken also counts as broken. The change comes before
        // SetProperty so that listeners see the new value.
        durability.Float.Current -= damage;
        item.SetProperty(durability);
        if (item.IsBroken())
            _audioSystem->PlayOnce(AudioID::Broken, _playerEventHandler->GetTransform().Position());
    }

    Injected<InventoryEquipmentModel> _inventoryEquipmentModel;
    Injected<EquipmentModel> _equipmentModel;
    Injected<PlayerDeathModel> _playerDeathModel;
    Injected<AudioSystem> _audioSystem;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
};
REGISTER_TYPE(EquipmentDurabilityController)
} // namespace Game::Controllers
