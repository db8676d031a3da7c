#pragma once

#include "core/providers/Provider.h"
#include "engine/object/Event.h"

namespace Game::QuestSystem::Data
{
class QuestData;
}

namespace Game::Models
{
// Reports the story's progress by named events, so that other features needn't know the numbers of quests and stages.
class QuestsLifecycleModel : public Component
{
public:
    NAMED_ENUM_IN_CLASS(
        QuestEvent, WaterfallAvaliable = 10, ChurchKeyAqquired = 20, NoUpgradesLeft = 30, AfterScrollPickup = 40,
        AfterWolfJump = 50, MineDugOut = 60)
    NAMED_ENUM_IN_CLASS(SideQuestEvent, AfterPalmJump = 10, AfterZombieJump = 20, AfterWaterfallBomb = 30)

    // The main quest and stage at which an event happens.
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

    // True once the main quest has reached this event, or is past it.
    bool EventOccured(QuestEvent event) const;

    void TriggerQuestEvent(QuestEvent event) { OnQuestEvent(event); }
    void TriggerSideQuestEvent(SideQuestEvent event) { OnSideQuestEvent(event); }
    // Raised when the event's stage is entered.
    Event<QuestEvent> OnQuestEvent;
    Event<SideQuestEvent> OnSideQuestEvent;
};
} // namespace Game::Models

namespace Game::Providers
{
// Throws std::out_of_range for an event without a record.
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
