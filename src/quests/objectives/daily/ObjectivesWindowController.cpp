/*
 * Turns the offer into the player's tasks and replaces them when a turn ends or a reset is asked
 * for. At the end of a turn a new offer is generated and its tasks start afresh. A reset keeps the
 * offer: it notes the progress, ends the old tasks and builds them again with that progress.
 */
#include "quests/objectives/daily/ObjectivesWindowController.h"

#include "core/update/CoroutineModel.h"
#include "story/objectives/FixOldObjectivesModel.h"
#include "story/objectives/ObjectivesModel.h"
#include "story/objectives/ObjectivesProgressModel.h"
#include "story/objectives/ObjectivesWindowModel.h"
#include "story/objectives/PlayerObjectivesModel.h"

namespace Game::Controllers
{
REGISTER_TYPE(ObjectivesWindowController)

// Must not recreate the objectives: they are already packed for saving, and would get other ids than the saved ones.
void ObjectivesWindowController::OnPreSaveChangedHandler()
{
    _objectivesProgressModel->SaveObjectives();
}

// Gives the rewards of completed tasks that the player hasn't taken, before the tasks are removed.
void ObjectivesWindowController::OnPreEndTimeHandler()
{
    // Empty slots, and slots whose id no longer leads to an objective, are skipped.
    for (const auto& slot : _playerObjectivesModel->Pool())
        if (const auto task = slot.IsHasValue ? _objectivesModel->TryGet(slot.Value) : nullptr;
            task && task->IsComplete())
        {
            task->Reward();
            _objectivesWindowModel->Complete(*task);
        }
    _objectivesWindowModel->UpdateConditions();
}

void ObjectivesWindowController::OnEndTimeHandler()
{
    // The offer must be new before Rebuild reads it. No progress is passed on, so nothing carries
    // over.
    _objectivesWindowModel->GenerateNewObjectives();
    Rebuild(false, {});
}

void ObjectivesWindowController::OnResetPlayerObjectivesOnStartHandler()
{
    // Taken before the window is reset. The lambda holds its own list, because this function has
    // returned by the time it runs.
    const auto progress = GetTempObjectivesData();
    _objectivesProgressModel->SetObjectivewsWindow();
    _coroutineModel->DoActionAfterFrame([this, progress] { ResetPlayerObjectives(progress); });
}

std::vector<ObjectivesWindowController::TempData> ObjectivesWindowController::GetTempObjectivesData() const
{
    std::vector<TempData> progress;
    for (const auto& objective : _objectivesModel->ObjectiveModels())
        if (std::ranges::count(_fixOldObjectivesModel->OjbectivesToIgnoreResetObjectives, objective->ObjectiveID()) ==
            0)
            progress.push_back({objective->ObjectiveID(), objective->Conditions()});
    return progress;
}

void ObjectivesWindowController::ResetPlayerObjectives(const std::vector<TempData>& progress)
{
    // The slots must be cleared first, because Rebuild fills them again from 0.
    _playerObjectivesModel->EndAll();
    Rebuild(true, progress);
}

void ObjectivesWindowController::Rebuild(bool exludeCompleatedObjectives, const std::vector<TempData>& progress)
{
    std::uint8_t slot = 0;
    for (const auto& entry : _objectivesWindowModel->SelectedObjectivesData())
    {
        // A skipped entry leaves no gap: if the first of three is done, the second goes to slot 0
        // and the third to slot 1.
        if (exludeCompleatedObjectives && entry->Done())
            continue;
        const auto model = _objectivesModel->GetObjective(_objectivesWindowModel->GetObjectiveID(entry->Objective()));
        const auto known = std::ranges::find(progress, model->ObjectiveID(), &TempData::ObjectiveID);
        // Comes before AddObjective, because the listeners of OnAddObjective register the
        // conditions as they find them and pass over complete ones.
        if (known != progress.end())
            model->ResetConditions(known->Conditions);
        _objectivesModel->AddObjective(model);
        _playerObjectivesModel->AddToPool_Temp(slot, model);
        // The objective must be in the list by now, since it has no id outside it.
        _playerObjectivesModel->Create(slot, _objectivesModel->GetId(*model));
        ++slot;
    }
}
} // namespace Game::Controllers
