#pragma once

#include "core/controllers/IController.h"
#include "engine/object/Injected.h"
#include "story/objectives/ObjectivesModel.h"

namespace Game::Models
{
class GameUpdateModel;
class ObjectivesViewModel;
class ObjectivesWindowModel;
class PlayerObjectivesModel;
class RealTimeModel;
} // namespace Game::Models

namespace Game::Controllers
{
// Runs the clock of the daily tasks by the server's time, and keeps track of the objective in each slot. DailyTasks
// connects it.
class PlayerObjectivesController : public Core::Controllers::Controller
{
public:
    using Model = Models::ObjectivesModel::Model;

    // The clock. It stays at a full turn until the player has taken the tutorial's rewards, and while there are tasks
    // of the first tiers.
    void OnChangeHasTutorialHandler();
    void OnPickUpTutorialStep(int) { OnChangeHasTutorialHandler(); }
    void SetObjectivesNextTime();
    float TurnLength() const; // in seconds
    void OnRealtimeReady();
    void OnRealtimeError(const std::string& message);
    void UpdateTime();
    void OnEndTimeHandler() { SetObjectivesNextTime(); }

    // The slots.
    void FillSlots(); // with the saved objectives
    void OnAddToPool_TempHandler(std::uint8_t slot, Model model) { _pool[slot] = std::move(model); }
    void UpdatePoolHandler(); // call it when the ids of objectives have changed
    void OnRemoveObjective(Objectives::ObjectiveModel&) { UpdatePoolHandler(); }
    void OnEndTaskHandler(std::uint8_t slot);
    void OnRerollObjective(Model model, int slot);

private:
    bool UpdateRemaningTime() const;
    void SaveEnd();

    Injected<Models::PlayerObjectivesModel> _playerObjectivesModel;
    Injected<Models::ObjectivesViewModel> _objectivesViewModel;
    Injected<Models::ObjectivesModel> _objectivesModel;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
    Injected<Models::RealTimeModel> _realTimeModel;
    Injected<Models::ObjectivesWindowModel> _objectivesWindowModel;
    std::map<std::uint8_t, Model> _pool;
    bool _isClockRunning = false;
};
} // namespace Game::Controllers
