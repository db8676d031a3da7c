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
    const Ref<Core::ModelsSystem> models = Core::ModelsSystem::Instance();
    const auto [questIndex, questStage] = (*models->Get<Providers::QuetsEventDataProvider>())[event];
    const Ref<QuestsModel> quests = models->Get<QuestsModel>();
    int active = 0;
    if (!models->Get<Providers::MainQuestsProvider>()->TryGetQuestIndex(quests->ActiveQuest(), active))
    {
        Log::Error("Error. Can`t get quets index");
        return false;
    }
    return active == questIndex ? quests->ActiveStage() >= questStage : active > questIndex;
}
} // namespace Game::Models
