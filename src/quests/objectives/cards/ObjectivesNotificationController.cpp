/*
 * Connects the tasks in the player's slots with the model that decides when a card is due.
 * Progress of a registered task goes to ObjectivesNotificationModel, whose OnShow comes back here
 * and puts a card into the notification container. When the card closes, it calls Hide, which
 * allows the next card for that task. Because the model knows tasks by id, everything is
 * registered anew when the ids change.
 */
#include "core/controllers/IController.h"
#include "core/ids/ViewConfigID.h"
#include "engine/object/Injected.h"
#include "quests/objectives/cards/ObjectiveCard.h"
#include "quests/objectives/cards/ObjectivesNotificationModel.h"
#include "story/objectives/ObjectivesModel.h"
#include "story/objectives/PlayerObjectivesModel.h"
#include "ui/messages/NotificationContainerViewModel.h"

namespace Game::Views
{
using namespace Models;

// Shows a task for some seconds.
class NotificationObjectiveViewController : public ObjectiveCardController
{
protected:
    void Show() override
    {
        ObjectiveCardController::Show();
        // The base class has already started the completion routine for a complete objective.
        // EndAfter would cancel it and close the card without the completed text.
        if (!Objective().IsComplete())
            EndAfter(3);
    }
    // Clears the mark that a card is showing; without this the task would never get another card.
    void OnEnd() override { _objectivesNotificationModel->Hide(_objectivesModel->GetId(Objective())); }

private:
    Injected<ObjectivesNotificationModel> _objectivesNotificationModel;
    Injected<ObjectivesModel> _objectivesModel;
};
REGISTER_TYPE(NotificationObjectiveViewController)
} // namespace Game::Views

namespace Game::Controllers
{
using namespace Models;
using Objectives::ObjectiveModel;

// Follows the tasks in the player's slots, and shows cards for them when ObjectivesNotificationModel asks for it.
class ObjectivesNotificationController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_objectivesNotificationModel->OnShow, &Self::OnShow);
        Listen(_objectivesModel->OnRemoveObjective, &Self::OnRemoveObjective);
    }
    void Start() override
    {
        // Takes in the slots that are already filled, for which OnCreate isn't awaited; later ones
        // arrive through the event.
        RegisterAll();
        Listen(_playerObjectivesModel->OnCreate, &Self::Register);
        Listen(_playerObjectivesModel->OnPreEndTask, &Self::OnPreEndTask);
    }
    void Disable() override { UnregisterAll(); }

private:
    using Self = ObjectivesNotificationController;

    // Starts following the task in a slot. An empty slot, or an id without an objective, is passed
    // over.
    void Register(std::uint8_t slot)
    {
        const auto& info = _playerObjectivesModel->Pool().at(slot);
        const auto objective = info.IsHasValue ? _objectivesModel->TryGet(info.Value) : nullptr;
        if (!objective)
            return;
        // The slot may still hold an earlier objective, whose handlers must go before its entry is
        // overwritten.
        Unregister(slot);
        _objectives[slot] = objective;
        objective->OnProgress.Add(this, &Self::OnProgress);
        // Completion is reported as progress too. If progress 1 was already reported, the second
        // report goes from 1 to 1, crosses no threshold and shows nothing.
        objective->OnComplete.Add(this, &Self::OnProgress);
        _objectivesNotificationModel->Create(info.Value);
    }
    // Returns whether the slot was being followed, so calling it twice does no harm.
    bool Unregister(std::uint8_t slot)
    {
        // Taking the entry out of the map keeps the objective at hand for the two removals below.
        const auto known = _objectives.extract(slot);
        if (!known)
            return false;
        known.mapped()->OnProgress.Remove(this, &Self::OnProgress);
        known.mapped()->OnComplete.Remove(this, &Self::OnProgress);
        return true;
    }
    void RegisterAll()
    {
        for (std::size_t slot = 0; slot < _playerObjectivesModel->Pool().size(); ++slot)
            Register(static_cast<std::uint8_t>(slot));
    }
    void UnregisterAll()
    {
        // Unregister erases the entry, which would invalidate the iterator of an ordinary loop, so
        // this takes the first one until none is left.
        while (!_objectives.empty())
            Unregister(_objectives.begin()->first);
    }

    void OnPreEndTask(std::uint8_t slot)
    {
        // The id is read from the pool while the slot still holds the ending task.
        if (Unregister(slot))
            _objectivesNotificationModel->Close(_playerObjectivesModel->Pool().at(slot).Value);
    }
    void OnProgress(ObjectiveModel& objective)
    {
        // The id is looked up at each report rather than remembered, because it can change when
        // another objective is removed.
        _objectivesNotificationModel->ChangeProgress(_objectivesModel->GetId(objective), objective.Progress());
    }
    void OnShow(std::uint16_t id)
    {
        _notificationContainerViewModel->Show(
            PriorityID::TierObjectives, ViewConfigID::NotificationObjectiveView,
            Share<Views::NotificationObjectiveViewControllerData>(_objectivesModel->Get(id)));
    }
    // Removing an objective changes the ids of others.
    void OnRemoveObjective(ObjectiveModel& removed)
    {
        // Compares addresses, not ids, as ids may no longer match. If the removed objective is
        // still followed in a slot, nothing is rebuilt.
        if (std::ranges::any_of(_objectives, [&](const auto& known) { return known.second.get() == &removed; }))
            return;
        // The order matters: handlers are removed first, then the entries under old ids are
        // dropped, the pool gets its new ids, and only then are the slots registered again.
        // Clearing also forgets the last progress, so tasks count from 0 again.
        UnregisterAll();
        _objectivesNotificationModel->ClearDatas();
        _playerObjectivesModel->UpdatePool();
        RegisterAll();
    }

    Injected<NotificationContainerViewModel> _notificationContainerViewModel;
    Injected<PlayerObjectivesModel> _playerObjectivesModel;
    Injected<ObjectivesModel> _objectivesModel;
    Injected<ObjectivesNotificationModel> _objectivesNotificationModel;
    std::map<std::uint8_t, ObjectivesModel::Model> _objectives; // by slot
};
REGISTER_TYPE(ObjectivesNotificationController)
} // namespace Game::Controllers
