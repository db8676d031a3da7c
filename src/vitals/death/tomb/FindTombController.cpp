/*
 * Runs the first search for a tomb. The model keeps two flags and raises an event as each is set,
 * while the controller decides when that happens. A revival after the tutorial starts a short
 * wait, at whose end the event and its objective begin; the end of that objective closes the
 * event.
 */
#include "core/controllers/IController.h"
#include "core/ids/ObjectiveID.h"
#include "core/Order.h"
#include "core/update/CoroutineModel.h"
#include "engine/object/Injected.h"
#include "story/quests/PlayerEventObjectivesModel.h"
#include "story/tutorial/TutorialModel.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/death/tomb/FindTombModel.h"

namespace Game::Models
{
REGISTER_TYPE(FindTombModel, Order::Model)
REGISTER_TYPE_AS("FindTombModel.Data", FindTombModel::Data)

void FindTombModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("HasStarted", HasStarted);
    fields("HasEnded", HasEnded);
}

void FindTombModel::StartEvent()
{
    // The flag is written before the event is raised, so listeners already see the new state.
    _data->WriteData([this] { _data->HasStarted = true; });
    OnEventStarted();
}

void FindTombModel::EndEvent()
{
    _data->WriteData([this] { _data->HasEnded = true; });
    OnEventEnded();
}
} // namespace Game::Models

namespace Game::Controllers
{
using namespace Models;

// Starts the event at the first new life after the tutorial.
class FindTombController : public Core::Controllers::Controller
{
public:
    void Start() override
    {
        Listen(_playerDeathModel->OnRevival, &FindTombController::OnRevival);
        Listen(_playerEventObjectivesModel->OnEndObjective, &FindTombController::OnEndObjective);
    }
    // Clears the id while it stops the wait, so that a later revival can begin a new one.
    void Disable() override { _coroutineModel->BreakeCoroutine(std::exchange(_waiting, 0)); }

private:
    static constexpr ObjectiveID UsedObjectiveID = ObjectiveID::TombInteract;

    void OnRevival()
    {
        if (_tutorialModel->IsComplete() && !_findTombModel->HasStarted() && _waiting == 0)
            _waiting = _coroutineModel->InitCoroutine(StartEvent());
    }
    Routine StartEvent()
    {
        // Suspends for frame 0, 1 and 2, so the event starts three frames later and not inside the
        // OnRevival call.
        for (int frame = 0; frame < 3; ++frame)
            co_await NextFrame();
        // The event comes before its objective, so IsEventInProgress is already true if the
        // objective ends at once.
        _findTombModel->StartEvent();
        _playerEventObjectivesModel->StartObjective(UsedObjectiveID);
    }
    void OnEndObjective()
    {
        // OnEndObjective doesn't say which objective ended, so the current one is compared. This
        // needs the model to still name it at that moment.
        if (_findTombModel->IsEventInProgress() && _playerEventObjectivesModel->CurrentObjectiveID() == UsedObjectiveID)
            _findTombModel->EndEvent();
    }

    Injected<PlayerDeathModel> _playerDeathModel;
    Injected<PlayerEventObjectivesModel> _playerEventObjectivesModel;
    Injected<TutorialModel> _tutorialModel;
    Injected<FindTombModel> _findTombModel;
    Injected<CoroutineModel> _coroutineModel;
    int _waiting = 0;
};
REGISTER_TYPE(FindTombController)
} // namespace Game::Controllers
