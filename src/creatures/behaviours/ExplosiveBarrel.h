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
// Carried by a creature. It explodes with the creature when it attacks or the barrel is hit, and spares other enemies.
class ExplosiveBarrel : public Component, public IDamageable, public Core::Pools::IResettable
{
public:
    void Explode(); // only the first call counts
    void Damage(float value, Ref<GameObject> from) override;
    float MaxDamage() const;
    void ResetObject() override;
    void Describe(Fields& fields) override;

private:
    bool Reaches(const Target& target) const;
    void PushPlayer() const;
    void DamageAround() const;

    Ref<GameObject> _view;
    float force = 0; // the push on the player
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
    bool destroy = true; // destroys the barrel when it explodes
    bool _exploded = false;
};
} // namespace Components
} // namespace Game::AI
