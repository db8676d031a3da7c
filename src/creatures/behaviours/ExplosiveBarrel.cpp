/*
 * Blows up a barrel once, when it is told to or when it is damaged. Explode hides the view, plays
 * the effects, pushes the player, hurts what stands around and finally hurts the carrier.
 * ResetObject makes the barrel ready to explode again. The push and the damage both fade by the
 * same curve and both ask Reaches whether something shields the target.
 */
#include "creatures/behaviours/ExplosiveBarrel.h"

#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "creatures/enemies/EnemyContext.h"
#include "creatures/Target.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "ui/audio/AudioSystem.h"

namespace Game::AI::Components
{
REGISTER_TYPE(ExplosiveBarrel)

float ExplosiveBarrel::MaxDamage() const
{
    return _useEnemiesConfig && _enemyConfig ? _enemyConfig->AttackDamage() : _maxDamage;
}

// The amount is ignored, so even a hit of 0 sets the barrel off.
void ExplosiveBarrel::Damage(float, Ref<GameObject>)
{
    Explode();
}

void ExplosiveBarrel::ResetObject()
{
    _exploded = false;
    _view->SetActive(true);
}

void ExplosiveBarrel::Explode()
{
    // The flag must be set before any damage is dealt. A second barrel caught in the blast
    // explodes at once and may hit this one in turn, and that call has to end here.
    if (std::exchange(_exploded, true))
        return;
    _view->SetActive(false);
    const Vector3 position = GetTransform().Position();
    AudioSystem::Instance()->PlayOnce(_audioID, position);
    if (const auto pools = Core::Pools::Cachepool::Instance())
        pools->GetObjectFromPool("BigExplosion", position, glm::identity<Quaternion>(), {});
    PushPlayer();
    _genericShake.Shake(_shakeScale);
    DamageAround();
    const Ref<GameObject> carrier = owner ? Ref<GameObject>(owner->GetGameObject()) : nullptr;
    // The carrier is left out of DamageAround and gets its share here, whatever the distance. With
    // the default values that is 100 * 100 = 10000.
    if (const auto damageable = carrier ? carrier->GetComponent<IDamageable>() : nullptr)
        damageable->Damage(MaxDamage() * _ownerDamageMultiply, carrier);
    if (destroy)
        Destroy(this);
}

// Walls protect from the blast.
bool ExplosiveBarrel::Reaches(const Target& target) const
{
    // Sight is measured from the carrier if there is one, though the distances for push and damage
    // start at the barrel.
    return IsExposed(target, owner ? owner->GetTransform().Position() : GetTransform().Position());
}

void ExplosiveBarrel::PushPlayer() const
{
    const auto player = Core::Model<Sundrift::PlayerEventHandler>();
    const Ref<Target> target = player->GetComponent<Target>();
    if (target && !Reaches(*target))
        return;
    const Vector3 at = player->GetTransform().Position();
    const Vector3 position = GetTransform().Position();
    // Taking the player's own height keeps the push level. At 3 from the barrel with a radius of
    // 5, the curve is read at 0.6.
    const Vector3 way = at - Vector3(position.x, at.y, position.z);
    player->AddImpact(
        Math::Normalize(way), _damageCoefByDistance.Evaluate(glm::length(way) / _explosionRadius) * force);
}

void ExplosiveBarrel::DamageAround() const
{
    const Vector3 position = GetTransform().Position();
    const Ref<GameObject> carrier = owner ? Ref<GameObject>(owner->GetGameObject()) : nullptr;
    for (const Ref<Collider>& collider : Physics::OverlapSphere(position, _explosionRadius, _layerMask))
    {
        if (!collider || collider == owner || &collider->GetGameObject() == &GetGameObject())
            continue;
        const GameObject& object = collider->GetGameObject();
        const Ref<IDamageable> damageable = object.GetComponentInParent<IDamageable>();
        if (!damageable)
            continue;
        const Ref<Target> target = object.GetComponentInParent<Target>();
        if (target && !Reaches(*target))
            continue;
        const Vector3 way = collider->GetTransform().Position() - position;
        // The squared distance over the squared radius: at half the radius the curve is read at
        // 0.25.
        const float share = glm::dot(way, way) / (_explosionRadius * _explosionRadius);
        float damage = _damageCoefByDistance.Evaluate(share) * MaxDamage();
        // Enemies have a factor of 0 here, which is how they are spared. Objects without a Target
        // take the full value of the curve.
        if (target)
            damage = EnemiesAttackModificators::GetDamageForTarget(target->ID(), damage);
        damageable->Damage(damage, carrier);
    }
}

void ExplosiveBarrel::Describe(Fields& fields)
{
    fields("_view", _view);
    fields("force", force);
    fields("_genericShake", _genericShake);
    fields("_shakeScale", _shakeScale);
    fields("_layerMask", _layerMask);
    fields("_explosionRadius", _explosionRadius);
    fields("_maxDamage", _maxDamage);
    fields("_useEnemiesConfig", _useEnemiesConfig);
    fields("_enemyConfig", _enemyConfig);
    fields("_ownerDamageMultiply", _ownerDamageMultiply);
    fields("_damageCoefByDistance", _damageCoefByDistance);
    fields("_audioID", _audioID);
    fields("owner", owner);
    fields("destroy", destroy);
}
} // namespace Game::AI::Components
