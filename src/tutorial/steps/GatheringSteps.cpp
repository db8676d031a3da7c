/*
 * Runs the steps that teach the controls and then have the player fetch a pickaxe, stone and wood.
 * The steps set up their events, messages and sub-steps in OnStart, undo what they show in OnEnd,
 * and report success through TutorialNextStep. The pickaxe step leaves the work to sub-steps,
 * while the mining step counts the carried items itself after each container change. Its stone and
 * wood variants only supply settings.
 */
#include "tutorial/steps/GatheringSteps.h"

#include "control/input/LearnInput.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/UpdateModels.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/world/ItemPickup.h"
#include "story/tutorial/TutorialDarkScreenModels.h"
#include "ui/views/ViewsSystem.h"
#include "world/drops/DropsOnDeath.h"

namespace Game::Tutorial
{
void TutorialStep_LearnInput::OnStart()
{
    Listen(_learnInputViewModel->OnFinish, &TutorialStep_LearnInput::CheckConditions);
    // Once the dark screen has been shown, its OnEndHide may not come again, and waiting for it
    // would leave the player without pages.
    if (_tutorialDarkScreenModel->HasShown())
        ShowPages();
    else
        Listen(_viewsSystem->OnEndHide, ViewConfigID::TutorialDark, &TutorialStep_LearnInput::ShowPages);
}

void TutorialStep_LearnInput::ShowPages()
{
    _learnInputViewModel->SetStep(1); // the player may have started again
    _learnInputViewModel->SetShow(true);
}

void TutorialStep_LearnInput::OnEnd()
{
    _learnInputViewModel->SetShow(false);
}

TutorialStep_GetPickaxe::TutorialStep_GetPickaxe(
    Ref<TutorialEvent> started, Ref<TutorialEvent> approchedBarrel, Ref<TutorialEvent> approachedPickaxe,
    Ref<TutorialEvent> tookPickaxe)
    : TutorialStepBase(std::move(started)),
      _approchedBarrel(std::move(approchedBarrel)),
      _approachedPickaxe(std::move(approachedPickaxe)),
      _tookPickaxe(std::move(tookPickaxe))
{
}

void TutorialStep_GetPickaxe::OnStart()
{
    // Searches the current scene at each call, so the answer turns false once the barrel is gone.
    const auto isBarrelThere = []
    { return static_cast<bool>(SceneManager::Current().FindObjectOfType<Sundrift::DropItemTutorialHandler>()); };
    // This sub-step decides when the whole step ends, as its callback is CheckConditions. The
    // other two get an empty callback and only assist.
    _stepTakeItem =
        NewSubStep<TutorialStep_TakeItem>([this] { CheckConditions(); }, pickaxeItemId, tokenConfigId, isBarrelThere);
    _stepTapHint =
        NewSubStep<TutorialStep_TapHint>({}, [this](GameObject& object) { return ShowTapCondition(object); });
    _stepKeepTool = NewSubStep<TutorialStep_KeepTool>({}, "tool_hook"); // bare hands can't break the barrel
    _stepKeepTool->Enter();
    _stepTakeItem->Enter();
    _stepTapHint->Enter();
    ShowTaskMessage(
        true, LocalizationKeyID::Tutorial_Task01_Start, Models::ItemsDB::Instance().GetItem(pickaxeItemId).Icon);
}

void TutorialStep_GetPickaxe::OnEnd()
{
    Drop(_stepKeepTool);
    Drop(_stepTakeItem);
    Drop(_stepTapHint);
}

// Besides answering whether the hint fits the object, this fires the matching event, at each
// matching call and not just the first. A pickup counts only if it holds the pickaxe: an empty
// one, or one with wood, gives false and fires nothing.
bool TutorialStep_GetPickaxe::ShowTapCondition(GameObject& object)
{
    if (object.GetComponent<Sundrift::DropItemTutorialHandler>())
    {
        _approchedBarrel->Fire();
        return true;
    }
    const auto pickup = object.GetComponent<ItemPickup>();
    if (!pickup || !pickup->IsHasItem() || pickup->ItemToAdd()->Name() != pickaxeItemId)
        return false;
    _approachedPickaxe->Fire();
    return true;
}

void TutorialStep_GetPickaxe::CheckConditions()
{
    _inventoryOperationsModel->TryEquipItem(pickaxeItemId);
    _tookPickaxe->Fire();
    TutorialNextStep();
}

// The settings are copied, so a temporary will do, but the strings inside stay pointers and must
// outlive the step, as the literals used below do.
TutorialStep_MineResource::TutorialStep_MineResource(
    Ref<TutorialEvent> started, const Settings& settings, LocalizationKeyID notificationMessage)
    : TutorialStepBase(std::move(started)),
      _settings(settings),
      _notificationMessage(notificationMessage),
      _token(settings.tockenID, settings.tokenConfigId, settings.tokenHeight)
{
}

void TutorialStep_MineResource::OnStart()
{
    // A player who already carries 7 of 5 stones skips the step before anything is shown or
    // listened to.
    if (Count() >= _settings.resourceCount)
        return TutorialNextStep();
    Listen(_gameUpdateModel->OnUpdate, &TutorialStep_MineResource::UpdateToken);
    Listen(_inventoryModel->ItemsContainer().OnChangeCell, &TutorialStep_MineResource::OnCellChanged);
    Listen(_hotBarModel->ItemsContainer().OnChangeCell, &TutorialStep_MineResource::OnCellChanged);
    ShowTaskMessage(true, _notificationMessage);
    ShowTaskFill(true);
    _stepKeepTool = NewSubStep<TutorialStep_KeepTool>({}, _settings.tool);
    _stepKeepTool->Enter();
    _inventoryOperationsModel->TryEquipItem(_settings.tool);
    // Fills the bar with what is already carried: 2 stones of 5 show as 2 from the start.
    CheckConditions();
}

void TutorialStep_MineResource::OnEnd()
{
    Drop(_stepKeepTool);
    _token.Show(nullptr);
    ShowTaskFill(false);
}

int TutorialStep_MineResource::Count() const
{
    return _inventoryOperationsModel->GetItemCount(_settings.requiaredResource);
}

void TutorialStep_MineResource::CheckConditions()
{
    SetTaskFillValue(Count(), _settings.resourceCount);
    // A pickup can overshoot the goal, say from 4 to 7 of 5, so this can't test for equality.
    if (Count() >= _settings.resourceCount)
        TutorialNextStep();
}

// Searches anew at each update, so the marker changes its target as the player walks or a resource
// is used up.
void TutorialStep_MineResource::UpdateToken()
{
    _token.Show(FindNearest(
        *_minebleElementsModel, _settings.outLineMinableObjectID, _playerEventHandler->GetTransform().Position(),
        true));
}

// The settings are positional, and the count (5) and the token config (12) are both ints: swapping
// them would still compile.
TutorialStep_MineStone::TutorialStep_MineStone(Ref<TutorialEvent> started, LocalizationKeyID message)
    : TutorialStep_MineResource(
          std::move(started), {"Stone", 5, 12, "toeken_stone", 1, OutLineMinableObjectID::Stone, "tool_pickaxe_stone"},
          message)
{
}

TutorialStep_MineWood::TutorialStep_MineWood(Ref<TutorialEvent> started, LocalizationKeyID message)
    : TutorialStep_MineResource(
          std::move(started), {"Wood", 5, 11, "toeken_tree", 2, OutLineMinableObjectID::Tree, "tool_hook"}, message)
{
}
} // namespace Game::Tutorial
