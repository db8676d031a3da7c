#pragma once

#include "core/IHealth.h"
#include "core/pools/Cachepool.h"
#include "creatures/kraken/KrakenConfig.h"
#include "persistence/DataBase.h"

#include <limits>

class GameEvent;

namespace Game
{
namespace AI::Arborix
{
class EnemyConfig;
}

namespace Models
{
class EnemiesModifierModel;

// The health of one creature, which is never saved. The day's difficulty raises its maximum; an ObjectResetter fills it
// up when the creature is spawned.
class EnemyHealthModel : public Component,
                         public IHealth,
                         public Core::Pools::IResettable,
                         public AI::Behaviours::Kraken::IKrakenConfigurable
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        float Health = 0;
        void Describe(Fields& fields) override;
    };

    // The health of all active creatures, including dead ones.
    static const std::vector<Ref<EnemyHealthModel>>& All() { return _all; }

    bool IsDead() const override { return Health() <= 0; }
    float Health() const override { return _data->Health; }
    float HealthMax() const override;
    void AdjustHealth(float adjustment) override { SetHealth(Health() + adjustment); }
    void SetHealth(float health) override;          // not limited to 0 and the maximum
    double DeathTime() const { return _deathTime; } // of the last death

    void ResetObject() override { SetHealth(HealthMax()); }
    void Configurate(const Ref<AI::Behaviours::Kraken::KrakenConfig>& config) override;
    void OnEnable() override { _all.emplace_back(this); }
    void OnDisable() override { std::erase(_all, Ref<EnemyHealthModel>(this)); }
    void Describe(Fields& fields) override;

private:
    static inline std::vector<Ref<EnemyHealthModel>> _all;

    std::shared_ptr<Data> _data = Share<Data>();
    float _healthMax = 100; // without a config
    bool _useConfig = false;
    bool _useKrakenConfig = false;
    Ref<AI::Arborix::EnemyConfig> _config;
    Ref<AI::Behaviours::Kraken::KrakenConfig> _krakenConfig;
    Ref<GameEvent> _gameEventOnDeath;
    double _deathTime = std::numeric_limits<double>::lowest();
    mutable Ref<EnemiesModifierModel> _modifier;
};
} // namespace Models
} // namespace Game
