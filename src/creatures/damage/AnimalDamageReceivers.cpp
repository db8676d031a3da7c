/*
 * Turns hits on animals into flinching, death, loot and statistics. The base class calls OnHit or
 * OnKilled for each hit; OnHit remembers the current state and leaves the rest to React, which
 * chooses a target, sets what follows the flinching and flinches. Falling takes a separate path,
 * from the death event of the health to Fall, so it also works without a hit. The kraken uses no
 * states: it copies its health to a model and handles its death in OnKilled.
 */
#include "core/ModelsSystem.h"
#include "core/state_machine/Parametrs.h"
#include "creatures/AnimalsModel.h"
#include "creatures/damage/CreatureDamageReceiver.h"
#include "creatures/kraken/FirstKrakenModel.h"
#include "creatures/states/Targets.h"
#include "services/statistics/StatisticsModel.h"

namespace Game::AI::Behaviours
{
using namespace Core::StateMachine;

// An animal that is killed while it flinches finishes the flinching before it falls.
class AnimalDamageReceiver : public StateDamageReceiver
{
public:
    void Describe(Fields& fields) override
    {
        StateDamageReceiver::Describe(fields);
        fields("_canGotHit", _canGotHit);
        fields("_effectCantGotHit", _effectCantGotHit);
        fields("_effectsOnDeath", _effectsOnDeath);
    }

protected:
    // The word enum is needed, because inside the class AnimalID is also the name of an inherited
    // method.
    explicit AnimalDamageReceiver(enum AnimalID animal, const Vector3& targetingShift = {})
        : StateDamageReceiver(targetingShift, animal)
    {
    }
    virtual void React(const Ref<Target>& attacker) = 0;

    void Fall() override
    {
        StateDamageReceiver::Fall();
        EffectExtensions::Apply(_effectsOnDeath);
        // During flinching, death becomes the sole next state, in place of the exits that React
        // has set. In any other state the animal falls at once.
        if (_stateProcessor->State() == StateHit())
            StateHit()->SetNext({{{}, StateDeath(), 0, {}}});
        else
            _stateProcessor->TransitionTo(StateDeath());
    }
    void OnHit(const Ref<Target>& attacker) override
    {
        // Must come before React: once the animal flinches, its current state is a hit state,
        // which is not remembered, and the state before it would be missed.
        RememberState();
        React(attacker);
    }
    void OnKilled(const Ref<Target>& attacker) override
    {
        // Statistics count only the player's kills. Loot and the report to the model follow
        // whoever the attacker is, even none.
        if (IsPlayer(attacker))
        {
            const auto statistics = Core::Model<Models::StatisticsModel>();
            statistics->Kill();
            statistics->KillAnimal();
        }
        DropLoot(NameOf(AnimalID()));
        Core::Model<Models::AnimalsModel>()->TargetKillAnimal(attacker, AnimalID());
    }
    void FlinchIfItCan()
    {
        // Flinch checks the lock too, but it is needed here so that the effect isn't applied when
        // no flinching follows. Without a condition the animal can flinch.
        if ((_state && _state->IsLockInterruptTransition()) || (_canGotHit && !_canGotHit->IsTrue()))
            return;
        Flinch();
        if (_effectCantGotHit)
            _effectCantGotHit->Apply();
    }

private:
    Ref<ConditionBase> _canGotHit;
    Ref<EffectBase> _effectCantGotHit; // applied after each flinching
    EffectList _effectsOnDeath;
};

namespace Wolf
{
class WolfDamageReciver : public AnimalDamageReceiver
{
public:
    explicit WolfDamageReciver(enum AnimalID animal = AnimalID::Wolf) : AnimalDamageReceiver(animal) {}

protected:
    void React(const Ref<Target>& attacker) override
    {
        // A new attacker becomes the target, and the exits are open at once. For a known or
        // missing attacker they are set only when the behaviour of the hit state ends.
        if (attacker && _targetDetection->Target() != attacker)
        {
            _targetDetection->SetTarget(attacker);
            StateHit()->SetNext(_interrupts);
        }
        else if (const Ref<BehaviourBase> behaviour = StateHit()->Behaviour(); behaviour && !_isWaiting)
        {
            // Further hits during the same flinching find the flag set and don't add the handler
            // again.
            _isWaiting = true;
            behaviour->OnEnd.Add(this, &WolfDamageReciver::OnEndHandler);
        }
        FlinchIfItCan();
    }

private:
    void OnEndHandler(Ref<BehaviourBase> behaviour)
    {
        // Each handler serves one ending; the next hit may add it again.
        behaviour->OnEnd.Remove(this, &WolfDamageReciver::OnEndHandler);
        _isWaiting = false;
        if (!Health()->IsDead()) // a dead wolf falls instead
            StateHit()->SetNext(_interrupts);
    }
    bool _isWaiting = false;
};
REGISTER_TYPE(WolfDamageReciver)
} // namespace Wolf

namespace Boar
{
class BoarDamageReciver : public Wolf::WolfDamageReciver
{
public:
    BoarDamageReciver() : WolfDamageReciver(AnimalID::Boar) {}
};
REGISTER_TYPE(BoarDamageReciver)
} // namespace Boar

namespace Bear
{
// A bear flinches and dies on two legs or on four, depending on how it stands.
class BearDamageReciver : public AnimalDamageReceiver
{
public:
    // The aiming point is in the bear's own space: unrotated and unscaled at the origin, it is at
    // (0, 1.45, 0.3).
    BearDamageReciver() : AnimalDamageReceiver(AnimalID::Bear, {0, 1.45f, 0.3f}) {}
    void Describe(Fields& fields) override
    {
        AnimalDamageReceiver::Describe(fields);
        fields("_is2LegsParametr", _is2LegsParametr);
        fields("_stateHit2Legs", _stateHit2Legs);
        fields("_stateHit4Legs", _stateHit4Legs);
        fields("_stateDeath2Legs", _stateDeath2Legs);
        fields("_stateDeath4Legs", _stateDeath4Legs);
    }

protected:
    // The stance is read at each call, so the result can change between two calls.
    const Ref<State>& StateHit() const override { return Is2Legs() ? _stateHit2Legs : _stateHit4Legs; }
    const Ref<State>& StateDeath() const override { return Is2Legs() ? _stateDeath2Legs : _stateDeath4Legs; }
    // Compares with both states, not with StateHit(): if the parameter changes while the bear
    // flinches, the flinching must still not be remembered as the state before the hit.
    bool IsHitState(const Ref<State>& state) const override
    {
        return state == _stateHit2Legs || state == _stateHit4Legs;
    }
    void React(const Ref<Target>& attacker) override
    {
        if (attacker && _targetDetection->Target() != attacker)
            _targetDetection->SetTarget(attacker);
        // Unlike the wolf, the bear gets its exits at every hit, whoever the attacker is.
        StateHit()->SetNext(_interrupts);
        FlinchIfItCan();
    }

private:
    bool Is2Legs() const { return _is2LegsParametr->Bool; }

    Ref<Core::States::Parametrs::BoolParametr> _is2LegsParametr;
    Ref<State> _stateHit2Legs, _stateHit4Legs;
    Ref<State> _stateDeath2Legs, _stateDeath4Legs;
};
REGISTER_TYPE(BearDamageReciver)
} // namespace Bear

namespace Chicken
{
class ChickenDamageReciver : public AnimalDamageReceiver
{
public:
    ChickenDamageReciver() : AnimalDamageReceiver(AnimalID::Chicken, {0, 0.5f, 0}) {}

protected:
    // The attacker and _canGotHit play no part here, but a lock of the remembered state still
    // prevents the flinching.
    void React(const Ref<Target>&) override { Flinch(); }
};
REGISTER_TYPE(ChickenDamageReciver)
} // namespace Chicken

namespace Kraken
{
// Its health is saved with each hit.
class KrakenDamageReciver : public CreatureDamageReceiver
{
public:
    KrakenDamageReciver() : CreatureDamageReceiver({0, 1.45f, 0.3f}, AnimalID::Kraken) {}
    // The base version would also listen for the death, so here Fall isn't called, and OnKilled
    // applies the effects of death itself.
    void OnEnable() override {} // weapons don't search for the kraken as a target
    void OnDisable() override {}
    void Describe(Fields& fields) override
    {
        CreatureDamageReceiver::Describe(fields);
        fields("_effectsOnDeath", _effectsOnDeath);
    }

protected:
    void OnHit(const Ref<Target>&) override
    {
        const auto kraken = Core::Model<Models::FirstKrakenModel>();
        kraken->SetKrakenMaxHealth(Health()->HealthMax());
        kraken->SetKrakenHealth(Health()->Health());
    }
    void OnKilled(const Ref<Target>& attacker) override
    {
        // Damage calls either OnHit or OnKilled, so the health after the deadly hit has to be
        // saved from here.
        OnHit(attacker);
        if (IsPlayer(attacker))
        {
            const auto statistics = Core::Model<Models::StatisticsModel>();
            statistics->Kill();
            statistics->KillAnimal();
        }
        EffectExtensions::Apply(_effectsOnDeath);
        DropLoot(NameOf(AnimalID::Kraken));
        Core::Model<Models::AnimalsModel>()->TargetKillAnimal(attacker, AnimalID::Kraken);
    }

private:
    EffectList _effectsOnDeath;
};
REGISTER_TYPE(KrakenDamageReciver)
} // namespace Kraken
} // namespace Game::AI::Behaviours
