#pragma once

#include "creatures/spawning/EnemiesProvider.h"
#include "engine/object/Event.h"

namespace Game
{
class Target;

namespace Models
{
// Reports who has killed which enemy, and what enemies have killed.
class EnemiesModel : public Component
{
public:
    void EnemyKillTarget(EnemyID enemy, const Ref<Target>& target) { OnEnemyKillTarget(enemy, target); }
    void TargetKillAnimal(const Ref<Target>& target, EnemyID enemy) { OnTargetKillEnemy(target, enemy); }
    Event<EnemyID, Ref<Target>> OnEnemyKillTarget;
    Event<Ref<Target>, EnemyID> OnTargetKillEnemy;
};

// The difficulty of enemies, day by day.
class EnemiesModifierModel : public Component
{
public:
    NAMED_ENUM_IN_CLASS(Preset, FirstDay, SecondDay, ThirdDay, Default)
    class Data
    {
    public:
        float HealthScaler() const { return healthScaler; }
        float DamageScaler() const { return damageScaler; }
        float SpeedScaler() const { return speedScaler; }
        void Describe(Fields& fields);

    private:
        float healthScaler = 1;
        float damageScaler = 1;
        float speedScaler = 1;
    };

    float HealthScaler() const { return _modifier.HealthScaler(); }
    float DamageScaler() const { return _modifier.DamageScaler(); }
    float SpeedScaler() const { return _modifier.SpeedScaler(); }
    // Days without a preset change nothing.
    void ApplyPresetPerDay(int day);
    void Describe(Fields& fields) override { fields("presets", _presets); }

private:
    std::vector<Data> _presets; // from day 0
    Data _modifier;
};
} // namespace Models
} // namespace Game
