#include "control/player/PlayerEventHandler.h"
#include "core/ids/EnemyID.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "creatures/death/INightAttacks.h"
#include "creatures/enemies/EnemiesModel.h"
#include "creatures/enemies/EnemyDamageReciver.h"
#include "creatures/health/CreatureHealthBar.h"
#include "creatures/spawning/EnemiesProvider.h"
#include "creatures/spawning/Initable.h"
#include "creatures/spawning/SpawnedCreature.h"
#include "creatures/states/Targets.h"
#include "engine/scene/Template.h"

namespace Game::QuestSystem::Map::Extra
{
// An enemy who plays in a stage: he is there, unhurt, each time the stage begins, and gone when it ends. Killed, he
// lies there as long as others do, whatever becomes of the stage.
class StageEnemy : public Component
{
public:
    void OnEnable() override
    {
        const Ref<Initable> source = (*Core::Model<EnemiesProvider>())[enemyID];
        _enemy =
            Instantiate(source->GetGameObject(), GetTransform().Position(), GetTransform().Rotation(), GetTransform());
        StandGuard();
        _enemy->GetComponent<Initable>()->Init(true);
        _enemy->AddComponent<DestroyController>().RemoveWhenDead(enemyID);
        const auto health = _enemy->GetComponentInChildren<IHealth>(true);
        _health = health;
        Listen(health->OnChangeHealth, &StageEnemy::Weaken);
        Weaken();
        Listen(health->OnDeath, &StageEnemy::OnDeath);
        if (marker)
            Mark();
        if (flees)
            RunAway();
    }
    void OnDisable() override
    {
        if (_enemy)
            Destroy(*std::exchange(_enemy, nullptr));
    }
    void Describe(Fields& fields) override
    {
        fields("enemyID", enemyID);
        fields("attacks", attacks);
        fields("flees", flees);
        fields("healthShare", healthShare);
        fields("marker", marker);
        fields("loses", loses);
    }

private:
    static constexpr int blowsToCatch = 5; // who flees

    // Above the bar of his health: he himself is to be seen.
    void Mark()
    {
        _marker = Instantiate(marker, _enemy->GetTransform());
        Transform& place = _marker->GetTransform();
        if (const auto bar = _enemy->GetComponentInChildren<Controllers::CreatureHealthController>(true))
            place.SetLocalPosition(place.LocalPosition() + bar->GetTransform().LocalPosition());
    }
    // He has been hurt before: neither being born nor rest makes him more whole than that.
    void Weaken()
    {
        if (const float most = _health->HealthMax() * healthShare; healthShare < 1 && _health->Health() > most)
            _health->SetHealth(most);
    }
    // He has his own business, and not that of the nights.
    void StandGuard()
    {
        if (const auto skeleton = _enemy->GetComponentInChildren<INightCreature>(true))
            skeleton->StayByDay();
        for (const auto& target : _enemy->GetComponentsInChildren<StateMachine::TargetProvider>(true))
            if (target->TargetID() == TargetID::Main)
                target->SetTargetID(attacks ? TargetID::Player : TargetID::None);
    }
    void RunAway()
    {
        const auto context = _enemy->GetComponent<AI::Arborix::EnemyContext>();
        context->SetAfraidPlayer(true);
        context->SetHaveRightToAttackPlayer(false);
        _blowsLeft = blowsToCatch;
        Listen(_enemy->GetComponent<AI::Arborix::EnemyDamageReciver>()->OnReceiveDamage, &StageEnemy::OnStruck);
    }
    // To catch him counts, not what with: also bare hands do.
    void OnStruck(Ref<AI::Arborix::EnemyDamageReciver> thief)
    {
        if (_health->IsDead())
            return;
        const float left = _health->HealthMax() * static_cast<float>(--_blowsLeft) / blowsToCatch;
        if (_blowsLeft == 0)
            thief->Damage(_health->Health(), Core::Model<Sundrift::PlayerEventHandler>()->GetGameObject());
        else if (_health->Health() > left)
            _health->SetHealth(left);
    }
    void OnDeath()
    {
        if (_marker)
            Destroy(*_marker);
        if (loses)
            loses->SetPosition(_enemy->GetTransform().Position());
        _enemy->GetTransform().SetParent({}, KeepWorld::Yes);
        _enemy = nullptr;
    }

    EnemyID enemyID = EnemyID::None;
    bool attacks = false;   // he comes for the player, however far away; others wait
    bool flees = false;     // he only runs from the player; his kind has a tree
    float healthShare = 1;  // 0.5: he has been half beaten before
    Ref<GameObject> marker; // a template that goes with him while he lives, or none
    Ref<Transform> loses;   // what is moved to where he dies, or none
    Ref<IHealth> _health;
    Ref<GameObject> _enemy; // none once he is dead
    Ref<GameObject> _marker;
    int _blowsLeft = 0;
};
REGISTER_TYPE(StageEnemy, Order::Model) // those who count enemies find them
} // namespace Game::QuestSystem::Map::Extra
