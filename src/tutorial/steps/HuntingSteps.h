#pragma once

#include "items/windows/ContainerViewModels.h"
#include "tutorial/steps/StepTemplates.h"
#include "tutorial/steps/SubSteps.h"

namespace Game
{
class CampFireModel;
class CellModel;
class ItemData;
class ItemsContainer;
class Target;
} // namespace Game
namespace Game::AI::Arborix
{
class EnemyDamageReciver;
}
namespace Game::Models
{
class ApplyItemModel;
class CampFiresModel;
class CampFireViewModel;
class EnemiesModel;
class HotBarModel;
class InventoryModel;
class PlayerFoodModel;
class PurchasesModel;
class TutorialSimpleDarkViewModel;
} // namespace Game::Models

namespace Game::Tutorial
{
// The player has to kill a rabbit and take its meat. Any rabbit counts and tires soon; the nearest one is marked.
class TutorialStep_HuntRabbit : public TutorialStep_SubStates_Teamplate
{
public:
    using TutorialStep_SubStates_Teamplate::TutorialStep_SubStates_Teamplate;

protected:
    void OnStart() override;
    void OnEnd() override;

private:
    static constexpr const char* targetItemID = "food_meat_chicken_raw";
    static constexpr int tokenConfigID = 0;

    void OnKill(Ref<Target>, EnemyID enemy);
    void StartTakeTask();
    void MarkNearest();
    void StopMarking();
    void Mark(const Ref<AI::Arborix::EnemyDamageReciver>& rabbit); // none leaves the mark to the lesson's own

    Ref<AI::Arborix::EnemyDamageReciver> _marked; // a rabbit that isn't the lesson's
    Ref<TokenTarget> _ownMark;
    double _nextLook = 0;
    Injected<Models::EnemiesModel> _enemiesModel;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
};

// The player has to cook meat, and to eat it, or, as long as he isn't hungry, to take it with him. The step explains
// the window of the fire one control at a time.
class TutorialStep_CookMeat : public TutorialStepBase
{
public:
    using TutorialStepBase::TutorialStepBase;

    // The rabbit's, which whoever has no meat gets.
    static constexpr const char* k_coockedMeatName = "food_meat_chicken_coocked";
    static constexpr const char* k_rawMeatName = "food_meat_chicken_raw";

protected:
    void OnStart() override;
    void OnEnd() override;

private:
    using Names = std::span<const char* const>;
    static constexpr int k_requiaredRawMeatCount = 1;

    void CheckLater() { _isChanged = true; }
    void OnCook(const std::string&, int) { CheckLater(); }
    void OnCellChanged(CellModel&) { CheckLater(); }
    void OnPreApplyItem(ItemsContainer&, CellModel& cell);
    void OnUpdate();
    struct Situation
    {
        LocalizationKeyID task{};
        bool isOpen = false;                  // the window of the fire is open
        std::optional<Models::CellInfo> cell; // the cell to use for the task
        Models::CellInfo room{};              // where to put what is in it
        bool operator==(const Situation&) const = default;
    };
    Situation Look() const;
    const ItemData& Meal() const; // that is done, or else the rabbit's
    bool HasToEat() const;
    void CheckState();
    void BringMeat();
    void ShowDrag(Models::CellInfo from, Models::CellInfo to);
    void EnsureFuel();
    int PriceOfBoost() const;
    std::optional<Models::CellInfo> FindOnFire(Names items) const;
    std::optional<Models::CellInfo> FindAtPlayer(Names items) const;
    Models::CellInfo FindRoom() const;
    void RemoveTutorialHilights();
    void Light(const Ref<GameObject>& button);
    void UndoModifications();

    Ref<GameObject> _firePlace;
    Ref<CampFireModel> _campFire;
    Ref<GameObject> _litButton;
    std::unique_ptr<TutorialStep_TapHint> _stepTapHint;
    bool _isChanged = false;
    bool _hasCooked = false;             // meat on this fire has been done
    std::optional<Situation> _situation; // the one that is shown
    Injected<Models::CampFiresModel> _campFiresModel;
    Injected<Models::CampFireViewModel> _campFireViewModel;
    Injected<Models::TutorialSimpleDarkViewModel> _tutorialSimpleDarkViewModel;
    Injected<Models::ApplyItemModel> _applyItemModel;
    Injected<Models::PurchasesModel> _purchasesModel;
    Injected<Models::InventoryModel> _inventoryModel;
    Injected<Models::HotBarModel> _hotBarModel;
    Injected<Models::PlayerFoodModel> _playerFoodModel;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
};
} // namespace Game::Tutorial
