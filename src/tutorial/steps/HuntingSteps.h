#pragma once

#include "items/windows/ContainerViewModels.h"
#include "tutorial/steps/StepTemplates.h"
#include "tutorial/steps/SubSteps.h"

namespace Game
{
class CampFireModel;
class CellModel;
class ItemsContainer;
} // namespace Game
namespace Game::Models
{
class ApplyItemModel;
class CampFiresModel;
class CampFireViewModel;
class CoinsModel;
class HotBarModel;
class InventoryModel;
class PurchasesModel;
class TutorialSimpleDarkViewModel;
} // namespace Game::Models

namespace Game::Tutorial
{
// The player has to kill a rabbit and take its meat.
class TutorialStep_HuntRabbit : public TutorialStep_SubStates_Teamplate
{
public:
    using TutorialStep_SubStates_Teamplate::TutorialStep_SubStates_Teamplate;

protected:
    void OnStart() override;

private:
    static constexpr const char* targetItemID = "food_meat_chicken_raw";
    static constexpr int tokenConfigID = 0;

    void StartTakeTask();
};

// The player has to cook and eat meat. The step explains the window of the fire one control at a time.
class TutorialStep_CookMeat : public TutorialStepBase
{
public:
    using TutorialStepBase::TutorialStepBase;

protected:
    void OnStart() override;
    void OnEnd() override;

private:
    static constexpr const char* k_coockedMeatName = "food_meat_chicken_coocked";
    static constexpr const char* k_rawMeatName = "food_meat_chicken_raw";
    static constexpr int k_requiaredRawMeatCount = 1;

    void CheckLater() { _isChanged = true; }
    void OnCook(const std::string& name, int) { _isChanged |= name == k_coockedMeatName; }
    void OnCellChanged(CellModel&) { CheckLater(); }
    void OnPreApplyItem(ItemsContainer&, CellModel& cell);
    void OnUpdate();
    struct Situation
    {
        LocalizationKeyID task{};
        bool isOpen = false;                  // the window of the fire is open
        std::optional<Models::CellInfo> cell; // the cell to use for the task
        bool operator==(const Situation&) const = default;
    };
    Situation Look() const;
    void CheckState();
    void ShowDrag();
    void EnsureFuel();
    void EnsureCoins();
    // Finds the first cell with this item: on the fire (if isOnFire), in the hot bar, or in the bag.
    std::optional<Models::CellInfo> Find(const char* itemName, bool isOnFire) const;
    void RemoveTutorialHilights();
    void Light(const Ref<GameObject>& button);
    void UndoModifications();

    Ref<GameObject> _firePlace;
    Ref<CampFireModel> _campFire;
    Ref<GameObject> _litButton;
    std::unique_ptr<TutorialStep_TapHint> _stepTapHint;
    bool _isChanged = false;
    std::optional<Situation> _situation; // the one that is shown
    Injected<Models::CampFiresModel> _campFiresModel;
    Injected<Models::CampFireViewModel> _campFireViewModel;
    Injected<Models::TutorialSimpleDarkViewModel> _tutorialSimpleDarkViewModel;
    Injected<Models::ApplyItemModel> _applyItemModel;
    Injected<Models::CoinsModel> _coinsModel;
    Injected<Models::PurchasesModel> _purchasesModel;
    Injected<Models::InventoryModel> _inventoryModel;
    Injected<Models::HotBarModel> _hotBarModel;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
};
} // namespace Game::Tutorial
