/*
 * Starts the attack session of a night and runs it wave by wave. On each game update CheckStart
 * opens a session once its first wave is due, and CheckEnd closes it when a new night day has
 * begun. In between, Order books skeletons and Spawn creates them; each kill reaches
 * OnSkeletonGone, which orders more or calls OnWaveKilled to move to the next wave or clear the
 * session. Hours are compared through ToNightTime, so that those after midnight count as later
 * than the evening.
 */
#include "base/attacks/SkeletonSpawnManager.h"

#include "base/attacks/StartNightInfoModel.h"
#include "base/shelter/SheltersModel.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "core/update/UpdateModels.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/spawning/SpawnedCreature.h"
#include "creatures/states/Targets.h"
#include "engine/math/Random.h"
#include "engine/scene/Template.h"
#include "world/environment/ObjectsLODGroup.h"
#include "world/time/GameTimeModel.h"

#include <numeric>

namespace Game
{
using Models::GameTimeModel;
using Models::SheltersModel;

REGISTER_TYPE(SkeletonSpawnManager)
namespace Models
{
REGISTER_TYPE(StartNightInfoModel, Order::Model)
}

namespace
{
// CheckStart lets no session begin before this hour, even if its first wave names an earlier one;
// FirstWaveHour falls back on it.
constexpr float earliestHour = 21;
constexpr float pauseAfterEach = 1.5f; // seconds

Ref<SheltersModel> Shelters()
{
    return Core::Model<SheltersModel>();
}
Ref<Models::ShelterModel> ActiveShelter()
{
    return Shelters()->Find(Shelters()->ShelterActive());
}
Ref<Models::TargetsModel> Targets()
{
    return Core::Model<Models::TargetsModel>();
}
Ref<GameTimeModel> Clock()
{
    return Core::Model<GameTimeModel>();
}
} // namespace

void WaveSettings::Describe(Fields& fields)
{
    fields("SkeletonId", SkeletonId);
    fields("DelayBetweenSpawn", DelayBetweenSpawn);
    fields("SpawnPoints", SpawnPoints);
    fields("SpawnTime", SpawnTime);
    fields("TotalCountSpawn", TotalCountSpawn);
    fields("FixedCountSpawn", FixedCountSpawn);
    fields("KillCountToSpawn", KillCountToSpawn);
    fields("IsBoss", IsBoss);
}

int SessionSettings::GetTotalEnemies() const
{
    return std::accumulate(
        WavesSettings.begin(), WavesSettings.end(), 0,
        [](int count, const WaveSettings& wave) { return count + wave.TotalCountSpawn; });
}

bool SessionSettings::TryGetWave(int id, WaveSettings& wave) const
{
    if (id < 0 || id >= static_cast<int>(WavesSettings.size()))
        return false;
    wave = WavesSettings[static_cast<std::size_t>(id)];
    return true;
}

void SessionSettings::Describe(Fields& fields)
{
    fields("WavesSettings", WavesSettings);
    fields("DelayBeforeWave", DelayBeforeWave);
}

bool SkeletonSpawnManager::IsHasShelter()
{
    return Shelters()->ShelterActive() != ShelterModelID::None;
}

// Hours since the start of the night day, which lasts from one morning to the next.
float SkeletonSpawnManager::ToNightTime(float hour) const
{
    // With an offset of 7, hour 21 becomes 14, hour 2 becomes -5 + 24 = 19, and hour 7 becomes 0,
    // so a later moment of the same night has the greater value.
    const float time = hour - NightTimeOffset;
    if (time < 0)
        return time + 24;
    return time > 24 ? time - 24 : time;
}

bool SkeletonSpawnManager::SetIsTimeToSpawn(float hour) const
{
    return ToNightTime(Clock()->EnviroTimeOfDay()) > ToNightTime(hour);
}

int SkeletonSpawnManager::GetNowSessionId() const
{
    const Ref<GameTimeModel> clock = Clock();
    const auto day = static_cast<std::int64_t>(clock->DayDurationTicks());
    const auto begin = static_cast<std::int64_t>(NightTimeOffset / 24 * static_cast<float>(day));
    const auto dayOf = [&](std::uint64_t time)
    {
        // With days of 24 ticks and an offset of 7, a purchase at tick 20 falls in day 0 (13 / 24)
        // and tick 31 in day 1 (24 / 24). Tick 3 gives -4: the quotient is 0 but the remainder is
        // negative, so the day is -1.
        const std::int64_t ticks = static_cast<std::int64_t>(time) - begin;
        return static_cast<int>(ticks / day - (ticks % day < 0)); // rounded down, also before the first morning
    };
    const Ref<Models::ShelterModel>& shelter = Shelters()->ShelterModel();
    return dayOf(clock->EnviroTicks()) - dayOf(shelter ? shelter->StartAliveEnviroTicks() : 0);
}

bool SkeletonSpawnManager::TryGetSesionId(int offset, int& id) const
{
    // With offset -1, the day of the purchase gives id -1, which is refused, and the next day
    // gives 0, the first session. Ids past the last session are refused too, so the attacks run
    // out.
    id = IsHasShelter() ? GetNowSessionId() + offset : 0;
    return IsHasShelter() && id >= 0 && id < static_cast<int>(Sessions.size());
}

bool SkeletonSpawnManager::TryGetSession(SessionSettings& session) const
{
    int id = 0;
    if (!TryGetSesionId(-1, id))
        return false;
    session = Sessions[static_cast<std::size_t>(id)];
    return true;
}

float SkeletonSpawnManager::FirstWaveHour() const
{
    return Sessions.empty() || Sessions.front().IsEmpty() ? earliestHour : Sessions.front().WavesSettings[0].SpawnTime;
}

float SkeletonSpawnManager::LastHour() const
{
    return Core::Model<Models::StartNightInfoModel>()->TimeShowEnd();
}

void SkeletonSpawnManager::Start()
{
    const auto update = Core::Model<Models::GameUpdateModel>();
    Listen(update->OnUpdate, &SkeletonSpawnManager::CheckStart);
    Listen(update->OnUpdate, &SkeletonSpawnManager::CheckEnd);
    // Remembers whether a shelter is lacking, so that OnEnableSpawn and OnDisableSpawn are raised
    // only when that changes.
    _waitsForPurchase = !IsHasShelter();
    Listen(Shelters()->OnBuy, &SkeletonSpawnManager::OnBuy);
    Listen(Shelters()->OnDeath, &SkeletonSpawnManager::OnShelterDeath);
    Targets()->SpareShelter(false); // the player may have left in the middle of a night
}

void SkeletonSpawnManager::OnBuy(Ref<Models::ShelterModel>)
{
    if (std::exchange(_waitsForPurchase, false))
        OnEnableSpawn();
}

void SkeletonSpawnManager::OnShelterDeath(Ref<Models::ShelterModel>)
{
    // _isSessionStarted stays set: the waves go on after the shelter has fallen, until they are
    // killed or morning comes.
    if (_isSessionStarted)
    {
        Targets()->SpareShelter(true); // the shelter is destroyed at most once in a night
        RememberEnd();
    }
    if (!std::exchange(_waitsForPurchase, true))
        OnDisableSpawn();
}

void SkeletonSpawnManager::CheckStart()
{
    int id = 0;
    // TryGetSesionId has to come before ActiveShelter, because it fails when there is no shelter.
    // The id must be above the last one started here and not below AttacksOver, the number up to
    // which this shelter's sessions are done.
    if (_isSessionStarted || !TryGetSesionId(-1, id) || id <= _sessionId || !SetIsTimeToSpawn(earliestHour) ||
        id < ActiveShelter()->AttacksOver())
        return;
    const SessionSettings& session = Sessions[static_cast<std::size_t>(id)];
    if (session.IsEmpty() ||
        ToNightTime(Clock()->EnviroTimeOfDay()) < ToNightTime(session.WavesSettings.front().SpawnTime))
        return;
    _sessionId = id;
    StartSession();
}

void SkeletonSpawnManager::StartSession()
{
    // Raised while IsSessionStarted is still false and WaveId may be left from an earlier session;
    // SessionId is already the new one, set by CheckStart.
    OnSessionStarted();
    _waveId = 0;
    _isSessionStarted = true;
    _sessionStart = CurrentWave().SpawnTime;
    _totalSessionEnemies = CurrentSession().GetTotalEnemies();
    Order(CurrentSession().DelayBeforeWave, CurrentWave().FixedCountSpawn);
}

// Never more than the wave has left, so that none is alive when it is over.
void SkeletonSpawnManager::Order(float seconds, int count)
{
    // Skeletons are counted when ordered, not when they appear, so overlapping orders cannot
    // exceed the total. With a total of 10, 4 at once and 3 per 3 kills, the orders are 4, 3 and
    // 3; the ninth kill asks for 3 more and gets 0.
    count = std::min(count, CurrentWave().TotalCountSpawn - _orderedWaveEnemies);
    if (count <= 0)
        return;
    _orderedWaveEnemies += count;
    StartRoutine(Spawn(seconds, count));
}

Routine SkeletonSpawnManager::Spawn(float seconds, int count)
{
    OnSpawnWaitStarted(seconds);
    co_await Seconds(seconds);
    OnSpawnWaitEnded();
    for (int i = 0; i < count; ++i)
    {
        SpawnSkeleton();
        ++_spawnedWaveEnemies;
        ++_spawnedSessionEnemies;
        co_await Seconds(pauseAfterEach);
    }
}

void SkeletonSpawnManager::SpawnSkeleton()
{
    const WaveSettings& wave = CurrentWave();
    const Ref<Transform>& point = Application::Current().GetRandom().Element(wave.SpawnPoints);
    GameObject& skeleton =
        Instantiate((*EnemiesProvider)[wave.SkeletonId]->GetGameObject(), point->Position(), point->Rotation());
    skeleton.GetTransform().SetParent(Container);
    ObjectsLODGroup::KeepAwake(skeleton); // also while the player is far away
    skeleton.GetComponent<Initable>()->Init(true);
    skeleton.AddComponent<DestroyController>().OnDestroyAction.Add(this, &SkeletonSpawnManager::OnSkeletonGone);
}

void SkeletonSpawnManager::OnSkeletonGone(Ref<DestroyController> watcher)
{
    watcher->OnDestroyAction.Remove(this, &SkeletonSpawnManager::OnSkeletonGone);
    const auto health = watcher->GetGameObject().GetComponentInChildren<Models::EnemyHealthModel>(true);
    // A kill counts when the object goes and its health says dead; a removal for another reason,
    // such as the scene closing, does not advance the wave.
    if (!_isSessionStarted || !health || !health->IsDead() || IsSceneGoing(GetGameObject()))
        return;
    ++_killedEnemiesPerSession;
    ++_killedEnemies;
    const WaveSettings& wave = CurrentWave();
    if (_killedEnemies >= wave.TotalCountSpawn)
        OnWaveKilled();
    else if (wave.KillCountToSpawn > 0 && _killedEnemies % wave.KillCountToSpawn == 0)
        Order(0, wave.KillCountToSpawn);
}

void SkeletonSpawnManager::OnWaveKilled()
{
    const bool wasLast = IsLastWave();
    if (wasLast)
    {
        ClearSession();
        _spawnedSessionEnemies = 0;
    }
    else
        OnWaveCleared();
    // Reset after the events, whose listeners can still read the numbers of the finished wave, and
    // before Order, which subtracts _orderedWaveEnemies from the new wave's total.
    _killedEnemies = 0;
    _spawnedWaveEnemies = _orderedWaveEnemies = 0;
    if (wasLast)
    {
        Shelters()->ProtectedFromSkeletons();
        _killedEnemiesPerSession = 0;
        return;
    }
    ++_waveId;
    Order(CurrentWave().DelayBetweenSpawn, CurrentWave().FixedCountSpawn);
}

void SkeletonSpawnManager::CheckEnd()
{
    // Night time drops to 0 at NightTimeOffset. With an offset of 7 and a first wave at 22, the
    // start is 15: shortly before 7 o'clock the clock gives almost 24, and at 7 it gives 0, which
    // ends the session.
    if (_isSessionStarted && ToNightTime(Clock()->EnviroTimeOfDay()) < ToNightTime(_sessionStart))
        EndSession();
}

void SkeletonSpawnManager::ClearSession()
{
    OnSessionCleared();
    _isSessionStarted = false;
    Targets()->SpareShelter(false);
    RememberEnd();
}

// Also for a player who leaves the island or the game, and comes back in the same night.
void SkeletonSpawnManager::RememberEnd() const
{
    // After session 2 the shelter holds 3, so CheckStart refuses id 2 and accepts id 3 on the next
    // night.
    ActiveShelter()->SetAttacksOver(_sessionId + 1);
}

void SkeletonSpawnManager::EndSession()
{
    ClearSession();
    // Ends spawns that are still waiting. It has to come before RemoveSkeletons is started, or it
    // would stop that too.
    StopAllRoutines();
    StartRoutine(RemoveSkeletons());
    _spawnedWaveEnemies = _orderedWaveEnemies = _spawnedSessionEnemies = 0;
    _killedEnemiesPerSession = _killedEnemies = 0;
}

// Removes one skeleton in each frame.
Routine SkeletonSpawnManager::RemoveSkeletons()
{
    while (Container->ChildCount() > 0)
    {
        GameObject& skeleton = Container->Child(0)->GetGameObject();
        // Unsubscribing first keeps OnSkeletonGone from hearing of a removal that is no kill.
        if (const auto watcher = skeleton.GetComponent<DestroyController>())
            watcher->OnDestroyAction.Remove(this, &SkeletonSpawnManager::OnSkeletonGone);
        Destroy(skeleton);
        co_await NextFrame();
    }
}

void SkeletonSpawnManager::Describe(Fields& fields)
{
    fields("Container", Container);
    fields("EnemiesProvider", EnemiesProvider);
    fields("NightTimeOffset", NightTimeOffset);
    fields("SunsetTime", SunsetTime);
    fields("Sessions", Sessions);
}
} // namespace Game
