/*
 * Translates stage changes of the main quest and of side quests into named story events. On each
 * change it walks through the whole enum, asks the provider which quest and stage belong to each
 * event, and triggers those that match the current state. It doesn't remember what it has
 * announced, so entering a stage again triggers its events again.
 */
#include "core/controllers/IController.h"
#include "engine/log/Log.h"
#include "story/quests/events/QuestsLifecycleModel.h"
#include "story/quests/QuestsModel.h"
#include "story/quests/SideQuestsModel.h"

namespace Game::Controllers
{
using namespace Models;

// Announces each named event of the story when its stage is entered.
class QuestsLifecycleController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_questsModel->OnActivateStage, &QuestsLifecycleController::AnnounceMainEvents);
        Listen(_sideQuestsModel->OnStageChanged, &QuestsLifecycleController::AnnounceSideEvents);
    }

private:
    using QuestEvent = QuestsLifecycleModel::QuestEvent;
    using SideQuestEvent = QuestsLifecycleModel::SideQuestEvent;

    // Announces all events, even if one of them fails.
    template <class Event, class Action>
    static void ForEach(const char* what, Action&& announce)
    {
        // The try block is inside the loop, so an exception costs only one event: if the second of
        // five throws, the other three are still tried.
        for (const auto& [number, name] : NamesOf(Event()))
            try
            {
                announce(static_cast<Event>(number));
            }
            catch (const std::exception& error)
            {
                Log::Error(std::string("Cant handle ") + what + " event: " + error.what());
            }
    }

    void AnnounceMainEvents()
    {
        ForEach<QuestEvent>(
            "quest",
            [this](QuestEvent event)
            {
                const auto [questIndex, questStage] = (*_quetsEventDataProvider)[event];
                // The loop goes on after a match, so several events may share one stage. The
                // active quest is compared by index here, whereas side quests are compared by
                // their data.
                if (questIndex == _questsModel->GetActiveQuestIndex() && questStage == _questsModel->ActiveStage())
                    _questsLifecycleModel->TriggerQuestEvent(event);
            });
    }
    void AnnounceSideEvents(Ref<QuestSystem::Data::QuestData> quest)
    {
        // The callback may capture the quest by reference, because ForEach calls it before
        // returning and doesn't keep it.
        ForEach<SideQuestEvent>(
            "side quest",
            [&](SideQuestEvent event)
            {
                const auto [questData, questStage] = (*_sideQuetsEventDataProvider)[event];
                // The quest must be the one that has just changed; otherwise a step in one side
                // quest would announce again the event of another that is resting at its stage.
                if (questData == quest && questStage == _sideQuestsModel->GetQuestStage(quest))
                    _questsLifecycleModel->TriggerSideQuestEvent(event);
            });
    }

    Injected<QuestsLifecycleModel> _questsLifecycleModel;
    Injected<QuestsModel> _questsModel;
    Injected<SideQuestsModel> _sideQuestsModel;
    Injected<Providers::QuetsEventDataProvider> _quetsEventDataProvider;
    Injected<Providers::SideQuetsEventDataProvider> _sideQuetsEventDataProvider;
};
REGISTER_TYPE(QuestsLifecycleController)
} // namespace Game::Controllers
