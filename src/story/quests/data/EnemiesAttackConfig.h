#pragma once

#include "core/ids/EnemyID.h"
#include "engine/scene/Asset.h"

namespace EnemiesAttack
{
// A number of enemies of one kind in a wave.
struct SpawnData
{
    enum EnemyID EnemyID = EnemyID::skeleton_super_lite;
    int Count = 1;
    int MaxCountOnScene = 1; // how many of them may be there at the same time
    void Describe(Fields& fields);
};

struct Wave
{
    std::vector<SpawnData> Data;
    int EnemiesCount() const;
    void Describe(Fields& fields) { fields("Data", Data); }
};

// An attack on the player's base: waves that the player has to beat one after the other.
class EnemiesAttackConfig : public Asset
{
public:
    std::vector<Wave> Waves;
    float PauseBetweenWaves = 5; // seconds

    int EnemiesTotal() const { return GetEnemiesLeft(0); }
    int GetEnemiesLeft(int waveIndex) const; // in this wave and all later ones
    void Describe(Fields& fields) override;
};
} // namespace EnemiesAttack
