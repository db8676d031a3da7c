/*
 * Connects game state to the animator's bool parameters while the states play. The checking
 * behaviours look up a component when their state is entered and copy its answer into a parameter
 * on each update, so entry has to come before the first update, which uses the reference directly.
 * The remaining ones need no component and write fixed values at the moment of entry or exit.
 */
#include "core/IHealth.h"
#include "creatures/kraken/KrakenParts.h"
#include "engine/animation/Animator.h"

// Behaviours of the states of the kraken's animator, which set the parameters for its transitions.
namespace Game::AI::Behaviours::Kraken
{
class CheckHealth : public StateMachineBehaviour
{
public:
    void OnStateEnter(Animator& animator, const AnimatorStateInfo&, int) override
    {
        // Searches only while the reference is empty, so entering the state again reuses the
        // component found before.
        if (!_health)
            _health = animator.GetGameObject().GetComponentInChildren<IHealth>(true);
    }
    void OnStateUpdate(Animator& animator, const AnimatorStateInfo&, int) override
    {
        animator.SetBool(_animatorBoolName, _health->IsDead());
    }
    void Describe(Fields& fields) override { fields("_animatorBoolName", _animatorBoolName); }

private:
    // Parameter to write; this default holds unless Describe's field supplies another name.
    std::string _animatorBoolName = "IsDead";
    Ref<IHealth> _health;
};
REGISTER_TYPE(CheckHealth)

class CheckRunAway : public StateMachineBehaviour
{
public:
    void OnStateEnter(Animator& animator, const AnimatorStateInfo&, int) override
    {
        if (!_runAwayProvider)
            _runAwayProvider = animator.GetGameObject().GetComponentInChildren<IRunAwayProvider>(true);
    }
    void OnStateUpdate(Animator& animator, const AnimatorStateInfo&, int) override
    {
        animator.SetBool(_animatorBoolName, _runAwayProvider->IsRunAway());
    }
    void Describe(Fields& fields) override { fields("_animatorBoolName", _animatorBoolName); }

private:
    std::string _animatorBoolName = "RunAway";
    Ref<IRunAwayProvider> _runAwayProvider;
};
REGISTER_TYPE(CheckRunAway)

class PlayerIsInRange : public StateMachineBehaviour
{
public:
    void OnStateEnter(Animator& animator, const AnimatorStateInfo&, int) override
    {
        // Looked up anew at each entry, and on the animator's own object, not among its children
        // as in the checks above.
        _attackRangeProvider = animator.GetComponent<IAttackRangeProvider>();
    }
    void OnStateUpdate(Animator& animator, const AnimatorStateInfo&, int) override
    {
        animator.SetBool("PlayerIsInRange", _attackRangeProvider->PlayerIsInrange());
    }

private:
    Ref<IAttackRangeProvider> _attackRangeProvider;
};
REGISTER_TYPE(PlayerIsInRange)

class KrakenAttack : public StateMachineBehaviour
{
public:
    void OnStateEnter(Animator& animator, const AnimatorStateInfo&, int) override
    {
        animator.SetBool(AttackPlayer, true);
    }
    void OnStateExit(Animator& animator, const AnimatorStateInfo&, int) override
    {
        // Undoes what OnStateEnter set; otherwise the parameter would stay true after the attack
        // state is left.
        animator.SetBool(AttackPlayer, false);
    }

private:
    static constexpr const char* AttackPlayer = "AttackPlayer";
};
REGISTER_TYPE(KrakenAttack)

// Sets parameters when its state is entered.
class Refresh : public StateMachineBehaviour
{
public:
    void OnStateEnter(Animator& animator, const AnimatorStateInfo&, int) override
    {
        // Written in list order, so if a name occurs twice, its last value remains. An empty list
        // changes nothing.
        for (const BoolParamData& param : boolParams)
            animator.SetBool(param.paramName, param.value);
    }
    void Describe(Fields& fields) override { fields("boolParams", boolParams); }

private:
    struct BoolParamData
    {
        std::string paramName;
        // An entry with only a name therefore clears that parameter.
        bool value = false;
        void Describe(Fields& fields)
        {
            fields("paramName", paramName);
            fields("value", value);
        }
    };
    std::vector<BoolParamData> boolParams;
};
REGISTER_TYPE(Refresh)
} // namespace Game::AI::Behaviours::Kraken
