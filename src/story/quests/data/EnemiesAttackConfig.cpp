/*
 * Adds up the enemies of an attack in two steps, first the counts within a wave and then the waves
 * from a given one to the last.
 */
#include "story/quests/data/EnemiesAttackConfig.h"

#include <numeric>

namespace EnemiesAttack
{
REGISTER_TYPE(EnemiesAttackConfig)

void SpawnData::Describe(Fields& fields)
{
    fields("EnemyID", EnemyID);
    fields("Count", Count);
    fields("MaxCountOnScene", MaxCountOnScene);
}

int Wave::EnemiesCount() const
{
    return std::accumulate(
        Data.begin(), Data.end(), 0, [](int count, const SpawnData& data) { return count + data.Count; });
}

int EnemiesAttackConfig::GetEnemiesLeft(int waveIndex) const
{
    // This check also makes EnemiesTotal return 0 without waves. With waves of 5, 3 and 2 enemies,
    // index 1 gives 3 + 2 = 5.
    if (waveIndex < 0 || waveIndex >= static_cast<int>(Waves.size()))
        return 0;
    return std::accumulate(
        Waves.begin() + waveIndex, Waves.end(), 0,
        [](int count, const Wave& wave) { return count + wave.EnemiesCount(); });
}

void EnemiesAttackConfig::Describe(Fields& fields)
{
    fields("Waves", Waves);
    fields("PauseBetweenWaves", PauseBetweenWaves);
}
} // namespace EnemiesAttack
