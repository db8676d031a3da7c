#pragma once

#include "control/cameras/CameraShake.h"
#include "control/combat/IDamageable.h"
#include "core/ids/AudioID.h"
#include "core/pools/Cachepool.h"
#include "engine/math/Curve.h"
#include "engine/physics/Layers.h"

class Collider;

namespace Game
{
class Target;
}

namespace Game::AI
{
namespace Arborix
{
class EnemyConfig;
}

namespace Components
{
// A creature carries it, and goes up with it: by its attack, or when the barrel is hit. It spares other enemies.
class ExplosiveBarrel : public Component, public IDamageable, public Core::Pools::IResettable
{
public:
    void Explode(); // once
    void Damage(float value, Ref<GameObject> from) override;
    float MaxDamage() const;
    void ResetObject() override;
    void Describe(Fields& fields) override;

private:
    bool Reaches(const Target& target) const;
    void PushPlayer() const;
    void DamageAround() const;

    Ref<GameObject> _view;
    float force = 0; // on the player
    Sundrift::GenericShake _genericShake;
    float _shakeScale = 1;
    LayerMask _layerMask;
    float _explosionRadius = 5;
    float _maxDamage = 100;
    bool _useEnemiesConfig = false;
    Ref<Arborix::EnemyConfig> _enemyConfig;
    float _ownerDamageMultiply = 100;
    Curve _damageCoefByDistance; // 0 at the barrel, 1 at the radius
    AudioID _audioID = AudioID::Explosion;
    Ref<Collider> owner;
    bool destroy = true; // it is no longer a barrel then
    bool _exploded = false;
};
} // namespace Components
} // namespace Game::AI
