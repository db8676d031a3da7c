/*
 * Carries an encounter from its start to its end and works out when it may occur again.
 * EncounterBase keeps the active flag, the stored end time and the actions to run at the end.
 * EnemyEncounter adds the enemies and the analytics: it spawns an activity, listens to its events
 * and passes each ending on to the base.
 */
#include "activities/encounters/Encounter.h"

#include "activities/encounters/EncounterEvents.h"
#include "core/ModelsSystem.h"
#include "engine/log/Log.h"
#include "story/quests/QuestsModel.h"
#include "story/tutorial/TutorialModel.h"
#include "world/time/GameTimeModel.h"

namespace Game::Encounters
{
using namespace Analytics;

namespace
{
std::int64_t Now()
{
    return Core::Model<Models::GameTimeModel>()->RealTimeNowTick();
}
} // namespace

std::string EncounterAnaliticsData::ToString() const
{
    return std::string(NameOf(encounterID)) + ", " + description + ", " + std::string(NameOf(encounterType));
}

// An end time of 0 means no cooldown. Otherwise, with a reset time of 100 and 216,000,000 ticks
// passed, which are 25 units, 75 remain. The ticks are subtracted as integers, because a float
// would lose the low digits of such large numbers.
float EncounterBase::cooldown() const
{
    if (model().LastSpawnTimeTicks() == 0)
        return 0;
    // Restarts the full cooldown from now; a negative passed time would make it longer than the
    // reset time.
    if (model().LastSpawnTimeTicks() > Now()) // the clock has been set back
        SaveEndTime();
    constexpr auto unit = static_cast<float>(k_ticksPerSecond);
    const auto passed = static_cast<float>(Now() - model().LastSpawnTimeTicks());
    return std::max((resetTimeSeconds() * unit - passed) / unit, 0.0f);
}

bool EncounterBase::IsUnlocked() const
{
    return Core::Model<Models::QuestsModel>()->GetChapter() >= neededStoryChapter();
}

void EncounterBase::DeInit()
{
    if (_isActive)
        DeActivate();
    else
        Log::Error("Ignored deactivate actions (no content on scene inited)");
}

void EncounterBase::DeActivate()
{
    SaveEndTime();
    End("Deactivate encounter");
}

void EncounterBase::Compleate()
{
    SaveEndTime();
    model().SetCompletionCounter(model().CompletionCounter() + 1);
    End("Compleated encounter");
}

void EncounterBase::Unload()
{
    End("Unload encounter");
}

void EncounterBase::SaveEndTime() const
{
    model().SetLastSpawnTimeTicks(Now());
}

// The flag is cleared first, so actions already see an inactive encounter. The list is taken out
// before the loop, so an action added meanwhile waits for the next ending. An action that throws
// doesn't keep the others from running.
void EncounterBase::End(std::string_view how)
{
    _isActive = false;
    Log::Info(std::string(how));
    for (const Action& action : std::exchange(_deactivateActions, {}))
        try
        {
            if (action)
                action();
        }
        catch (...)
        {
            Log::Exception("Error in deactivate actions ");
        }
}

bool Encounter::CanOccure() const
{
    return !isCooldown() && Core::Model<Models::TutorialModel>()->IsComplete() && IsUnlocked();
}

void EnemyEncounter::Init(const Vector3& spawnPoint)
{
    const std::shared_ptr<ISceneActivity> activity = sceneActivityFactory->GetActivity();
    activity->OnCompleated.Add(this, &EnemyEncounter::Compleate);
    activity->OnFarAwayDespawned.Add(this, &EnemyEncounter::OnFarAway);
    activity->Spawn(spawnPoint);
    // Reached only if Spawn didn't throw; until then the base stays inactive and no event is sent.
    sceneActivity = activity;
    Base().Init(spawnPoint);
    EncounterEvents::Instance()->SendEncounterInitEvent({analiticsDataProvider->GetData()});
}

void EnemyEncounter::DeInit()
{
    if (!IsActive() || !sceneActivity)
        return;
    // The deactivate actions run in here, before the enemies are despawned.
    Base().DeInit();
    sceneActivity->Despawn();
    EncounterEvents::Instance()->SendEncounterUnloadEvent(
        {analiticsDataProvider->GetData(), EncounterUnloadReason::deactivate});
}

void EnemyEncounter::Compleate()
{
    Base().Compleate();
    EncounterEvents::Instance()->SendEncounterCompleateEvent({analiticsDataProvider->GetData()});
}

void EnemyEncounter::OnFarAway()
{
    // No end time is saved, so this ending starts no cooldown.
    Base().Unload();
    sceneActivity->Despawn();
    EncounterEvents::Instance()->SendEncounterUnloadEvent(
        {analiticsDataProvider->GetData(), EncounterUnloadReason::farAwayDespawn});
}
} // namespace Game::Encounters
