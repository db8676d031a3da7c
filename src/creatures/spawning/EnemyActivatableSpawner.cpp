#include "creatures/spawning/EnemyActivatableSpawner.h"

#include "core/ModelsSystem.h"
#include "engine/scene/Template.h"
#include "persistence/StorageModel.h"

namespace Game
{
using Core::ModelsSystem;
using Core::Storage::StorageModel;

REGISTER_TYPE(EnemyActivatableSpawner)
REGISTER_TYPE_AS("EnemyActivatableSpawner.Data", EnemyActivatableSpawner::Data)

void EnemyActivatableSpawner::Wave::Describe(Fields& fields)
{
    fields("_enemyID", EnemyID);
    fields("_count", Count);
    fields("_spawnDelay", SpawnDelay);
}

void EnemyActivatableSpawner::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_container", _container);
    fields("_waves", _waves);
    fields("_onKilledAll", _onKilledAll);
}

void EnemyActivatableSpawner::OnEnable()
{
    Core::Storage::LoadRecord(_data);
}

void EnemyActivatableSpawner::OnDisable()
{
    ModelsSystem::Instance()->Get<StorageModel>()->Release(*_data);
}

int EnemyActivatableSpawner::TotalEnemies() const
{
    int total = 0;
    for (const Wave& wave : _waves)
        total += wave.Count;
    return total;
}

void EnemyActivatableSpawner::StartSpawn()
{
    if (ProgressStatus() == ProgressStatus::NotInProgress && !std::exchange(_isSpawning, true))
        StartRoutine(Spawn());
}

Routine EnemyActivatableSpawner::Spawn()
{
    for (const Wave& wave : _waves)
    {
        co_await Seconds(wave.SpawnDelay);
        for (int i = 0; i < wave.Count; ++i)
            CreateEnemy(wave.EnemyID);
    }
}

void EnemyActivatableSpawner::CreateEnemy(EnemyID enemyId)
{
    const Ref<Initable> source = (*ModelsSystem::Instance()->Get<EnemiesProvider>())[enemyId];
    const Vector2 aside = Application::Current().GetRandom().InsideUnitCircle();
    GameObject& enemy = Instantiate(
        source->GetGameObject(), GetTransform().Position() + Vector3(aside.x, 0, aside.y), GetTransform().Rotation());
    enemy.GetTransform().SetParent(_container);
    enemy.AddComponent<DestroyController>().OnDestroyAction.Add(this, &EnemyActivatableSpawner::OnDestroyAction);
    enemy.GetComponent<Initable>()->Init(true);
}

void EnemyActivatableSpawner::OnDestroyAction(Ref<DestroyController> controller)
{
    if (IsSceneGoing(GetGameObject()))
        return;
    controller->OnDestroyAction.Remove(this, &EnemyActivatableSpawner::OnDestroyAction);
    ++KilledEnemies;
    if (!KilledAll())
        return;
    SetProgressStatus(ProgressStatus::WaitForResetProgress);
    _onKilledAll();
}
} // namespace Game
