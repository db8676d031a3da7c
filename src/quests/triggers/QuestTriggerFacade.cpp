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

// Tells whether to skip a timeline because the world already shows its result.
class TimelineSkipCheckBase : public Component
{
public:
    virtual bool Skip() const = 0;
};
REGISTER_TYPE(TimelineSkipCheckBase)

// Skips the timeline if the ship has reached the level that the quest leads to.
class ShelterUpgradeTimelineSkipCheck : public TimelineSkipCheckBase
{
public:
    bool Skip() const override { return Core::Model<Models::ShelterUpgradeModel>()->UpgradedInThisChapter(); }
};
REGISTER_TYPE(ShelterUpgradeTimelineSkipCheck)

// Skips the timeline if there is a ship.
class TutorialShelterUpgradeTimelineSkipCheck : public TimelineSkipCheckBase
{
public:
    bool Skip() const override { return Core::Model<Models::ShelterUpgradeModel>()->IsConstructed(); }
};
REGISTER_TYPE(TutorialShelterUpgradeTimelineSkipCheck)

// Fires a trigger once each time its stage begins. It can play a timeline first, as a cinematic if wanted. It notices
// the end of the timeline itself.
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
        return Core::Model<Models::CinematicModel>(); // none when the game closes
    }
    bool SkipTimeline() const
    {
        return std::ranges::any_of(skipTimelineChecks, [](const auto& check) { return check->Skip(); });
    }
    // Also called if the stage ends early, because the cinematic must give the controls back to the player.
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

// Calls its event when somebody, or only the player, enters one of its zones.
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
