#pragma once

#include "tutorial/steps/SubSteps.h"

enum class HouseBuildingType : int;

namespace Game
{
class HouseBuilding;
}
namespace Game::Models
{
class CoinsModel;
class HouseBuildingViewModel;
class PlayerHealthModel;
class PurchasesModel;
class TutorialSimpleDarkViewModel;
class VillageBuildingModel;
} // namespace Game::Models
namespace Game::Views
{
class ViewsSystem;
}

namespace Game::Tutorial
{
// The player has to build a house in the village. They get the materials, and coins to skip the waiting time once.
class TutorialStep_Building : public TutorialStepBase
{
public:
    TutorialStep_Building(Ref<TutorialEvent> started, HouseBuildingType type, LocalizationKeyID message)
        : TutorialStepBase(std::move(started)),
          _type(type),
          _message(message)
    {
    }
    HouseBuildingType GetHouseType() const { return _type; }

protected:
    void OnStart() override;
    void OnEnd() override;
    virtual Ref<HouseBuilding> FindHouse() const;

private:
    bool TargetBuildingIsSelected() const;
    bool ShowTapCondition(const GameObject& object) const;
    bool IsWorkToDo() const; // whether the player has to press the highlighted button
    void CheckConditions();
    void Update();
    void OnBuilt(Ref<HouseBuilding>) { Update(); }
    void OnUpgradeClicked();
    void UpdateHilight(bool isForced);

    const HouseBuildingType _type;
    const LocalizationKeyID _message;
    Ref<HouseBuilding> _houseBuilding;
    bool _hasGivenCoins = false;
    std::unique_ptr<TutorialStep_TapHint> _stepTapHint;
    Injected<Models::HouseBuildingViewModel> _houseBuildingViewModel;
    Injected<Models::TutorialSimpleDarkViewModel> _tutorialSimpleDarkViewModel;
    Injected<Models::CoinsModel> _coinsModel;
    Injected<Models::PlayerHealthModel> _playerHealthModel;
    Injected<Models::PurchasesModel> _purchasesModel;
    Injected<Models::VillageBuildingModel> _villageBuildingModel;
    Injected<Views::ViewsSystem> _viewsSystem;
};

class TutorialStep_BuildTownhall : public TutorialStep_Building
{
public:
    explicit TutorialStep_BuildTownhall(Ref<TutorialEvent> started);
};

class TutorialStep_BuildTools : public TutorialStep_Building
{
public:
    explicit TutorialStep_BuildTools(Ref<TutorialEvent> started);

private:
    Ref<HouseBuilding> FindHouse() const override; // there are several such houses
};

// The player only has to open the town hall's window. The tutorial doesn't use this step.
class TutorialStep_InteractWithTownhall : public TutorialStepBase
{
protected:
    void OnStart() override;
    void OnEnd() override;

private:
    void CheckConditions() { TutorialNextStep(); }

    Ref<HouseBuilding> _townhall;
    Injected<Views::ViewsSystem> _viewsSystem;
};
} // namespace Game::Tutorial
