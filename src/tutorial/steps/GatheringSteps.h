#pragma once

#include "tutorial/steps/SubSteps.h"
#include "world/markers/GuideToken.h"

namespace Game
{
class CellModel;
}
namespace Game::Models
{
class HotBarModel;
class InventoryModel;
class LearnInputViewModel;
class TutorialDarkScreenModel;
} // namespace Game::Models
namespace Game::Views
{
class ViewsSystem;
}

// The first steps: the controls, a pickaxe, stone and wood.
namespace Game::Tutorial
{
// Shows the pages about the controls, after the first dark screen.
class TutorialStep_LearnInput : public TutorialStepBase
{
public:
    using TutorialStepBase::TutorialStepBase;

protected:
    void OnStart() override;
    void OnEnd() override;

private:
    void ShowPages();
    void CheckConditions() { TutorialNextStep(); }

    Injected<Models::LearnInputViewModel> _learnInputViewModel;
    Injected<Models::TutorialDarkScreenModel> _tutorialDarkScreenModel;
    Injected<Views::ViewsSystem> _viewsSystem;
};

// The player has to smash a barrel and pick up the item that falls out.
class TutorialStep_GetPickaxe : public TutorialStepBase
{
public:
    TutorialStep_GetPickaxe(
        Ref<TutorialEvent> started, Ref<TutorialEvent> approchedBarrel, Ref<TutorialEvent> approachedPickaxe,
        Ref<TutorialEvent> tookPickaxe);

protected:
    void OnStart() override;
    void OnEnd() override;

private:
    static constexpr const char* pickaxeItemId = "tool_pickaxe_stone";
    static constexpr int tokenConfigId = 13;

    bool ShowTapCondition(GameObject& object);
    void CheckConditions();

    Ref<TutorialEvent> _approchedBarrel, _approachedPickaxe, _tookPickaxe;
    std::unique_ptr<TutorialStep_KeepTool> _stepKeepTool;
    std::unique_ptr<TutorialStep_TakeItem> _stepTakeItem;
    std::unique_ptr<TutorialStep_TapHint> _stepTapHint;
};

// The player has to gather a resource. A marker leads to the nearest one that isn't used up.
class TutorialStep_MineResource : public TutorialStepBase
{
public:
    struct Settings
    {
        const char* requiaredResource;
        int resourceCount;
        int tokenConfigId;
        const char* tockenID;
        float tokenHeight; // metres above the resource
        OutLineMinableObjectID outLineMinableObjectID;
        const char* tool;
    };
    TutorialStep_MineResource(
        Ref<TutorialEvent> started, const Settings& settings, LocalizationKeyID notificationMessage);

protected:
    void OnStart() override;
    void OnEnd() override;

private:
    int Count() const;
    void CheckConditions();
    void OnCellChanged(CellModel&) { CheckConditions(); }
    void UpdateToken();

    const Settings _settings;
    const LocalizationKeyID _notificationMessage;
    GuideToken _token;
    std::unique_ptr<TutorialStep_KeepTool> _stepKeepTool;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
    Injected<Models::InventoryModel> _inventoryModel;
    Injected<Models::HotBarModel> _hotBarModel;
    Injected<Models::MinebleElementsModel> _minebleElementsModel;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
};

class TutorialStep_MineStone : public TutorialStep_MineResource
{
public:
    TutorialStep_MineStone(Ref<TutorialEvent> started, LocalizationKeyID message);
};

class TutorialStep_MineWood : public TutorialStep_MineResource
{
public:
    TutorialStep_MineWood(Ref<TutorialEvent> started, LocalizationKeyID message);
};
} // namespace Game::Tutorial
