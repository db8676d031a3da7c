/*
 * Runs the player's own item window: adds the equipment to the sections of the base window and
 * shows name, picture, blueprints, health, food and water. Show subscribes to the models' events
 * and then draws each group once by hand, since the events tell of later changes. The handlers
 * take no values from the events but read the current state from the models, so one handler can
 * serve several events and be called at any time while the window has its view.
 */
#include "core/ids/AudioID.h"
#include "core/ids/ItemIDs.h"
#include "items/containers/ItemsContainer.h"
#include "items/service/Currencies.h"
#include "items/windows/ContainerWindowController.h"
#include "items/windows/ItemPopups.h"
#include "ui/audio/AudioSystem.h"
#include "vitals/consumption/GainProcessModel.h"
#include "vitals/death/PlayerProfileModel.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/water/PlayerWaterModel.h"

using namespace Game::Models;

namespace Game::Views
{
// The window with the player's inventory, hot bar and equipment, and the player's condition.
class InventoryPlayerViewController : public ContainerWindowController
{
protected:
    void Show() override;

private:
    // Sizes for the numbers of health, food and water: the normal one, and the one used while a
    // value is rising.
    static constexpr int valueSize = 38, growingValueSize = 41;

    // Throws std::bad_cast if the view isn't an InventoryPlayerView, as a reference cast can't
    // give null.
    const InventoryPlayerView& Window() const { return dynamic_cast<const InventoryPlayerView&>(*View()); }
    InventoryPlayerDataView& PlayerData() const { return *Window().InventoryPlayerData(); }
    InventoryCellsViewModelBase& Cells() const override { return *_inventoryPlayerViewModel; }
    const Ref<Transform>& InfoContainer() const override { return PlayerData().Container(); }
    void SetEmptyDescriptionVisible(bool isVisible) override { PlayerData().SetEmptyDescriptionVisible(isVisible); }
    void AddSections() override
    {
        // The base sections go in first, so the equipment follows them.
        ContainerWindowController::AddSections();
        AddSection(ContainerID::Equipment, Window().InventoryEquipmentView()->EquipmentCells());
    }

    // Redraws the numbers once something has been consumed, without relying on the change events
    // of the single models.
    void OnConsumed() override { ShowCharacteristics(); }
    void OnSplit(const std::shared_ptr<SavableItem>&) { _audioSystem->PlayOnce(AudioID::Button); }
    void ShowBluePrints();
    void ShowCharacteristics();
    void ShowProcesses();

    Injected<InventoryPlayerViewModel> _inventoryPlayerViewModel;
    Injected<BluePrintsModel> _bluePrintsModel;
    Injected<PlayerProfileModel> _playerProfileModel;
    Injected<PlayerHealthModel> _playerHealthModel;
    Injected<PlayerFoodModel> _playerFoodModel;
    Injected<PlayerWaterModel> _playerWaterModel;
    Injected<PlayerHealProcessModel> _playerHealProcessModel;
    Injected<PlayerEatProcessModel> _playerEatProcessModel;
    Injected<PlayerDrinkProcessModel> _playerDrinkProcessModel;
};
REGISTER_TYPE(InventoryPlayerViewController)

void InventoryPlayerViewController::Show()
{
    using Self = InventoryPlayerViewController;
    ListenTo(Window().InventoryEquipmentView()->EquipmentCells());
    ContainerWindowController::Show();
    PlayerData().SetImagePlayer(_playerProfileModel->PlayerAvatar());
    PlayerData().SetNamePlayer(_playerProfileModel->PlayerName());
    Listen(_divideItemsModel->OnItemSplitted, &Self::OnSplit);
    Listen(_bluePrintsModel->OnChange, &Self::ShowBluePrints);
    ShowBluePrints();

    // Current values and equipment bonuses have separate events. Both lead to the same handler,
    // which redraws the current value together with its maximum.
    Listen(_playerHealthModel->OnChangeHealth, &Self::ShowCharacteristics);
    Listen(_playerFoodModel->OnChangeFood, &Self::ShowCharacteristics);
    Listen(_playerWaterModel->OnChangeWater, &Self::ShowCharacteristics);
    Listen(_playerHealthModel->OnChangeEquipmentBonus, &Self::ShowCharacteristics);
    Listen(_playerFoodModel->OnChangeEquipmentBonus, &Self::ShowCharacteristics);
    Listen(_playerWaterModel->OnChangeEquipmentBonus, &Self::ShowCharacteristics);
    ShowCharacteristics();

    // Start and end share a handler, which asks the models whether a process is running. Without
    // the end events a number would stay big after it stopped rising.
    Listen(_playerHealProcessModel->OnAddHeal, &Self::ShowProcesses);
    Listen(_playerHealProcessModel->OnEndHeal, &Self::ShowProcesses);
    Listen(_playerEatProcessModel->OnAddEat, &Self::ShowProcesses);
    Listen(_playerEatProcessModel->OnEndEat, &Self::ShowProcesses);
    Listen(_playerDrinkProcessModel->OnAddDrink, &Self::ShowProcesses);
    Listen(_playerDrinkProcessModel->OnEndDrink, &Self::ShowProcesses);
    ShowProcesses();
}

void InventoryPlayerViewController::ShowBluePrints()
{
    View()->InventoryMain()->SetBluePrints(std::to_string(_bluePrintsModel->BluePrints()));
}

void InventoryPlayerViewController::ShowCharacteristics()
{
    // The cast cuts off the fraction instead of rounding: 79.9 is shown as 79, and 0.6 as 0
    // although something is left.
    const auto whole = [](float value) { return static_cast<int>(value); };
    PlayerData().SetHealth(whole(_playerHealthModel->HealthCurrent()), whole(_playerHealthModel->HealthCurrentMax()));
    PlayerData().SetEat(whole(_playerFoodModel->FoodCurrent()), whole(_playerFoodModel->FoodCurrentMax()));
    PlayerData().SetWater(whole(_playerWaterModel->WaterCurrent()), whole(_playerWaterModel->WaterCurrentMax()));
}

// Shows values that are rising in a bigger size.
void InventoryPlayerViewController::ShowProcesses()
{
    // The three sizes are set together, so a process that has ended falls back to the normal one.
    // While the player is just eating, they are 38, 41 and 38.
    PlayerData().SetHealthSize(_playerHealProcessModel->IsHasHeal() ? growingValueSize : valueSize);
    PlayerData().SetEatSize(_playerEatProcessModel->IsHasEat() ? growingValueSize : valueSize);
    PlayerData().SetWaterSize(_playerDrinkProcessModel->IsHasDrink() ? growingValueSize : valueSize);
}
} // namespace Game::Views
