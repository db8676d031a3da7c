/*
 * Runs an attack wave by wave and reports its progress to the spawn model. One routine walks
 * through the waves, and starts a further routine for each kind of enemy in a wave. They meet in a
 * shared counter of enemies left, which deaths and failed spawns lower; at zero the wave is over.
 * Each routine carries the number of its session and gives up after a wait if that number is no
 * longer current, so stopping an attack takes no more than changing _session.
 */
#include "base/attacks/EnemiesSpawnModel.h"
#include "base/attacks/VillageAttackModel.h"
#include "control/player/ScenePoints.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "core/extensions/Extensions.h"
#include "core/pools/Cachepool.h"
#include "core/update/CoroutineModel.h"
#include "creatures/death/DeathController.h"
#include "creatures/enemies/EnemiesGroup.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/spawning/Initable.h"
#include "engine/log/Log.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "story/quests/data/EnemiesAttackConfig.h"
#include "world/environment/ObjectsLODGroup.h"

namespace Game::Controllers
{
using namespace Models;
using Core::Pools::Cachepool;
using EnemiesAttack::EnemiesAttackConfig;
using EnemiesAttack::SpawnData;

// Sends the waves of an attack, one after the other. Its routines belong to a session, and end when another session
// begins.
class EnemiesSpawnController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        using Self = EnemiesSpawnController;
        Listen(_enemiesSpawnModel->OnStartSpawnSession, &Self::Start);
        Listen(_enemiesSpawnModel->OnStopSpawnSession, &Self::Stop);
        Listen(_playerScenesModel->OnEnvironmentChange, &Self::Leave);
        Listen(_playerScenesModel->OnEnvironmentLoaded, &Self::ForgetPoints);
    }

private:
    static constexpr int none = 0;

    void Start(Ref<EnemiesAttackConfig> config)
    {
        // Sends the enemies of an unfinished session back to the pool before the new one begins.
        Leave();
        // Numbers are not reused. If session 1 is stopped and session 2 starts while a routine of
        // session 1 still sleeps, that routine wakes, compares 1 with 2 and ends.
        _session = ++_lastSession;
        _config = config;
        _coroutineModel->InitCoroutine(RunWaves(_session));
    }
    void Stop()
    {
        _session = none;
        // TakeEnemies has already detached OnDeath, so these deaths neither change the counters
        // nor reach the model as destroyed enemies.
        for (const Ref<DeathController>& enemy : TakeEnemies())
            enemy->GetGameObject().GetComponentInChildren<EnemyHealthModel>()->SetHealth(0);
    }
    // The player leaves the scene, and the enemies don't follow.
    void Leave()
    {
        _session = none;
        for (const Ref<DeathController>& enemy : TakeEnemies())
            Cachepool::Instance()->ReturnObjectToPool(enemy->GetGameObject());
    }
    // The points belong to the scene that was left; the next spawn searches the new scene.
    void ForgetPoints() { _scenePoints = nullptr; }

    std::vector<Ref<DeathController>> TakeEnemies()
    {
        // The list is emptied before anything else happens, so the caller works on its own copy.
        // Enemies whose objects no longer exist are dropped from it.
        std::vector<Ref<DeathController>> enemies = std::exchange(_currentWaveEnemies, {});
        std::erase_if(enemies, [](const Ref<DeathController>& enemy) { return !enemy; });
        for (const Ref<DeathController>& enemy : enemies)
            Release(*enemy);
        return enemies;
    }

    Routine RunWaves(int session)
    {
        // The index comes from the model, so an attack begins at whichever wave the model holds.
        // It must have moved on once SetWaveCompleated returns, or the same wave would run again.
        while (_villageAttackModel->WaveIndex() < static_cast<int>(_config->Waves.size()))
        {
            StartWave(session);
            while (_session == session && _enemiesLeftInActiveWave > 0)
                co_await NextFrame();
            if (_session != session)
                co_return;
            Log::Info("Wave process done");
            _villageAttackModel->SetWaveCompleated();
            // The pause comes only between waves: with three waves there are two pauses, and the
            // end is reported right after the last.
            if (_villageAttackModel->WaveIndex() < static_cast<int>(_config->Waves.size()))
                co_await Seconds(_config->PauseBetweenWaves);
            // The session may have ended during the pause, or in response to the completed wave.
            if (_session != session)
                co_return;
        }
        // Cleared before the report, so that a listener may start the next session at once without
        // its number being overwritten here.
        _session = none;
        Log::Info("Global process done");
        _enemiesSpawnModel->AllEnemiesDestroyed();
    }

    void StartWave(int session)
    {
        _enemiesSpawnModel->WaveStart();
        const EnemiesAttack::Wave& wave = _config->Waves[static_cast<std::size_t>(_villageAttackModel->WaveIndex())];
        _currentWaveEnemies.clear();
        _aliveCountByEnemyID.clear();
        // Set before the routines start, as a failed spawn lowers it immediately. It has to equal
        // the sum of Count over wave.Data: with counts of 4 and 6, two failures and eight deaths
        // bring 10 down to 0. A larger number would keep the wave from ending.
        _enemiesLeftInActiveWave = wave.EnemiesCount();
        for (const SpawnData& data : wave.Data)
            _coroutineModel->InitCoroutine(Spawn(session, data));
    }

    // The data is taken by value, so the routine keeps its own copy across its waits.
    Routine Spawn(int session, SpawnData data)
    {
        for (int spawned = 0; spawned < data.Count; ++spawned)
        {
            // Waits while enough enemies of this kind are alive, and looks again every second.
            // With Count 5 and a limit of 2, two come at once and the others as places become
            // free. A limit below 1 is treated as 1, since 0 would block the routine for good.
            // Entries with the same EnemyID share the count.
            while (_session == session && _aliveCountByEnemyID[data.EnemyID] >= std::max(data.MaxCountOnScene, 1))
                co_await Seconds(1);
            if (_session != session)
                co_return;
            if (!TrySpawn(data.EnemyID))
                --_enemiesLeftInActiveWave; // an enemy that can't be spawned must not hold up the attack
        }
        Log::Info("Spawn process done");
    }

    bool TrySpawn(EnemyID enemyID)
    {
        if (!_scenePoints)
            _scenePoints = SceneManager::Current().FindObjectOfType<ScenePoints>();
        const Ref<GameObject> enemy =
            _scenePoints && !_scenePoints->Points().empty()
                ? Cachepool::Instance()->GetObjectFromPool(
                      NameOf(enemyID), Application::Current().GetRandom().Element(_scenePoints->Points())->Position(),
                      glm::identity<Quaternion>(), {})
                : nullptr;
        // Covers a scene without points as well as a pool that returns nothing.
        if (!enemy)
        {
            Log::Error("No place or pool for an attacker: " + std::string(NameOf(enemyID)));
            return false;
        }
        ++_aliveCountByEnemyID[enemyID];
        ObjectsLODGroup::KeepAwake(*enemy); // also while the player is far away
        if (const auto context = enemy->GetComponentInChildren<AI::Arborix::EnemyContext>(true))
            context->SetAttackShelter(true);
        enemy->GetComponentInChildren<Initable>(true)->Init(true);

        DeathController& death = Extensions::SafeActivateComponent<DeathController>(*enemy);
        death.Init(enemy->GetComponentInChildren<IHealth>(), enemyID);
        // Pooled enemies are used again, so this must be paired with the Remove in Release.
        death.OnDeathAction.Add(this, &EnemiesSpawnController::OnDeath);
        Extensions::SafeActivateComponent<Signalwork::EnemiesGroup>(*enemy).SetRuntimeSet(
            _enemiesSpawnModel->EnemiesRuntimeSet());
        // Listed before the model is told, so that a listener that stops the session also catches
        // this enemy.
        _currentWaveEnemies.emplace_back(&death);
        _enemiesSpawnModel->EnemySpawned(&death);
        return true;
    }

    // The enemy goes back to the pool, and may take no part in an attack when it is used again.
    void Release(DeathController& enemy)
    {
        enemy.OnDeathAction.Remove(this, &EnemiesSpawnController::OnDeath);
        enemy.GetComponent<Signalwork::EnemiesGroup>()->SetRuntimeSet({});
    }
    void OnDeath(Ref<DeathController> enemy)
    {
        // The enemy leaves the list and the counters before the model hears of it, so a listener
        // that stops the session won't handle it a second time.
        Release(*enemy);
        std::erase(_currentWaveEnemies, enemy);
        --_aliveCountByEnemyID[enemy->EnemyID()];
        --_enemiesLeftInActiveWave;
        _enemiesSpawnModel->EnemyDestroyed(enemy);
    }

    Injected<EnemiesSpawnModel> _enemiesSpawnModel;
    Injected<VillageAttackModel> _villageAttackModel;
    Injected<PlayerScenesModel> _playerScenesModel;
    Injected<CoroutineModel> _coroutineModel;

    int _session = none; // the one that is running
    int _lastSession = none;
    Ref<EnemiesAttackConfig> _config;
    // Includes enemies that have yet to appear, so a moment with nobody alive doesn't end the
    // wave.
    int _enemiesLeftInActiveWave = 0;
    std::vector<Ref<DeathController>> _currentWaveEnemies; // alive
    std::map<EnemyID, int> _aliveCountByEnemyID;
    Ref<ScenePoints> _scenePoints;
};
REGISTER_TYPE(EnemiesSpawnController)
} // namespace Game::Controllers
