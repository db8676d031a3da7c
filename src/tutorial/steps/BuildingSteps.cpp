/*
 * Runs the tutorial steps in which the player builds a house or opens the town hall's window. A
 * building step finds its house, allows and marks it, hands out materials and then listens to the
 * house and its window. Those events lead to Update, which refreshes the highlighted button and
 * moves the tutorial on once the house is above level 0. The derived steps choose the type, the
 * message and, for the tools, a particular house. What OnStart sets up for the house, OnEnd takes
 * back.
 */
#include "tutorial/steps/BuildingSteps.h"

#include "base/village/HouseBuilding.h"
#include "base/village/HouseBuildingViewModel.h"
#include "base/village/VillageBuildingModel.h"
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ModelsSystem.h"
#include "items/service/Currencies.h"
#include "items/service/InventoryOperationsModel.h"
#include "services/purchases/PurchasesModel.h"
#include "story/quests/notifications/QuestNotificationsModel.h"
#include "story/tutorial/TutorialSimpleDarkViewModel.h"
#include "tutorial/Marking.h"
#include "tutorial/SimpleTutorialController.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"

namespace Game::Tutorial
{
namespace
{
constexpr int tokenConfigId = 1; // a house
}

void TutorialStep_Building::OnStart()
{
    using Self = TutorialStep_Building;
    _houseBuilding = FindHouse();
    // A missing or already built house must not hold up the tutorial.
    if (!_houseBuilding || _houseBuilding->Level() > 0)
        return TutorialNextStep();
    // Each start of the step allows the gift of coins once more.
    _hasGivenCoins = false;
    _villageBuildingModel->BuildingsAvailableInTutorial.insert(_type);
    GiveMarker(_houseBuilding->GetGameObject(), tokenConfigId);
    Listen(_houseBuilding->OnCompleteBuildingProcess, &Self::OnBuilt);
    Listen(_houseBuildingViewModel->OnShowChanged, &Self::Update);
    Listen(_houseBuildingViewModel->OnTargetChanged, &Self::Update);
    Listen(_houseBuildingViewModel->OnUpgradeClicked, &Self::OnUpgradeClicked);
    Listen(_viewsSystem->OnEndShow, ViewConfigID::HouseBuildingConfig, &Self::Update);
    Listen(_viewsSystem->OnEndHide, ViewConfigID::HouseBuildingConfig, &Self::Update);

    const auto& info = _villageBuildingModel->GetHouseBuildingInfo(_type);
    ShowTaskMessage(true, _message, info ? info->icon : "");
    _stepTapHint =
        NewSubStep<TutorialStep_TapHint>({}, [this](GameObject& object) { return ShowTapCondition(object); });
    _stepTapHint->Enter();
    if (const auto* const next = _villageBuildingModel->GetLevelInfo(_type, 1);
        next && !_houseBuilding->IsBuildingProcess())
        for (const auto& [name, amount] : next->requiredItems)
            EnsureEnoughItem(name, amount);
    // Comes last, since it may use _stepTapHint or move on to the next step.
    Update();
}

void TutorialStep_Building::OnEnd()
{
    _villageBuildingModel->BuildingsAvailableInTutorial.erase(_type);
    if (_houseBuilding)
        RemoveMarker(_houseBuilding->GetGameObject());
    // Forced, so that the highlight and the darkening go whatever the window shows. This path
    // returns before it touches _stepTapHint.
    UpdateHilight(true);
    Drop(_stepTapHint);
}

Ref<HouseBuilding> TutorialStep_Building::FindHouse() const
{
    return _villageBuildingModel->GetHouseBuildingByType(_type);
}

bool TutorialStep_Building::TargetBuildingIsSelected() const
{
    // Without the first test, a missing house would equal an empty target and count as selected.
    return _houseBuilding && _houseBuildingViewModel->Target() == _houseBuilding;
}

bool TutorialStep_Building::ShowTapCondition(const GameObject& object) const
{
    const auto house = object.GetComponentInParent<HouseBuilding>();
    return house && house == _houseBuilding;
}

bool TutorialStep_Building::IsWorkToDo() const
{
    // Needs a house. UpdateHilight asks only after TargetBuildingIsSelected has made sure of one.
    return _houseBuilding->IsBuildingProcess() || _villageBuildingModel->CanUpgradeBuilding(_houseBuilding);
}

void TutorialStep_Building::CheckConditions()
{
    if (!_houseBuilding || _houseBuilding->Level() > 0)
        TutorialNextStep();
}

void TutorialStep_Building::Update()
{
    // The highlight goes first, because CheckConditions may end the step, and OnEnd drops the
    // _stepTapHint that UpdateHilight uses.
    UpdateHilight(false);
    CheckConditions();
}

void TutorialStep_Building::UpdateHilight(bool isForced)
{
    // Clears the previous button, as the one to press changes from build to skip once the work
    // begins.
    _houseBuildingViewModel->RemoveAllHilight();
    // The window is still shown for a moment after the player dies.
    const bool isShown = !isForced && !_playerHealthModel->IsDead() && TargetBuildingIsSelected() &&
                         _viewsSystem->IsShow(ViewConfigID::HouseBuildingConfig) && IsWorkToDo();
    _tutorialSimpleDarkViewModel->FadeTo(isShown);
    if (!isShown)
        return;
    if (_houseBuilding->IsBuildingProcess())
        _houseBuildingViewModel->SetSkipButtonHilight(true);
    else
        _houseBuildingViewModel->SetBuildButtonHilight(true);
    // The player has found the house, so the hint to tap it can go. Only OnStart enters it.
    _stepTapHint->Exit();
}

void TutorialStep_Building::OnUpgradeClicked()
{
    // The selection is tested first, so a click for another building doesn't use up the gift.
    if (TargetBuildingIsSelected() && !std::exchange(_hasGivenCoins, true))
        if (const auto price =
                _purchasesModel->GetInfo<Purchases::IPurchaseCoinInfo>(PurchaseID::SkipBuildingProcessGold))
            if (const int missing = price->CoinCost() - _coinsModel->Coins(); missing > 0)
                _coinsModel->Adjust(missing);
    Update();
}

TutorialStep_BuildTownhall::TutorialStep_BuildTownhall(Ref<TutorialEvent> started)
    : TutorialStep_Building(std::move(started), HouseBuildingType::TownHall, LocalizationKeyID::Tutorial_Build_Townhall)
{
}

TutorialStep_BuildTools::TutorialStep_BuildTools(Ref<TutorialEvent> started)
    : TutorialStep_Building(std::move(started), HouseBuildingType::Tools, LocalizationKeyID::Tutorial_Build_Tools)
{
}

Ref<HouseBuilding> TutorialStep_BuildTools::FindHouse() const
{
    const auto places = SimpleTutorialController::Find();
    // Prefers the house named by the scene's tutorial controller and falls back to the search by
    // type.
    return places && places->Tools() ? places->Tools() : TutorialStep_Building::FindHouse();
}

void TutorialStep_InteractWithTownhall::OnStart()
{
    const auto places = SimpleTutorialController::Find();
    if (!places)
        return TutorialNextStep();
    _townhall = places->Townhall();
    Core::Model<Models::QuestNotificationsModel>()->Show("Builid Towhall", places->TownhallIcon());
    GiveMarker(_townhall->GetGameObject(), tokenConfigId);
    // The opening of this window ends the step, whichever building it shows, as CheckConditions
    // tests nothing here.
    Listen(
        _viewsSystem->OnBeginShow, ViewConfigID::HouseBuildingConfig,
        &TutorialStep_InteractWithTownhall::CheckConditions);
}

void TutorialStep_InteractWithTownhall::OnEnd()
{
    // Still empty if OnStart found no controller and moved on at once.
    if (_townhall)
        RemoveMarker(_townhall->GetGameObject());
}
} // namespace Game::Tutorial
