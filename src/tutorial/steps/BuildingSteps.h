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
// A house of the village is to be built. The player gets what it costs, and the coins to skip the wait once.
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
    bool IsWorkToDo() const; // by the lit button
    void CheckConditions();
    void Update();
    void OnBuilt(Ref<HouseBuilding>) { Update(); }
    void OnUpgradeClicked();
    void EnsureMaterials();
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
    Ref<HouseBuilding> FindHouse() const override; // there are several
};

// The player is only to open the town hall's window. No list has this step.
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
