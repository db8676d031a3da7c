/*
 * Clears two pools of objectives and resets a has-objective mark, as soon as the tutorial is
 * complete. Enable starts the work, either directly or through the tutorial's completion event,
 * and Fix does it. A flag in FixOldObjectivesModel, handled by the storage, keeps later calls from
 * clearing anything again.
 */
#include "core/controllers/IController.h"
#include "engine/object/Injected.h"
#include "persistence/StorageModel.h"
#include "story/objectives/FixOldObjectivesModel.h"
#include "story/objectives/ObjectivesModel.h"
#include "story/objectives/PlayerObjectivesModel.h"
#include "story/quests/PlayerEventObjectivesModel.h"
#include "story/tutorial/TutorialModel.h"

namespace Game::Controllers
{
// Removes the objectives that date from before the end of the tutorial, once.
class FixOldObjectivesController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        // Must come before the calls below, because Fix decides by the flag in this data.
        _storageModel->TryProcessing(_fixOldObjectivesModel->_Data());
        Listen(_tutorialModel->OnComplete, &FixOldObjectivesController::Fix);
        // Covers a tutorial that was completed earlier, for which the event can't be relied on.
        if (_tutorialModel->IsComplete())
            Fix();
    }

private:
    void Fix()
    {
        if (_fixOldObjectivesModel->FixUsed())
            return;
        _playerObjectivesModel->ClearPool();
        // Takes the last objective until none is left, so the loop ends only if RemoveObjective
        // shrinks this list.
        while (!_objectivesModel->ObjectiveModels().empty())
            _objectivesModel->RemoveObjective(_objectivesModel->ObjectiveModels().back());
        _playerEventObjectivesModel->ResetHasObjective();
        // Set last, so the flag stands only after the clearing steps above have run.
        _fixOldObjectivesModel->SetFixUsed(true);
    }

    Injected<Models::ObjectivesModel> _objectivesModel;
    Injected<Core::Storage::StorageModel> _storageModel;
    Injected<Models::FixOldObjectivesModel> _fixOldObjectivesModel;
    Injected<Models::TutorialModel> _tutorialModel;
    Injected<Models::PlayerObjectivesModel> _playerObjectivesModel;
    Injected<Models::PlayerEventObjectivesModel> _playerEventObjectivesModel;
};
REGISTER_TYPE(FixOldObjectivesController)
} // namespace Game::Controllers
