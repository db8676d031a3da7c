#pragma once

#include "core/pools/Cachepool.h"
#include "creatures/AnimalsModel.h"
#include "creatures/damage/CreatureDamageReceiver.h"
#include "creatures/enemies/EnemyContext.h"
#include "creatures/spawning/EnemiesProvider.h"

namespace Game::AI::Arborix
{
// Takes the hits on an enemy with a tree, and sends the tree "DamageRecived" and finally "Death". A dead enemy can't be
// hit, and the player can search it for loot.
class EnemyDamageReciver : public Behaviours::CreatureDamageReceiver,
                           public IEnemyDamageReciver,
                           public Core::Pools::IResettable
{
public:
    enum EnemyType EnemyType() const { return _enemyType; }
    Event<Ref<EnemyDamageReciver>> OnReceiveDamage; // after each hit, also the last

    void Damage(float value, Ref<GameObject> from) override;
    void ResetObject() override;
    void Describe(Fields& fields) override;

protected:
    void Fall() override;
    void OnHit(const Ref<Target>& attacker) override;
    void OnKilled(const Ref<Target>& attacker) override;

private:
    Ref<GameObject> _hitBox;
    Ref<GameObject> _collider; // may be none, like the loot
    Ref<Component> _nawMeshAgent;
    Ref<BehaviourTree> _behaviourTree;
    Ref<GameObject> _lootObject;
    enum EnemyType _enemyType = EnemyType::Enemy;
};
} // namespace Game::AI::Arborix
