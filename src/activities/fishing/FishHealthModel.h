#pragma once

#include "engine/scene/Component.h"

namespace Game::Models
{
// How much strength the hooked fish has left.
class FishHealthModel : public Component
{
public:
    void ResetHealth(); // for another fish; raises no event
    void DoDamage(int damage);

    float FishHealth() const { return _fishHealth; }
    void SetFishHealth(float health);
    float FullFishHealth() const { return _fullFishHealth; }
    float Damage() const { return _damage; }           // of a hit at the best tension
    float DamageDelay() const { return _damageDelay; } // seconds between hits

    Event<> OnFishHealthChanged;
    Event<int> OnDamage; // raised even if the damage is 0

    void Describe(Fields& fields) override;

private:
    float _minFishHealth = 50;
    float _maxFishHealth = 150;
    float _fullFishHealth = 100;
    float _damage = 10;
    float _damageDelay = 1;
    float _fishHealth = 0;
};
} // namespace Game::Models
