#include "base/shelter/ShelterUpgradeModel.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "engine/animation/TimelineDirector.h"
#include "engine/physics/Collider.h"
#include "quests/triggers/QuestTrigger.h"
#include "ui/cinematic/CinematicModel.h"
#include "world/activators/ColliderTriggerModel.h"

namespace Game::QuestSystem::Map::Triggers
{

// Says that the world already shows what a timeline tells, so that it isn't played.
class TimelineSkipCheckBase : public Component
{
public:
    virtual bool Skip() const = 0;
};
REGISTER_TYPE(TimelineSkipCheckBase)

// The ship has the level to which the quest leads.
class ShelterUpgradeTimelineSkipCheck : public TimelineSkipCheckBase
{
public:
    bool Skip() const override { return Core::Model<Models::ShelterUpgradeModel>()->UpgradedInThisChapter(); }
};
REGISTER_TYPE(ShelterUpgradeTimelineSkipCheck)

// There is a ship.
class TutorialShelterUpgradeTimelineSkipCheck : public TimelineSkipCheckBase
{
public:
    bool Skip() const override { return Core::Model<Models::ShelterUpgradeModel>()->IsConstructed(); }
};
REGISTER_TYPE(TutorialShelterUpgradeTimelineSkipCheck)

// Fires a trigger once each time its stage begins, and plays a timeline before, as a cinematic if it should. The end of
// the timeline needn't be bound.
class QuestTriggerFacade : public Component
{
public:
    void ActivateTrigger()
    {
        if (questTriggerActivated || timeLineActivated)
            return;
        if (!useTimeline || SkipTimeline())
        {
            questTriggerActivated = true;
            questTrigger->ActivateTrigger();
            return;
        }
        timeLineActivated = true;
        if (useCinematic)
            Cinematic()->StartCinematic();
        playableDirector->Play();
    }
    void OnTimelineEnded()
    {
        if (!timeLineActivated)
            return;
        EndTimeline();
        questTriggerActivated = true;
        questTrigger->ActivateTrigger();
    }

    void OnEnable() override
    {
        questTriggerActivated = false;
        if (playableDirector)
            Listen(playableDirector->OnEnd, &QuestTriggerFacade::OnTimelineEnded);
    }
    void OnDisable() override { EndTimeline(); }
    void Describe(Fields& fields) override
    {
        fields("questTrigger", questTrigger);
        fields("useTimeline", useTimeline);
        fields("useCinematic", useCinematic);
        fields("skipTimelineChecks", skipTimelineChecks);
        fields("playableDirector", playableDirector);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("ActivateTrigger", &QuestTriggerFacade::ActivateTrigger);
        list("OnTimelineEnded", &QuestTriggerFacade::OnTimelineEnded);
    }

private:
    static Ref<Models::CinematicModel> Cinematic()
    {
        return Core::Model<Models::CinematicModel>(); // none when all ends
    }
    bool SkipTimeline() const
    {
        return std::ranges::any_of(skipTimelineChecks, [](const auto& check) { return check->Skip(); });
    }
    // Also when the stage is over before: else the player would stay out of the game.
    void EndTimeline()
    {
        if (std::exchange(timeLineActivated, false) && useCinematic && Cinematic())
            Cinematic()->EndCinematic();
    }

    Ref<QuestTriggerBase> questTrigger;
    bool useTimeline = false;
    bool useCinematic = true;
    std::vector<Ref<TimelineSkipCheckBase>> skipTimelineChecks;
    Ref<TimelineDirector> playableDirector;
    bool questTriggerActivated = false;
    bool timeLineActivated = false;
};
REGISTER_TYPE(QuestTriggerFacade)

// Calls what is bound to it when somebody, or only the player, comes into one of its zones.
class ColliderTriggerListener : public Component
{
public:
    void OnEnable() override
    {
        for (const Ref<ColliderTriggerModel>& zone : colliders)
            Listen(zone->OnEnteredTrigger, &ColliderTriggerListener::OnEntered);
    }
    void Describe(Fields& fields) override
    {
        fields("colliders", colliders);
        fields("onEnter", onEnter);
        fields("activateOnPlayer", activateOnPlayer);
    }

private:
    void OnEntered(Collider& other)
    {
        if (!activateOnPlayer || other.GetComponent<Sundrift::PlayerEventHandler>())
            onEnter();
    }

    std::vector<Ref<ColliderTriggerModel>> colliders;
    SceneEvent onEnter;
    bool activateOnPlayer = true;
};
REGISTER_TYPE(ColliderTriggerListener)
} // namespace Game::QuestSystem::Map::Triggers
