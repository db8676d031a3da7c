#pragma once

#include "core/ids/Ids.h"
#include "core/state_machine/State.h"
#include "creatures/Blows.h"
#include "creatures/kraken/KrakenConfig.h"
#include "creatures/states/Targets.h"

class GameObject;

namespace Game::StateMachine
{
// Deals the damage of an attack. The attack's clip calls OnAnimationDamage, so this is on the animator's object.
class Hit : public Component, public AI::Behaviours::Kraken::IKrakenConfigurable, public IBlow
{
public:
    void DoDamage();
    float Damage() const;
    std::optional<BlowAim> Aim() override;
    float Reach() const { return _reach; }
    void Configurate(const Ref<AI::Behaviours::Kraken::KrakenConfig>& config) override;

    Event<Ref<Target>> OnTargetDamaged;
    Event<Ref<Target>> OnKillTarget;

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    bool useDamageValueProvider = false;
    Ref<Core::Providers::ValueProviderScriptable> _damageValueProviderScriptable;
    float _damage = 0;
    float _reach = 1; // metres at which its blow touches somebody by itself
    Ref<Core::StateMachine::ConditionBase> _attackCondition;
    Ref<TargetBase> _targetDetection;
    std::vector<AudioID> _audioIDs;
    Ref<GameObject> _mouth; // the place of the sound
};
} // namespace Game::StateMachine
