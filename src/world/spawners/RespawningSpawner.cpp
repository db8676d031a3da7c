/*
 * Runs a cycle of waiting for, making and losing one object, driven by the saved TimeSpawnTicks.
 * OnEnable loads that time and starts SpawnProcess, which sleeps until then, looks for a free and
 * unseen moment and calls Spawn. When the object is deleted, OnInstanceDelete saves a new time and
 * starts the routine again. DeleteInstance unhooks that handler first, so its removals leave the
 * time unchanged.
 */
#include "world/spawners/RespawningSpawner.h"

#include "control/scenes/PlayerScenesModel.h"
#include "core/ModelsSystem.h"
#include "world/objects/WorldObjectCreator.h"
#include "world/time/GameTimeModel.h"

namespace Game
{
using Models::GameTimeModel;

void RespawningSpawner::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("TimeSpawnTicks", TimeSpawnTicks);
}

void RespawningSpawner::Describe(Fields& fields)
{
    fields("_id", _id);
    fields("_durationRespawn", _durationRespawn);
    fields("_worldObjectID", _worldObjectID);
}

void RespawningSpawner::OnEnable()
{
    // A spawner switched off and on again keeps its living object; a new routine would make a
    // second one.
    if (_instance)
        return;
    if (!std::exchange(_isLoaded, true))
        Core::Storage::LoadRecord(Record());
    const auto time = Core::Model<GameTimeModel>();
    if (const std::int64_t end = time->LimitWait(TimeSpawnTicks(), _durationRespawn); end != TimeSpawnTicks())
        Record()->WriteData([&] { Record()->TimeSpawnTicks = end; });
    Wait();
}

void RespawningSpawner::OnDisable()
{
    StopRoutine(std::exchange(CSpawnProcess, 0));
}

void RespawningSpawner::Wait()
{
    // Two routines at once could each make an object, so the old one ends first.
    StopRoutine(CSpawnProcess);
    CSpawnProcess = StartRoutine(SpawnProcess());
}

Routine RespawningSpawner::SpawnProcess()
{
    const auto time = Core::Model<GameTimeModel>();
    // A time already past gives zero or less and no wait; 600,000,000 ticks left give 60 seconds.
    const std::int64_t left = TimeSpawnTicks() - time->RealTimeNowTick();
    if (left > 0)
        co_await RealSeconds(GameTimeModel::GetSecondsTotal(left));
    constexpr float untilItLooksAgain = 60; // seconds
    const auto scenes = Core::Model<Models::PlayerScenesModel>();
    while (true)
    {
        while (!HasRoom() || IsSeen())
            co_await RealSeconds(untilItLooksAgain);
        // During loading the object is made at once and tested again when loading is over. If
        // something built then fills the place, the object is removed and the loop goes back to
        // looking each minute.
        Spawn();
        if (!scenes->SceneLoading())
            co_return;
        while (scenes->SceneLoading()) // built things load later
            co_await NextFrame();
        if (!_instance || HasRoom())
            co_return;
        // Kept for Destroy, because _instance is cleared before it.
        const Ref<WorldObjectModel> instance = _instance;
        DeleteInstance();
        _instance = nullptr;
        Destroy(instance->GetGameObject());
    }
}

void RespawningSpawner::Spawn()
{
    _instance = CreateInstance();
    _instance->OnDelete.Add(this, &RespawningSpawner::OnInstanceDelete);
}

WorldObjectModel& RespawningSpawner::CreateInstance()
{
    return Core::Model<WorldObjectCreator>()->CreateAsSpawnable(
        _worldObjectID, GetTransform().Position(), GetTransform().Rotation(), GetTransform().LocalScale(),
        WorldObjectCreator::SpawnedBy(_id), GetTransform());
}

void RespawningSpawner::OnInstanceDelete()
{
    _instance->OnDelete.Remove(this, &RespawningSpawner::OnInstanceDelete);
    _instance = nullptr;
    const auto time = Core::Model<GameTimeModel>();
    // Written before Wait, because SpawnProcess reads this time when it starts.
    Record()->WriteData([&] { Record()->TimeSpawnTicks = time->EndOfWait(_durationRespawn); });
    Wait();
}

void RespawningSpawner::DeleteInstance()
{
    if (!_instance)
        return;
    _instance->OnDelete.Remove(this, &RespawningSpawner::OnInstanceDelete);
    _instance->Delete();
}
} // namespace Game
