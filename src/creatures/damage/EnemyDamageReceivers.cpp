#include "core/ids/EnemyID.h"
#include "core/ModelsSystem.h"
#include "core/state_machine/Parametrs.h"
#include "creatures/damage/CreatureDamageReceiver.h"
#include "creatures/enemies/EnemiesModel.h"
#include "creatures/states/Targets.h"
#include "services/statistics/StatisticsModel.h"

namespace Game::AI::Behaviours
{
using Models::StatisticsModel;
using namespace Core::StateMachine;
using namespace Core::States::Parametrs;

// Enemies fall at once, and drop their loot only for the player.
class StateEnemyDamageReceiver : public StateDamageReceiver
{
public:
    void Describe(Fields& fields) override
    {
        StateDamageReceiver::Describe(fields);
        fields("_effectOnDeath", _effectOnDeath);
    }

protected:
    virtual void Reward() = 0; // called when the player has killed the enemy
    void Fall() override
    {
        StateDamageReceiver::Fall();
        if (_effectOnDeath)
            _effectOnDeath->Apply();
        _stateProcessor->TransitionTo(StateDeath());
    }
    void OnKilled(const Ref<Target>& attacker) override
    {
        if (IsPlayer(attacker))
            Reward();
        Core::Model<Models::EnemiesModel>()->TargetKillAnimal(attacker, EnemyID());
    }
    // Returns false if the attacker is already the target, or unknown.
    bool TurnTo(const Ref<Target>& attacker)
    {
        if (!attacker || _targetDetection->Target() == attacker)
            return false;
        _targetDetection->SetTarget(attacker);
        return true;
    }

private:
    Ref<EffectBase> _effectOnDeath;
};

namespace Zombie
{
// Continues with its last state after a hit, unless it has a new attacker and a reason to turn to him.
class ZombieDamageReciver : public StateEnemyDamageReceiver
{
protected:
    void Reward() override
    {
        const auto statistics = Core::Model<StatisticsModel>();
        statistics->Kill();
        statistics->KillZombie();
        DropLoot(NameOf(EnemyID()));
    }
    void OnHit(const Ref<Target>& attacker) override
    {
        RememberState();
        const Interrupt back{{}, _state, 0, {}};
        InterruptList next{back};
        if (TurnTo(attacker))
            next.insert(next.begin(), _interrupts.begin(), _interrupts.end());
        StateHit()->SetNext(std::move(next));
        Flinch();
    }
};
REGISTER_TYPE(ZombieDamageReciver)
} // namespace Zombie

namespace Skeleton
{
// Passes the details of each hit on to the states, as they decide how the skeleton falls apart.
class SkeletonDamageReciver : public StateEnemyDamageReceiver
{
public:
    void Damage(float value, Ref<GameObject> from) override
    {
        const Ref<HitInfo> hit = from ? from->GetComponent<HitInfo>() : nullptr;
        if (hit && !Health()->IsDead())
        {
            _hitPoint->Position = hit->HitPoint();
            _hitDirection->Position = hit->HitDirection();
            _hitForce->SetValue(hit->Kickback());
        }
        StateEnemyDamageReceiver::Damage(value, from);
    }
    void Describe(Fields& fields) override
    {
        StateEnemyDamageReceiver::Describe(fields);
        fields("_hitPoint", _hitPoint);
        fields("_hitDirection", _hitDirection);
        fields("_hitForce", _hitForce);
    }

protected:
    void Reward() override
    {
        DropLoot(NameOf(EnemyID()));
        const auto statistics = Core::Model<StatisticsModel>();
        statistics->Kill();
        statistics->KillSkeleton();
    }
    void OnHit(const Ref<Target>& attacker) override
    {
        RememberState();
        TurnTo(attacker);
        StateHit()->SetNext(_interrupts);
        Flinch();
    }

private:
    Ref<PositionParametr> _hitPoint, _hitDirection;
    Ref<FloatParametr> _hitForce;
};
REGISTER_TYPE(SkeletonDamageReciver)

class SkeletonWarriorDamageReciver : public SkeletonDamageReciver
{
};
REGISTER_TYPE(SkeletonWarriorDamageReciver)
} // namespace Skeleton
} // namespace Game::AI::Behaviours
