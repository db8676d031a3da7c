#pragma once

#include "core/providers/Provider.h"
#include "engine/object/Event.h"

namespace Game::QuestSystem::Data
{
class QuestData;
}

namespace Game::Models
{
// Tells others by name how far the story is, so that nobody else needs to know the numbers of quests and stages.
class QuestsLifecycleModel : public Component
{
public:
    NAMED_ENUM_IN_CLASS(
        QuestEvent, WaterfallAvaliable = 10, ChurchKeyAqquired = 20, NoUpgradesLeft = 30, AfterScrollPickup = 40,
        AfterWolfJump = 50, MineDugOut = 60)
    NAMED_ENUM_IN_CLASS(SideQuestEvent, AfterPalmJump = 10, AfterZombieJump = 20, AfterWaterfallBomb = 30)

    // When it happens: as soon as this stage of this main quest is reached.
    struct QuestEventData
    {
        int _questIndex = 0;
        int _questStage = 0;
        void Describe(Fields& fields);
    };
    struct SideQuestEventData
    {
        Ref<QuestSystem::Data::QuestData> _questData;
        int _questStage = 0;
        void Describe(Fields& fields);
    };

    // The main quest is there or farther.
    bool EventOccured(QuestEvent event) const;

    void TriggerQuestEvent(QuestEvent event) { OnQuestEvent(event); }
    void TriggerSideQuestEvent(SideQuestEvent event) { OnSideQuestEvent(event); }
    // When exactly its stage is entered.
    Event<QuestEvent> OnQuestEvent;
    Event<SideQuestEvent> OnSideQuestEvent;
};
} // namespace Game::Models

namespace Game::Providers
{
// An event without a record throws std::out_of_range.
template <class Event, class Data>
class QuestEventsProvider : public Core::Providers::ProviderScriptable<Event, Data>
{
public:
    Data Item(Event event) const override { return _map[event]; }
    void Describe(Fields& fields) override { fields("_map", _map); }

private:
    Dictionary<Event, Data> _map;
};

using Models::QuestsLifecycleModel;
class QuetsEventDataProvider
    : public QuestEventsProvider<QuestsLifecycleModel::QuestEvent, QuestsLifecycleModel::QuestEventData>
{
};
class SideQuetsEventDataProvider
    : public QuestEventsProvider<QuestsLifecycleModel::SideQuestEvent, QuestsLifecycleModel::SideQuestEventData>
{
};
} // namespace Game::Providers
