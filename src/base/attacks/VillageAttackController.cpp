/*
 * Connects the upgrade of the town hall with the waves of enemies, the notices and the attack
 * panel. An attack enters through OnStartUpgrade when it is new or through Arrive when it is
 * resumed, and both lead to Begin, which starts the spawning. Events of the spawner and the town
 * hall then lead to OnWaveComplete, Succeed or Fail. _config marks an attack as running here, and
 * Pause clears it. The active flag and the wave index live in the saved model, so they outlast a
 * pause.
 */
#include "base/attacks/EnemiesSpawnModel.h"
#include "base/attacks/VillageAttackModel.h"
#include "base/building/BuildingHealthModel.h"
#include "base/village/HouseBuilding.h"
#include "base/village/VillageBuildingModel.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/CoroutineModel.h"
#include "engine/text/Format.h"
#include "story/quests/data/EnemiesAttackConfig.h"
#include "ui/audio/AudioSystem.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/NotificationContainerViewModel.h"
#include "ui/messages/TimedNotices.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/PlayerDeathModel.h"

namespace Game::Controllers
{
using namespace Models;
using EnemiesAttack::EnemiesAttackConfig;

// Runs the attack that some upgrades of the town hall bring: the new level is reached when all waves are beaten, and
// lost when the town hall falls. The attack waits while the player is elsewhere, and then repeats the present wave.
class VillageAttackController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_playerScenesModel->OnEnvironmentLoaded, &VillageAttackController::Arrive);
        Listen(_playerScenesModel->OnEnvironmentChange, &VillageAttackController::Pause);
        Listen(_villageAttackModel->OnStartTownHallUpgrade, &VillageAttackController::OnStartUpgrade);
        Listen(_villageAttackModel->OnWaveComplete, &VillageAttackController::OnWaveComplete);
        Listen(_enemiesSpawnModel->OnAllEnemiesDestroyed, &VillageAttackController::Succeed);
        Listen(_enemiesSpawnModel->OnEnemyDestroyed, &VillageAttackController::OnEnemyDestroyed);
        Listen(_playerDeathModel->OnPreRevival, &VillageAttackController::ReopenPanel);
        Listen(_playerDeathModel->OnRevivalPrelim, &VillageAttackController::ReopenPanel);
        // If the scene is already there, its loaded event may have passed, so the arrival is
        // handled at once.
        if (!_playerScenesModel->SceneLoading())
            Arrive();
    }
    // The saved flag stays set, so a later Arrive can take the attack up again.
    void Disable() override { Pause(); }

private:
    static constexpr float noticeSeconds = 3;

    // Resumes a saved attack if the town hall is still being upgraded and has a config for its
    // level. Otherwise it clears what is left: the active flag, and an upgrade that was waiting
    // for an attack.
    void Arrive()
    {
        const Ref<HouseBuilding>& townhall = _villageBuildingModel->Townhall();
        if (!_playerScenesModel->PlayerIsOnMainLocation() || _config)
            return;
        // An upgrade without a timer is one that the attack has to complete; one with a timer is
        // left alone here.
        const bool isBuilt = townhall && townhall->IsBuildingProcess() && !townhall->IsTimerUpgrade();
        const auto config = isBuilt ? _villageAttackModel->GetEnemiesAttackConfig(townhall->Level()) : nullptr;
        if (_villageAttackModel->AttackModeActive() && config)
            return Begin(config);
        if (_villageAttackModel->AttackModeActive())
            _villageAttackModel->SetAttackModeActive(false);
        if (isBuilt)
            townhall->BreakBuildingProcess(); // nothing could complete it any more
    }

    void OnStartUpgrade()
    {
        const Ref<HouseBuilding>& townhall = _villageBuildingModel->Townhall();
        if (!townhall || _config)
            return;
        // The level is still the one before the upgrade, which is how the configs are keyed.
        const auto config = _villageAttackModel->GetEnemiesAttackConfig(townhall->Level());
        // Without an attack, the building process is started with true and this controller takes
        // no further part.
        if (!config)
            return townhall->StartBuildingProcess(true);
        _villageAttackModel->SetAttackModeActive(true);
        // Must come before Begin, which counts the enemies and starts spawning from the saved
        // wave.
        _villageAttackModel->SetWaveIndex(0);
        const Ref<BuildingHealthModel> health = townhall->GetComponent<BuildingHealthModel>();
        // Only a new attack starts with a fully repaired town hall; one that is resumed by Arrive
        // keeps the health it has.
        health->SetHealth(health->HealthMax());
        townhall->StartBuildingProcess(false);
        Begin(config);
    }

    // Needs a town hall and a config that isn't null. The listeners, the count and _config are
    // ready before the spawn session starts, so that nothing it reports is missed. The panel waits
    // until the time of the first notice is over.
    void Begin(const Ref<EnemiesAttackConfig>& config)
    {
        _config = config;
        _townhall = _villageBuildingModel->Townhall();
        _townhallHealth = _townhall->GetComponent<BuildingHealthModel>();
        _townhall->OnCompleteBuildingProcess.Add(this, &VillageAttackController::OnCompleteByOthers);
        _townhallHealth->OnDeath.Add(this, &VillageAttackController::Fail);
        CountEnemies();
        Notify(_localizationModel->GetString(LocalizationKeyID::InGameNotif_ShipAttackStart), noticeSeconds);
        _audioSystem->PlayOnce(AudioID::WaveStart);
        OpenPanelAfter(noticeSeconds);
        _enemiesSpawnModel->StartSpawnSession(config);
    }
    // Stops watching the town hall.
    void Pause()
    {
        // Clearing _config while testing it makes a second call do nothing, for example when
        // Disable follows Fail.
        if (!std::exchange(_config, nullptr))
            return;
        // _townhall itself is kept, because Succeed and Fail still use it after Pause.
        _townhall.Remove(&HouseBuilding::OnCompleteBuildingProcess, this, &VillageAttackController::OnCompleteByOthers);
        _townhallHealth.Remove(&BuildingHealthModel::OnDeath, this, &VillageAttackController::Fail);
        ClosePanel();
    }

    void CountEnemies()
    {
        _villageAttackModel->EnemiesTotal = _config->EnemiesTotal();
        // Counted from the present wave on, so a resumed attack shows that wave as complete again.
        _villageAttackModel->EnemiesLeft = _config->GetEnemiesLeft(_villageAttackModel->WaveIndex());
    }
    void OnEnemyDestroyed(Ref<DeathController>) { --_villageAttackModel->EnemiesLeft; }

    void OnWaveComplete()
    {
        if (!_config)
            return;
        CountEnemies(); // enemies that couldn't be spawned were not counted down
        // The index already points to the next wave and counts from 0. After the first of three
        // waves it is 1, and the notice says "(2/3)".
        const int wave = _villageAttackModel->WaveIndex() + 1;
        const int count = static_cast<int>(_config->Waves.size());
        // After the last of three waves this is 4, so no new wave is announced; Succeed ends the
        // attack when the spawner reports that all enemies are destroyed.
        if (wave > count)
            return;
        ClosePanel();
        Notify(
            Text::Format(
                "{0} ({1}/{2})", _localizationModel->GetString(LocalizationKeyID::InGameNotif_ShipAttackNewWave), wave,
                count),
            _config->PauseBetweenWaves);
        // The panel stays closed during the pause, while the notice is shown, and comes back for
        // the wave.
        OpenPanelAfter(_config->PauseBetweenWaves);
        _audioSystem->PlayOnce(AudioID::WaveDefeate);
    }

    void Succeed()
    {
        if (!_config)
            return;
        // Must come before CompleteBuildingProcess: with the listener removed, the completion
        // can't come back through OnCompleteByOthers.
        Pause();
        _villageAttackModel->SetAttackModeActive(false);
        Notify(_localizationModel->GetString(LocalizationKeyID::InGameNotif_ShelterAttackCompleted), noticeSeconds);
        _townhall->CompleteBuildingProcess();
        _villageAttackModel->TownHallUpgradeCompleated();
    }
    // The building process ended by another way than the attack. The spawning has to be stopped
    // here, since Succeed expects the enemies to be gone already. Should stopping itself report
    // that all are destroyed, the check of _config lets only one call of Succeed through.
    void OnCompleteByOthers(Ref<HouseBuilding>)
    {
        _enemiesSpawnModel->StopSpawnSession();
        Succeed();
    }
    void Fail()
    {
        // With _config cleared first, a report of destroyed enemies that came from stopping the
        // session below could not turn the defeat into a success.
        Pause();
        _villageAttackModel->SetAttackModeActive(false);
        _notifications->Show(
            PriorityID::Wave, ViewConfigID::SpawnWaveInfo,
            Share<Views::ObjectiveInfoViewControllerData>(
                _villageAttackModel->AttackFailedIcon(),
                _localizationModel->GetString(LocalizationKeyID::InGameNotif_ShipAttackFailed), noticeSeconds));
        _townhall->BreakBuildingProcess();
        _enemiesSpawnModel->StopSpawnSession();
        _villageAttackModel->TownHallUpgradeFailed();
    }

    void Notify(const std::string& text, float seconds)
    {
        _notifications->Show(
            PriorityID::Wave, ViewConfigID::AttackSessionCompleted,
            Share<Views::AttackSessionCompletedControllerData>(text, seconds));
    }

    void ReopenPanel()
    {
        if (!_config)
            return;
        // Also cancels an opening that is still waiting, so that both revival events in a row
        // leave one panel and not two.
        ClosePanel();
        OpenPanelAfter(0);
    }
    // Keeps the number of the routine, so that ClosePanel can stop it before the panel appears.
    void OpenPanelAfter(float seconds) { _opening = _coroutineModel->InitCoroutine(OpenPanel(seconds)); }
    Routine OpenPanel(float seconds)
    {
        co_await Seconds(seconds);
        _panel = _viewsSystem->Show(ViewConfigID::ShelterAttackModeConfig);
    }
    // Covers both states: a panel that is still waiting to open is cancelled, and one that is
    // shown is hidden. Both members are reset, so it can be called again without a panel.
    void ClosePanel()
    {
        _coroutineModel->BreakeCoroutine(std::exchange(_opening, 0));
        if (const Ref<Views::IView> panel = std::exchange(_panel, nullptr))
            _viewsSystem->Hide(panel);
    }

    Injected<VillageAttackModel> _villageAttackModel;
    Injected<VillageBuildingModel> _villageBuildingModel;
    Injected<EnemiesSpawnModel> _enemiesSpawnModel;
    Injected<PlayerScenesModel> _playerScenesModel;
    Injected<PlayerDeathModel> _playerDeathModel;
    Injected<NotificationContainerViewModel> _notifications;
    Injected<LocalizationModel> _localizationModel;
    Injected<CoroutineModel> _coroutineModel;
    Injected<AudioSystem> _audioSystem;
    Injected<Views::ViewsSystem> _viewsSystem;

    Ref<EnemiesAttackConfig> _config; // of the attack that is running in this scene, or none
    Ref<HouseBuilding> _townhall;
    Ref<BuildingHealthModel> _townhallHealth;
    // Null until the routine has opened the panel, and again after ClosePanel.
    Ref<Views::IView> _panel;
    int _opening = 0; // the routine that opens the panel
};
REGISTER_TYPE(VillageAttackController)
} // namespace Game::Controllers
