#include "core/ModelsSystem.h"
#include "engine/log/Log.h"
#include "quests/map/Quest.h"
#include "quests/triggers/QuestTrigger.h"
#include "story/quests/QuestsModel.h"
#include "story/quests/SideQuestsModel.h"

namespace Game::QuestSystem::Map::Controllers
{
using Data::QuestData;
using Models::QuestsModel;
using Models::SideQuestsModel;
using Triggers::QuestTrigger;

// Moves a quest on when a trigger in one of its stages fires. A side quest is complete as soon as its last stage is
// entered; that stage only announces the end.
class QuestTriggersController : public Component
{
public:
    void OnEnable() override
    {
        Listen(Core::Model<Models::QuestTriggersModel>()->OnActivateTriggerNew, &QuestTriggersController::OnTrigger);
    }

private:
    void OnTrigger(Ref<QuestTrigger> trigger)
    {
        const auto stage = trigger->GetGameObject().GetComponentInParent<QuestStage>();
        const auto quest = stage ? stage->GetGameObject().GetComponentInParent<Quest>() : nullptr;
        if (!quest)
            Log::Error("The quest trigger \"" + trigger->Name() + "\" stands in no stage of a quest");
        else if (quest->IsSwitching())
            StartRoutine(MoveNextFrame(quest, stage));
        else
            Move(*quest, stage);
    }
    // For a trigger that fired while its stage was being switched on: the switch has to finish first.
    Routine MoveNextFrame(Ref<Quest> quest, Ref<QuestStage> stage)
    {
        co_await NextFrame();
        if (quest && stage && stage->GetGameObject().IsActiveInHierarchy())
            Move(*quest, stage);
    }

    static void Move(const Quest& quest, const Ref<QuestStage>& stage)
    {
        Log::Info("Quest " + quest.Name() + " goes on from stage " + stage->Name());
        std::optional<int> next;
        if (!quest.TryGetNextStageIndex(stage, next))
            Log::Error("The stage \"" + stage->Name() + "\" isn't listed in its quest \"" + quest.Name() + "\"");
        else if (quest.IsMainQuest())
            MoveMain(*quest.Data(), next);
        else
            MoveSide(quest.Data(), next, quest.IsPreLastStage(stage));
    }
    static void MoveMain(const QuestData& quest, std::optional<int> next)
    {
        const auto model = Core::Model<QuestsModel>();
        if (next)
            model->ActivateStage(*next);
        else if (quest.NextQuest()) // the very last stage never ends
            model->ActivateQuest(quest.NextQuest(), QuestsModel::k_defaultStageIndex);
    }
    static void MoveSide(const Ref<QuestData>& quest, std::optional<int> next, bool isPreLast)
    {
        const auto model = Core::Model<SideQuestsModel>();
        if (next)
            model->ActivateStage(quest, *next);
        if (!next || isPreLast)
            model->CompleateQuest(quest);
    }
};
REGISTER_TYPE(QuestTriggersController)
} // namespace Game::QuestSystem::Map::Controllers
