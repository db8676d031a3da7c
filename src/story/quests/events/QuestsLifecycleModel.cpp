/*
 * Answers whether the main quest has got as far as a named event. The event's quest and stage come
 * from a provider and the present ones from QuestsModel.
 */
#include "story/quests/events/QuestsLifecycleModel.h"

#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/log/Log.h"
#include "story/quests/QuestsModel.h"

namespace Game::Providers
{
REGISTER_TYPE(QuetsEventDataProvider)
REGISTER_TYPE(SideQuetsEventDataProvider)
} // namespace Game::Providers

namespace Game::Models
{
REGISTER_TYPE(QuestsLifecycleModel, Order::Model)

void QuestsLifecycleModel::QuestEventData::Describe(Fields& fields)
{
    fields("_questIndex", _questIndex);
    fields("_questStage", _questStage);
}

void QuestsLifecycleModel::SideQuestEventData::Describe(Fields& fields)
{
    fields("_questData", _questData);
    fields("_questStage", _questStage);
}

bool QuestsLifecycleModel::EventOccured(QuestEvent event) const
{
    const auto [questIndex, questStage] = (*Core::Model<Providers::QuetsEventDataProvider>())[event];
    const Ref<QuestsModel> quests = Core::Model<QuestsModel>();
    int active = 0;
    // If the active quest is null or has no index, the answer is false, as for an event that is
    // still ahead.
    if (!Core::Model<Providers::MainQuestsProvider>()->TryGetQuestIndex(quests->ActiveQuest(), active))
    {
        Log::Error("Error. Can`t get quets index");
        return false;
    }
    // Stages are compared only within the same quest. For an event at quest 20, stage 30, quest 20
    // at stage 20 gives false, but quest 30 at stage 10 gives true.
    return active == questIndex ? quests->ActiveStage() >= questStage : active > questIndex;
}
} // namespace Game::Models
