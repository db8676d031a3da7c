/*
 * Draws a fish's full strength, keeps what is left between 0 and that value, and reports hits and
 * changes.
 */
#include "activities/fishing/FishHealthModel.h"

#include "core/Order.h"
#include "engine/Application.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"

namespace Game::Models
{
REGISTER_TYPE(FishHealthModel, Order::Model)

void FishHealthModel::ResetHealth()
{
    Random& random = Application::Current().GetRandom();
    _fullFishHealth = _fishHealth = std::nearbyint(random.Range(_minFishHealth, _maxFishHealth));
}

void FishHealthModel::SetFishHealth(float health)
{
    health = Math::Clamp(health, 0, _fullFishHealth);
    // With 5 left, a hit of 10 gives 0 and raises the event; the next hit raises only OnDamage.
    if (std::exchange(_fishHealth, health) != health)
        OnFishHealthChanged();
}

void FishHealthModel::DoDamage(int damage)
{
    // Listeners of OnDamage already find the new strength.
    SetFishHealth(_fishHealth - static_cast<float>(damage));
    OnDamage(damage);
}

void FishHealthModel::Describe(Fields& fields)
{
    fields("_minFishHealth", _minFishHealth);
    fields("_maxFishHealth", _maxFishHealth);
    fields("FullFishHealth", _fullFishHealth);
    fields("Damage", _damage);
    fields("DamageDelay", _damageDelay);
}
} // namespace Game::Models
