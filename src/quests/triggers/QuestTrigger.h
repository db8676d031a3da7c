#pragma once

#include "engine/scene/Asset.h"

class TimelineDirector;

// A trigger reports that something has happened, and so moves its quest on: from the stage in which the trigger is to
// the next one, or from the last stage to the next quest.
namespace Game::QuestSystem::Map::Triggers
{
class QuestTriggerBase : public Component
{
public:
    virtual void ActivateTrigger() = 0;
    static void Methods(MethodList& list);
};

class QuestTrigger : public QuestTriggerBase
{
public:
    void ActivateTrigger() override;
};

// A trigger that can play a timeline first.
class QuestTriggerOld : public QuestTrigger
{
public:
    bool UseTimeline() const { return useTimeline; }
    void PlayTimeline();
    void Describe(Fields& fields) override;

private:
    bool useTimeline = false;
    Ref<TimelineDirector> playableDirector;
};
} // namespace Game::QuestSystem::Map::Triggers

namespace Game::Models
{
// Passes fired triggers on to the controller that moves the quests.
class QuestTriggersModel : public Asset
{
public:
    using QuestTrigger = QuestSystem::Map::Triggers::QuestTrigger;
    void ActivateTrigger(const Ref<QuestTrigger>& questTrigger) { OnActivateTriggerNew(questTrigger); }
    Event<Ref<QuestTrigger>> OnActivateTriggerNew;
};
} // namespace Game::Models
