/*
 * Spawns groups of enemies, follows them through their events and reports when the last one has
 * died or a single one has despawned far away. The list enemiesGroup is the shared state: spawning
 * fills it, while deaths and despawning empty it. Fighting groups also run one routine at a time,
 * first to fight each other and then, after a hit or a death, to turn on the player. The factories
 * build a new activity from config ids at each call.
 */
#include "activities/encounters/EncounterActivities.h"

#include "core/ModelsSystem.h"
#include "core/update/CoroutineModel.h"
#include "engine/log/Log.h"

namespace Game::Encounters
{
namespace
{
Ref<Models::CoroutineModel> Routines()
{
    return Core::Model<Models::CoroutineModel>();
}

std::vector<EnemyConfig> ConfigsOf(const std::vector<EnemyActivityConfig>& ids)
{
    std::vector<EnemyConfig> configs;
    for (const EnemyActivityConfig id : ids)
        configs.push_back(EnemyConfigFactory::GetConfig(id).value());
    return configs;
}
} // namespace

void EnemiesEncounterActivity::Spawn(const Vector3& spawnPoint)
{
    enemiesGroup.clear();
    try
    {
        for (const EnemyConfig& config : configs)
        {
            const auto enemy = EnemyFactory::GetEnemy(
                PlaceOf(enemiesGroup.size(), spawnPoint), {}, config, DespawnsFarAway(), wayPoints);
            // OnDeath and OnDamage are virtual, so these pointers reach the overrides of derived
            // activities.
            enemy->OnDeath.Add(this, &EnemiesEncounterActivity::OnDeath);
            enemy->OnReceiveDamage.Add(this, &EnemiesEncounterActivity::OnDamage);
            enemy->OnFarAwayDespawn.Add(this, &EnemiesEncounterActivity::OnFarAway);
            // Added before Init, so that the handler below also despawns an enemy whose Init
            // throws.
            enemiesGroup.push_back(enemy);
            enemy->Init();
        }
    }
    catch (...)
    {
        // The qualified name bypasses overrides. FightingEnemiesActivity starts its fight only
        // after this Spawn has returned.
        EnemiesEncounterActivity::Despawn(); // never leaves half a group
        throw;
    }
}

void EnemiesEncounterActivity::Despawn()
{
    while (!enemiesGroup.empty())
    {
        // The local pointer keeps the enemy alive after it leaves the list. It leaves before
        // Despawn, so anything that call triggers finds a group without it.
        const std::shared_ptr<Enemy> enemy = enemiesGroup.back();
        enemiesGroup.pop_back();
        enemy->Despawn();
    }
}

Vector3 EnemiesEncounterActivity::position() const
{
    if (!enemiesGroup.empty())
        return enemiesGroup.front()->GetTransform().Position();
    Log::Error("Can`t get encounter Activity position");
    return {};
}

Ref<GameObject> EnemiesEncounterActivity::Creature() const
{
    return enemiesGroup.empty() ? Ref<GameObject>() : enemiesGroup.front()->GetTransform().GetGameObject();
}

void EnemiesEncounterActivity::OnDamage()
{
    for (const auto& enemy : enemiesGroup)
    {
        enemy->SetAttackPlayer(true);
        enemy->SetHaveRightToAttackPlayer(true);
    }
}

void EnemiesEncounterActivity::OnDeath(Ref<Enemy> enemy)
{
    if (enemiesGroup.size() == 1)
        OnCompleated(); // before the group is empty, because listeners need the position
    std::erase_if(enemiesGroup, [&](const auto& member) { return member.get() == enemy.Get(); });
}

void EnemiesEncounterActivity::OnFarAway()
{
    enemiesGroup.clear(); // only single enemies despawn far away
    OnFarAwayDespawned();
}

void FightingEnemiesActivity::Spawn(const Vector3& spawnPoint)
{
    receivedDamage = false;
    EnemiesEncounterActivity::Spawn(spawnPoint);
    // Started last, because Fight gets a copy of the group as it is now.
    Go(Fight(enemiesGroup));
}

void FightingEnemiesActivity::Despawn()
{
    // Stopped first, so that the routine can't give orders to despawned enemies.
    Stop();
    EnemiesEncounterActivity::Despawn();
}

// Lines the enemies up along x, one unit apart: with a spawn point at x = 10, numbers 0, 1 and 2
// stand at 10, 9 and 8.
Vector3 FightingEnemiesActivity::PlaceOf(std::size_t number, const Vector3& spawnPoint) const
{
    return spawnPoint - Vector3(static_cast<float>(number), 0, 0);
}

void FightingEnemiesActivity::Stop()
{
    Routines()->BreakeCoroutine(std::exchange(_routine, 0));
}

void FightingEnemiesActivity::Go(Routine routine)
{
    Stop();
    _routine = Routines()->InitCoroutine(std::move(routine));
}

// Takes the group by value, since enemies may die and leave enemiesGroup during the waits. Each
// member targets the first one that isn't itself: of A, B and C, A targets B, while B and C target
// A. A lone enemy gets no target. All lose the right to attack the player first, then regain it
// one by one, half a second apart.
Routine FightingEnemiesActivity::Fight(Group members)
{
    for (const auto& member : members)
        member->SetHaveRightToAttackPlayer(false);
    for (const auto& member : members)
    {
        const auto other = std::ranges::find_if(members, [&](const auto& one) { return one != member; });
        if (other != members.end())
            member->SetOverrideTarget((*other)->SelfTarget());
        member->SetHaveRightToAttackPlayer(true);
        member->SetAttackPlayer(true);
        co_await Seconds(0.5f);
    }
}

void FightingEnemiesActivity::OnDamage()
{
    // Only the first hit of a run counts; later ones would restart the turn.
    if (std::exchange(receivedDamage, true))
        return;
    for (const auto& enemy : enemiesGroup)
    {
        enemy->SetHaveRightToAttackPlayer(false);
        enemy->SetOverrideTarget({});
    }
    // Replaces Fight, which could otherwise set targets again after they were cleared above.
    Go(TurnOnPlayer());
}

Routine FightingEnemiesActivity::TurnOnPlayer()
{
    co_await Seconds(0.1f);
    // Read after the wait, so enemies that died meanwhile are left out. The copy keeps the loop
    // valid if the group changes during these calls.
    for (const auto& enemy : Group(enemiesGroup))
    {
        enemy->SetHaveRightToAttackPlayer(true);
        enemy->SetAttackPlayer(true);
    }
}

void FightingEnemiesActivity::OnDeath(Ref<Enemy> enemy)
{
    // The base removes the dead enemy first, so the check below sees only survivors. A death
    // counts as a hit: in a group of two, the first makes the survivor turn on the player and the
    // second stops the routine.
    EnemiesEncounterActivity::OnDeath(enemy);
    if (enemiesGroup.empty())
        Stop();
    else
        OnDamage();
}

std::shared_ptr<ISceneActivity> SimpleEnemyActivityFactory::GetActivity()
{
    return Share<EnemyEncounterActivity>(EnemyConfigFactory::GetConfig(EnemyConfigID).value(), canDespawnOnFarAway);
}

std::shared_ptr<ISceneActivity> EnemiesGroupActivityFactory::GetActivity()
{
    // The way points are asked for at each call, not when the factory is made.
    return Share<EnemiesEncounterActivity>(ConfigsOf(enemyConfigIDs), wayPoints());
}

std::shared_ptr<ISceneActivity> FightingEnemiesActivityFactory::GetActivity()
{
    return Share<FightingEnemiesActivity>(ConfigsOf(enemyConfigIDs));
}
} // namespace Game::Encounters
