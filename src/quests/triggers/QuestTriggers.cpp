#include "core/EditorGameSettings.h"
#include "core/ModelsSystem.h"
#include "engine/animation/TimelineDirector.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "quests/triggers/QuestTrigger.h"

namespace Game::Models
{
REGISTER_TYPE(QuestTriggersModel)
} // namespace Game::Models

namespace Game::QuestSystem::Map::Triggers
{
REGISTER_TYPE(QuestTriggerBase)
REGISTER_TYPE(QuestTrigger)

void QuestTriggerBase::Methods(MethodList& list)
{
    Component::Methods(list);
    list("ActivateTrigger", &QuestTriggerBase::ActivateTrigger);
}

void QuestTrigger::ActivateTrigger()
{
    Core::Model<Models::QuestTriggersModel>()->ActivateTrigger(this);
}

void QuestTriggerOld::PlayTimeline()
{
    playableDirector->Play();
}

void QuestTriggerOld::Describe(Fields& fields)
{
    fields("useTimeline", useTimeline);
    fields("playableDirector", playableDirector);
}

// Fires when the player enters the trigger on its object. If it has a timeline, it plays that, which then fires it.
class EnterZoneTrigger : public QuestTriggerOld
{
public:
    void OnTriggerEnter(Collider& other) override
    {
        if (other.Name() != "Player")
            return;
        if (UseTimeline())
            PlayTimeline();
        else
            ActivateTrigger();
    }
};
REGISTER_TYPE(EnterZoneTrigger)

// Fires when designers' events call it, after its timeline if there is one.
class EventTrigger : public QuestTriggerOld
{
public:
    void ActivateByEvent()
    {
        if (UseTimeline())
            PlayTimeline();
        else
            ActivateTrigger();
    }
    void TimeLineEnded() { ActivateTrigger(); }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("ActivateTrigger", &EventTrigger::ActivateByEvent);
        list("TimeLineEnded", &EventTrigger::TimeLineEnded);
    }
};
REGISTER_TYPE(EventTrigger)

// Calls its events without moving a quest.
class TutorialQuestTrigger : public QuestTriggerBase
{
public:
    void ActivateTrigger() override { onActivateTrigger(); }
    void Describe(Fields& fields) override { fields("onActivateTrigger", onActivateTrigger); }

private:
    SceneEvent onActivateTrigger;
};
REGISTER_TYPE(TutorialQuestTrigger)

// Shows developers the place of a trigger.
class ShowTrigger : public Component
{
public:
    void OnEnable() override
    {
        const auto settings = EditorGameSettings::Instance();
        Listen(settings->OnShowQuestTriggers, &ShowTrigger::Show);
        Show(settings->ShowQuestTriggers());
    }
    void Describe(Fields& fields) override { fields("meshRenderer", meshRenderer); }

private:
    void Show(bool isShown) { meshRenderer->SetEnabled(isShown); }

    Ref<Renderer> meshRenderer;
};
REGISTER_TYPE(ShowTrigger)
} // namespace Game::QuestSystem::Map::Triggers
