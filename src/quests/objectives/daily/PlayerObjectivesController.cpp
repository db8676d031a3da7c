/*
 * Keeps the time left in the current turn of daily tasks and the objective behind each slot. The
 * clock starts once no tutorial reward is waiting, takes the saved end from the server's time when
 * that is ready, and then counts down with the game's updates. The slots hold the objectives
 * themselves, and their ids are written to the player's pool again whenever those may have
 * changed.
 */
#include "quests/objectives/daily/PlayerObjectivesController.h"

#include "core/update/UpdateModels.h"
#include "engine/time/Time.h"
#include "services/online/RealTimeModel.h"
#include "story/objectives/ObjectivesViewModel.h"
#include "story/objectives/ObjectivesWindowModel.h"
#include "story/objectives/PlayerObjectivesModel.h"
#include "world/time/GameTimeModel.h"

namespace Game::Controllers
{
using Models::GameTimeModel;

REGISTER_TYPE(PlayerObjectivesController)

bool PlayerObjectivesController::UpdateRemaningTime() const
{
    // True while the clock may run: there are no tasks, or the required ones are complete.
    return _playerObjectivesModel->PoolIsEmpty() || _objectivesWindowModel->RequiredObjectivesCompleated();
}

void PlayerObjectivesController::OnChangeHasTutorialHandler()
{
    // While a reward is waiting, the flag stays unset, so the next pick-up can try again.
    if (_isClockRunning || _objectivesViewModel->IsHasAny())
        return;
    _isClockRunning = true;
    if (_playerObjectivesModel->NextTierTime() == 0) // else the saved time holds
        SetObjectivesNextTime();
    // Both handlers are connected before DropTime, so that they don't miss what follows from it.
    _realTimeModel->OnTimeReady.Add(this, &PlayerObjectivesController::OnRealtimeReady);
    _realTimeModel->OnTimeError.Add(this, &PlayerObjectivesController::OnRealtimeError);
    _realTimeModel->DropTime();
}

float PlayerObjectivesController::TurnLength() const
{
    return _playerObjectivesModel->IsFirst() ? _playerObjectivesModel->FirstTimeDelay()
                                             : _playerObjectivesModel->TimeReset();
}

void PlayerObjectivesController::SetObjectivesNextTime()
{
    // Comes first because SaveEnd works out the end from the remaining time.
    _playerObjectivesModel->SyncRemainingTime(TurnLength());
    _playerObjectivesModel->SetBonusTimeAvaliable(true);
    SaveEnd();
}

// The end can only be saved in the server's time, so it is unknown (0) without that.
void PlayerObjectivesController::SaveEnd()
{
    _playerObjectivesModel->SetNextTierTime(
        _realTimeModel->IsReady()
            ? _realTimeModel->Now().ticks + GameTimeModel::GetTicks(_playerObjectivesModel->ReminingTime())
            : 0);
}

void PlayerObjectivesController::OnRealtimeReady()
{
    if (UpdateRemaningTime())
    {
        // With a turn of 3600 seconds, an end 5000 seconds ahead gives 3600, one 1200 ahead gives
        // 1200, and one 100 seconds ago gives -100. If the end is 0, the remaining time stays as
        // it is and is saved as a new end below.
        if (const std::int64_t end = _playerObjectivesModel->NextTierTime(); end != 0)
        {
            // If the end is further ahead than a whole turn, the clock has been set back since.
            float seconds = std::min(GameTimeModel::GetSecondsTotal(end - _realTimeModel->Now().ticks), TurnLength());
            // The turn ran out while the clock was stopped. Unfinished business gets the bonus
            // time once; the flag returns with the next turn.
            if (seconds < 0 && _playerObjectivesModel->HasTasks() && _playerObjectivesModel->BonusTimeAvaliable())
            {
                seconds = _playerObjectivesModel->BonusTime();
                _playerObjectivesModel->SetBonusTimeAvaliable(false);
            }
            _playerObjectivesModel->SyncRemainingTime(seconds);
        }
        SaveEnd();
    }
    // Removed first so that it is connected only once, even if the time becomes ready repeatedly.
    // Twice would make the clock run at double speed.
    _gameUpdateModel->OnUpdate.Remove(this, &PlayerObjectivesController::UpdateTime);
    _gameUpdateModel->OnUpdate.Add(this, &PlayerObjectivesController::UpdateTime);
}

void PlayerObjectivesController::OnRealtimeError(const std::string&)
{
    _gameUpdateModel->OnUpdate.Remove(this, &PlayerObjectivesController::UpdateTime);
}

void PlayerObjectivesController::UpdateTime()
{
    // While required tasks are open, the turn starts anew at each update, which holds the clock at
    // its full length.
    if (UpdateRemaningTime())
        _playerObjectivesModel->ProcessingTime(Time::UnscaledDeltaTime());
    else
        SetObjectivesNextTime();
}

void PlayerObjectivesController::FillSlots()
{
    // The slot's number is its distance from the start of the pool, so the loop must use
    // references into the pool and not copies.
    for (const auto& slot : _playerObjectivesModel->Pool())
        if (const Model model = slot.IsHasValue ? _objectivesModel->TryGet(slot.Value) : nullptr)
            _pool[static_cast<std::uint8_t>(&slot - _playerObjectivesModel->Pool().data())] = model;
}

void PlayerObjectivesController::UpdatePoolHandler()
{
    for (const auto& [slot, model] : _pool)
        _playerObjectivesModel->SetToPool(slot, _objectivesModel->GetId(*model));
}

// Removes the objective from the slots first, because it has no id once it has left the list.
void PlayerObjectivesController::OnEndTaskHandler(std::uint8_t slot)
{
    // An empty slot yields nothing, and nothing is removed. RemoveObjective leads back to
    // UpdatePoolHandler, which asks for the id of everything in _pool.
    if (auto ended = _pool.extract(slot))
        _objectivesModel->RemoveObjective(ended.mapped());
}

// Recreates all tasks from the offer, both before and after this one is replaced there.
void PlayerObjectivesController::OnRerollObjective(Model model, int slot)
{
    // Read before the reset, while the slot number still fits the task.
    const bool isToBeShown = _objectivesViewModel->GetAnimationMustPlay(slot);
    _objectivesViewModel->BlockPlayAnimation = true;
    _playerObjectivesModel->ResetPlayerObjectives();
    UpdatePoolHandler();
    _objectivesViewModel->SetAnimationPlayed(slot); // the task may have moved to another slot
    // Compares the data, because the reset has made new task objects. If slots 0 to 2 are filled
    // and the task in slot 0 is done, rerolling slot 2 moves the mark to slot 1.
    for (const auto& [place, task] : _pool)
        if (isToBeShown && task->ObjectiveData() == model->ObjectiveData())
            _objectivesViewModel->SetAnimationMustPlay(place);
    _objectivesWindowModel->RerollObjectiveInWindow(*model);
    _objectivesViewModel->BlockPlayAnimation = false;
    _playerObjectivesModel->ResetPlayerObjectives();
}
} // namespace Game::Controllers
