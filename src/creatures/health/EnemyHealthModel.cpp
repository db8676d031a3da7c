/*
 * Keeps one creature's health and works out its maximum from a kraken config, a creature config or
 * a plain number. Damage, a reset and a direct call all end in SetHealth, which writes the data,
 * tells the listeners and then handles death.
 */
#include "creatures/health/EnemyHealthModel.h"

#include "core/ModelsSystem.h"
#include "creatures/enemies/EnemiesModel.h"
#include "creatures/enemies/EnemyContext.h"
#include "engine/log/Log.h"
#include "engine/scene/GameEvent.h"
#include "engine/time/Time.h"

namespace Game::Models
{
REGISTER_TYPE(EnemyHealthModel)

void EnemyHealthModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("Health", Health);
}

float EnemyHealthModel::HealthMax() const
{
    if (_useConfig && _useKrakenConfig && _krakenConfig)
        return _krakenConfig->MaxHealth(); // it begins with the same health on each day
    // Until Configurate has delivered a kraken config, a kraken falls through to here and gets
    // _healthMax times the scaler, for example 100 * 1.5 = 150.
    float max = _healthMax;
    if (_useConfig && !_useKrakenConfig && _config)
        max = _config->Health();
    if (!_modifier)
        _modifier = Core::Model<EnemiesModifierModel>();
    return max * _modifier->HealthScaler();
}

void EnemyHealthModel::SetHealth(float health)
{
    // Read before the write, so that _deathTime marks the step from alive to dead; a further hit
    // on a dead creature leaves it as it is.
    const bool wasDead = IsDead();
    _data->WriteData([&] { _data->Health = health; });
    if (IsDead() && !wasDead)
        _deathTime = Time::Now();
    OnChangeHealth();
    if (!IsDead())
        return;
    OnDeath();
    if (_gameEventOnDeath)
        _gameEventOnDeath->Raise();
}

void EnemyHealthModel::Configurate(const Ref<AI::Behaviours::Kraken::KrakenConfig>& config)
{
    if (_useConfig && _useKrakenConfig)
        _krakenConfig = config;
    else
        Log::Error("Can`t configure health. Check settings");
}

void EnemyHealthModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_healthMax", _healthMax);
    fields("_useConfig", _useConfig);
    fields("_useKrakenConfig", _useKrakenConfig);
    fields("_config", _config);
    fields("_krakenConfig", _krakenConfig);
    fields("_gameEventOnDeath", _gameEventOnDeath);
}
} // namespace Game::Models
