/*
 * Turns hits on an enemy into tree events, loot and reports of kills. Damage turns away hits on
 * the dead, leaves the rest to the base class and then raises OnReceiveDamage, while OnHit, Fall
 * and OnKilled add what these enemies need. Fall takes away what can be hit and brings out the
 * loot object, and ResetObject reverses that for the next use. The listener passes the event on to
 * calls bound in scene data.
 */
#include "creatures/enemies/EnemyDamageReciver.h"

#include "core/ModelsSystem.h"
#include "creatures/enemies/EnemiesModel.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/Target.h"
#include "engine/math/Math.h"
#include "engine/time/Time.h"
#include "services/statistics/StatisticsModel.h"

namespace Game::AI::Arborix
{

REGISTER_TYPE(EnemyDamageReciver)

void EnemyDamageReciver::Damage(float value, Ref<GameObject> from)
{
    // Tested before the base class takes the hit, so the blow that kills still raises the event
    // below and later ones don't.
    if (Health()->IsDead())
        return;
    CreatureDamageReceiver::Damage(value, from);
    OnReceiveDamage(this);
}

void EnemyDamageReciver::OnHit(const Ref<Target>&)
{
    _behaviourTree->SendEvent("DamageRecived");
}

void EnemyDamageReciver::Fall()
{
    CreatureDamageReceiver::Fall();
    _behaviourTree->SendEvent("Death");
    _behaviourTree->SetVariable(SkeletonParams::Target, Ref<GameObject>()); // an unfinished blow must hit nobody
    // Used without a check, so a hit box must be assigned, unlike the collider and the loot
    // object.
    _hitBox->SetActive(false);
    if (_collider)
        _collider->SetActive(false);
    if (_lootObject)
        _lootObject->SetActive(true);
}

void EnemyDamageReciver::OnKilled(const Ref<Target>& attacker)
{
    if (IsPlayer(attacker))
    {
        const auto statistics = Core::Model<Models::StatisticsModel>();
        statistics->Kill();
        statistics->KillAnimal();
    }
    // Loot drops whoever killed the enemy, even if there is no attacker. The reports below need
    // one.
    DropLoot(NameOf(EnemyID()));
    // The type chooses both the model and the kind of ID: Enemy goes to EnemiesModel, anything
    // else to AnimalsModel.
    if (attacker && _enemyType == EnemyType::Enemy)
        Core::Model<Models::EnemiesModel>()->TargetKillAnimal(attacker, EnemyID());
    else if (attacker)
        Core::Model<Models::AnimalsModel>()->TargetKillAnimal(attacker, AnimalID());
}

void EnemyDamageReciver::ResetObject()
{
    _hitBox->SetActive(true);
    // Fall doesn't disable the agent, but a reused enemy must have it enabled in any case.
    _nawMeshAgent->SetEnabled(true);
    if (_collider)
        _collider->SetActive(true);
    if (_lootObject)
        _lootObject->SetActive(false);
}

void EnemyDamageReciver::Describe(Fields& fields)
{
    CreatureDamageReceiver::Describe(fields);
    fields("_hitBox", _hitBox);
    fields("_collider", _collider);
    fields("_nawMeshAgent", _nawMeshAgent);
    fields("_behaviourTree", _behaviourTree);
    fields("_lootObject", _lootObject);
    fields("_enemyType", _enemyType);
}

// Lets designers bind calls to an enemy's hits.
class EnemyDamageListener : public Component
{
public:
    // Scene data can call this too, which sets off the bound calls without a hit.
    void Received() { onRecivedDamage(); }
    void OnEnable() override { Listen(enemy->OnReceiveDamage, &EnemyDamageListener::OnReceiveDamage); }
    void Describe(Fields& fields) override
    {
        fields("enemy", enemy);
        fields("onRecivedDamage", onRecivedDamage);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("Received", &EnemyDamageListener::Received);
    }

private:
    void OnReceiveDamage(Ref<EnemyDamageReciver>) { Received(); }

    Ref<EnemyDamageReciver> enemy;
    SceneEvent onRecivedDamage;
};
REGISTER_TYPE(EnemyDamageListener)

// Finds the listeners below its object, for developers who test them.
class EnemyDamageListenerTest : public Component
{
public:
    // Collected once, so listeners added below the object later aren't in the list.
    void Awake() override { listeners = GetGameObject().GetComponentsInChildren<EnemyDamageListener>(); }

    std::vector<Ref<EnemyDamageListener>> listeners;
};
REGISTER_TYPE(EnemyDamageListenerTest)

} // namespace Game::AI::Arborix
