/*
 * Sends waves of enemies at the player once StartSpawn is called, and reports when all are gone. A
 * routine works through the waves, and each enemy gets a DestroyController whose events lead back
 * here to be counted. The position in the waves is kept in members, so disabling the spawner
 * interrupts the sequence and enabling it resumes there.
 */
#include "creatures/spawning/EnemyActivatableSpawner.h"

#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "creatures/enemies/EnemyContext.h"
#include "creatures/states/Targets.h"
#include "creatures/states/Timers.h"
#include "engine/scene/Template.h"
#include "persistence/StorageModel.h"

namespace Game
{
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
    // After the last wave the flag is still set, but then the routine finds no wave left and ends
    // at once.
    if (_isSpawning)
        StartRoutine(Spawn()); // it was disabled between two waves
}

void EnemyActivatableSpawner::OnDisable()
{
    Core::Model<StorageModel>()->Release(*_data);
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
    // Once all are killed, the status blocks another start until it is set back.
    if (ProgressStatus() != ProgressStatus::NotInProgress)
        return;
    // The first call starts the waves. Later ones create nothing, but send the enemies already in
    // the container after the player again.
    if (!std::exchange(_isSpawning, true))
        StartRoutine(Spawn());
    else
        for (int i = 0; i < _container->ChildCount(); ++i)
            if (const GameObject& enemy = _container->Child(i)->GetGameObject();
                enemy.GetComponent<DestroyController>())
                SendToPlayer(enemy);
}

Routine EnemyActivatableSpawner::Spawn()
{
    // The index advances only after a whole wave is created, so an interruption during the delay
    // repeats that delay in full and skips no wave.
    for (; _nextWave < _waves.size(); ++_nextWave)
    {
        co_await Seconds(_waves[_nextWave].SpawnDelay);
        for (int i = 0; i < _waves[_nextWave].Count; ++i)
            CreateEnemy(_waves[_nextWave].EnemyID);
    }
}

void EnemyActivatableSpawner::CreateEnemy(EnemyID enemyId)
{
    const Ref<Initable> source = (*Core::Model<EnemiesProvider>())[enemyId];
    // Shifts each enemy by up to one unit on the ground, so that a wave doesn't stand on a single
    // spot.
    const Vector2 aside = Application::Current().GetRandom().InsideUnitCircle();
    GameObject& enemy = Instantiate(
        source->GetGameObject(), GetTransform().Position() + Vector3(aside.x, 0, aside.y), GetTransform().Rotation());
    enemy.GetTransform().SetParent(_container);
    DestroyController& end = enemy.AddComponent<DestroyController>();
    // An enemy can go by dying or by being destroyed, so the same handler listens to both.
    end.OnDestroyAction.Add(this, &EnemyActivatableSpawner::OnEnemyGone);
    end.OnDeath.Add(this, &EnemyActivatableSpawner::OnEnemyGone);
    end.RemoveWhenDead(enemyId);
    enemy.GetComponent<Initable>()->Init(true);
    SendToPlayer(enemy);
}

void EnemyActivatableSpawner::SendToPlayer(const GameObject& enemy)
{
    // An enemy with a context gets its orders there; TargetDetection is tried only for those
    // without one.
    if (const auto context = enemy.GetComponentInChildren<AI::Arborix::EnemyContext>())
    {
        context->SetAttackPlayer(true);
        context->SetHaveRightToAttackPlayer(true);
    }
    else if (const auto target = enemy.GetComponentInChildren<StateMachine::TargetDetection>())
        target->SetTarget(Core::Model<Models::TargetsModel>()->PlayerAsTarget());
    if (const auto patience = enemy.GetComponentInChildren<StateMachine::TargetOutOfRange>())
        patience->SetEnabled(false); // however far away the player waits
}

void EnemyActivatableSpawner::OnEnemyGone(Ref<DestroyController> controller)
{
    const Ref<Transform> place = controller->GetTransform().Parent();
    // An enemy without a parent isn't regarded as switched off, so it goes on to be counted.
    const bool isPlaceOff = place && !place->GetGameObject().IsActiveInHierarchy();
    const auto health = controller->GetGameObject().GetComponentInChildren<IHealth>(true);
    if (IsSceneGoing(GetGameObject()) || (isPlaceOff && health && !health->IsDead()))
        return; // the enemy isn't dead, but unloaded or deactivated with its place
    // Both are removed at the first event, so a death followed by the destruction of the body
    // counts once.
    controller->OnDestroyAction.Remove(this, &EnemyActivatableSpawner::OnEnemyGone);
    controller->OnDeath.Remove(this, &EnemyActivatableSpawner::OnEnemyGone);
    ++KilledEnemies;
    if (!KilledAll())
        return;
    // Set before the event, so its listeners already find the new status.
    SetProgressStatus(ProgressStatus::WaitForResetProgress);
    _onKilledAll();
}
} // namespace Game
