/*
 * Runs the closing steps: a wolf to kill, a puzzle with a chest, and a message that passes by
 * itself. The puzzle step looks up its puzzle in a coroutine and then follows events. CheckState
 * puts tokens on the inactive triggers or, once the puzzle is activated, on the chest. The step
 * ends when the chest is removed or can't be found, or through the window handling inherited from
 * TutorialStep_Loot.
 */
#include "tutorial/steps/LastSteps.h"

#include "core/update/CoroutineModel.h"
#include "items/containers/ContainersModel.h"
#include "items/windows/ContainerViewModels.h"
#include "quests/puzzles/Mechanisms.h"
#include "story/quests/PuzzlesModel.h"
#include "tutorial/SimpleTutorialController.h"
#include "world/markers/TokensModel.h"
#include "world/objects/WorldObjectsModel.h"

namespace Game::Tutorial
{
TutorialStep_KillFirstEnemy::TutorialStep_KillFirstEnemy(Ref<TutorialEvent> started)
    : TutorialStep_Wrapper_Teamplate(
          [this]
          {
              // Looked up when the wrapper calls this function, not while the step is being
              // constructed.
              const auto places = SimpleTutorialController::Find();
              return Create<TutorialStep_KillEnemy>(
                  places ? places->Wolf() : nullptr, LocalizationKeyID::Tutorial_Kill_Wolf);
          },
          std::move(started))
{
}

void TutorialStep_Puzzle::OnStart()
{
    // Stops a Begin left from an earlier start, which would otherwise subscribe a second time.
    _coroutineModel->BreakeCoroutine(_coroutineId);
    _coroutineId = _coroutineModel->InitCoroutine(Begin());
}

Routine TutorialStep_Puzzle::Begin()
{
    using Self = TutorialStep_Puzzle;
    // Because of this wait, a missing puzzle ends the step from the coroutine and not from inside
    // OnStart.
    co_await NextFrame();
    const auto& puzzles = _puzzlesModel->ActivePuzzles();
    const auto found = std::ranges::find_if(
        puzzles, [](const auto& puzzle) { return puzzle && puzzle->PuzzleName() == tutorialPuzzleName; });
    if (found == puzzles.end())
    {
        TutorialNextStep();
        co_return;
    }
    _tutorialPuzzle = *found;
    Listen(_tutorialPuzzle->OnActivated, &Self::CheckState);
    for (const auto& setting : _tutorialPuzzle->TriggerSettings())
        Listen(setting.trigger->OnIsActiveChanged, &Self::CheckState);
    Listen(_worldObjectsModel->OnRemove, WorldObjectID::drop_container, &Self::OnRemove);
    FollowWindow();
    // The puzzle may have been solved before the step began, and then no event would announce it.
    CheckState();
}

void TutorialStep_Puzzle::OnEnd()
{
    _coroutineModel->BreakeCoroutine(std::exchange(_coroutineId, -1));
    // The puzzle is null if the step ends before Begin has found it. HideTokens needs its trigger
    // list, so the reference is cleared afterwards.
    if (_tutorialPuzzle)
        HideTokens();
    _tutorialPuzzle = nullptr;
    _chestWorldObjectModel = nullptr;
}

void TutorialStep_Puzzle::CheckState()
{
    if (!_tutorialPuzzle->Activated())
    {
        ShowTaskMessage(true, LocalizationKeyID::Tutorial_Secrets);
        return UpdateTriggerTokens();
    }
    FindChest();
    // Hides the chest's token along with those of the triggers, so it has to come before
    // ShowToken.
    HideTokens();
    // An activated puzzle without its chest counts as already looted.
    if (!_chestWorldObjectModel)
        return TutorialNextStep();
    ShowTaskMessage(true, LocalizationKeyID::Tutorial_Collect_Lootbox);
    _tokensModel->ShowToken(
        chestTokenName, tokenId, _chestWorldObjectModel->GetTransform().Position() + Vector3(0, 0.5f, 0));
}

void TutorialStep_Puzzle::FindChest()
{
    _chestWorldObjectModel = nullptr;
    const auto chests = _worldObjectsModel->SaveableObjectModels.find(WorldObjectID::drop_container);
    if (chests == _worldObjectsModel->SaveableObjectModels.end())
        return;
    for (const Ref<WorldObjectModel>& chest : chests->second)
        if (chest && chest->ID == _tutorialPuzzle->ChestWorldObjectId())
            _chestWorldObjectModel = chest;
}

// Doesn't search the list of world objects, because the object may or may not have been removed from it yet.
void TutorialStep_Puzzle::OnRemove(Ref<WorldObjectModel> object)
{
    if (object && _tutorialPuzzle->Activated() && object->ID == _tutorialPuzzle->ChestWorldObjectId())
        TutorialNextStep();
}

// Compares the world object above the active loot with the chest, so the window of another
// container doesn't count. Before FindChest has found the chest, the answer is false.
bool TutorialStep_Puzzle::IsTargetSelected() const
{
    const auto* const loot = dynamic_cast<const Component*>(_lootGroupModel->ActiveLoot.Get());
    return loot && _chestWorldObjectModel &&
           loot->GetGameObject().GetComponentInParent<WorldObjectModel>() == _chestWorldObjectModel;
}

void TutorialStep_Puzzle::UpdateTriggerTokens()
{
    int i = 0;
    for (const auto& setting : _tutorialPuzzle->TriggerSettings())
    {
        // The index counts the active triggers too, so each keeps its key and HideTokens can
        // rebuild them all. With the second of three hit, Trigger0 and Trigger2 are shown and
        // Trigger1 is hidden.
        const std::string key = triggerTokenName + std::to_string(i++);
        _tokensModel->HideToken(key);
        if (!setting.trigger->IsActive())
            _tokensModel->ShowToken(key, tokenId, setting.trigger->GetTransform().Position() + Vector3(0, 0.5f, 0));
    }
}

void TutorialStep_Puzzle::HideTokens()
{
    for (std::size_t i = 0; i < _tutorialPuzzle->TriggerSettings().size(); ++i)
        _tokensModel->HideToken(triggerTokenName + std::to_string(i));
    _tokensModel->HideToken(chestTokenName);
}

void TutorialStep_FinalMessage::OnStart()
{
    ShowTaskMessage(true, LocalizationKeyID::Tutorial_Final_Message);
    _coroutineIndex = _coroutineModel->InitCoroutine(EndLater());
}

Routine TutorialStep_FinalMessage::EndLater()
{
    co_await Seconds(messageDuration);
    TutorialNextStep();
}

void TutorialStep_FinalMessage::OnEnd()
{
    // If the step is left early, a wait still running would later call TutorialNextStep for a step
    // that is over.
    _coroutineModel->BreakeCoroutine(std::exchange(_coroutineIndex, -1));
    ShowTaskMessage(false);
}
} // namespace Game::Tutorial
