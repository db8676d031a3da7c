#pragma once

#include "engine/object/Table.h"
#include "persistence/InitableModel.h"

namespace EnemiesAttack
{
class EnemiesAttackConfig;
}

namespace Game::Models
{
// The attack that raising the town hall sets off. It is saved, so that it goes on after a restart.
class VillageAttackModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool AttackModeActive = false;
        int WaveIndex = 0;
        void Describe(Fields& fields) override;
    };

    bool AttackModeActive() const { return _data->AttackModeActive; }
    void SetAttackModeActive(bool isActive);
    int WaveIndex() const { return _data->WaveIndex; } // the present wave
    void SetWaveIndex(int waveIndex);
    void SetWaveCompleated();

    // The numbers on the panel of the attack.
    int EnemiesLeft = 0;
    int EnemiesTotal = 0;
    const std::string& AttackFailedIcon() const { return _attackFailedIcon; }

    // `level` is that of the town hall before the upgrade; 0: not built. Without a config, no attack comes.
    bool HasEnemiesAttackConfigForLevel(int level) const;
    Ref<EnemiesAttack::EnemiesAttackConfig> GetEnemiesAttackConfig(int level) const;

    void StartTownHallUpgrade() { OnStartTownHallUpgrade(); } // after the player has paid
    void TownHallUpgradeCompleated() { OnTownHallUpgradeCompleated(); }
    void TownHallUpgradeFailed() { OnTownHallUpgradeFailed(); }
    Event<> OnStartTownHallUpgrade;
    Event<> OnWaveComplete; // WaveIndex already gives the next wave
    Event<> OnTownHallUpgradeCompleated;
    Event<> OnTownHallUpgradeFailed;

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
    Dictionary<int, Ref<EnemiesAttack::EnemiesAttackConfig>> _enemiesAttackConfigs;
    Ref<EnemiesAttack::EnemiesAttackConfig> _debugEnemyConfig; // for all levels, if a developer's flag says so
    std::string _attackFailedIcon;
};
} // namespace Game::Models
