/*
 * Keeps the saved progress of the attack and finds the config for a level of the town hall.
 * Progress is changed through the setters, which follow the write with ChangeData; writing to the
 * data directly would leave that out.
 */
#include "base/attacks/VillageAttackModel.h"

#include "core/EditorGameSettings.h"
#include "core/Order.h"
#include "story/quests/data/EnemiesAttackConfig.h"

namespace Game::Models
{
REGISTER_TYPE(VillageAttackModel, Order::Model)
REGISTER_TYPE_AS("VillageAttackModel.Data", VillageAttackModel::Data)

void VillageAttackModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("AttackModeActive", AttackModeActive);
    fields("WaveIndex", WaveIndex);
    if (fields.IsReading())
        WaveIndex = std::max(WaveIndex, 0); // a damaged save may hold any number
}

void VillageAttackModel::SetAttackModeActive(bool isActive)
{
    _data->AttackModeActive = isActive;
    _data->ChangeData();
}

void VillageAttackModel::SetWaveIndex(int waveIndex)
{
    _data->WaveIndex = waveIndex;
    _data->ChangeData();
}

void VillageAttackModel::SetWaveCompleated()
{
    // The index has to move before the event: VillageAttackController reads it in its handler to
    // count the enemies that are left.
    SetWaveIndex(WaveIndex() + 1);
    OnWaveComplete();
}

bool VillageAttackModel::HasEnemiesAttackConfigForLevel(int level) const
{
    const auto* const config = _enemiesAttackConfigs.Find(level);
    // A level that is listed with an empty reference counts as having no config.
    return config && *config;
}

Ref<EnemiesAttack::EnemiesAttackConfig> VillageAttackModel::GetEnemiesAttackConfig(int level) const
{
    // The debug config replaces the table for any level, even one that has no entry.
    if (EditorGameSettings::Instance()->UseDebugEnemiesForBaseProtection())
        return _debugEnemyConfig;
    const auto* const config = _enemiesAttackConfigs.Find(level);
    return config ? *config : nullptr;
}

void VillageAttackModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("enemiesAttackConfigs", _enemiesAttackConfigs);
    fields("debugEnemyConfig", _debugEnemyConfig);
    fields("AttackFailedIcon", _attackFailedIcon);
}
} // namespace Game::Models
