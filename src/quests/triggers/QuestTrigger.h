#pragma once

#include "engine/scene/Asset.h"

class TimelineDirector;

// A trigger notices that something has happened, and has its quest go on: from the stage that it stands in to the next
// one, or after the last to the next quest.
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

// One that can play a timeline before.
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
// Passes on what triggers notice to the controller that moves the quests.
class QuestTriggersModel : public Asset
{
public:
    using QuestTrigger = QuestSystem::Map::Triggers::QuestTrigger;
    void ActivateTrigger(const Ref<QuestTrigger>& questTrigger) { OnActivateTriggerNew(questTrigger); }
    Event<Ref<QuestTrigger>> OnActivateTriggerNew;
};
} // namespace Game::Models
