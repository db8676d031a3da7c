#pragma once

#include "control/combat/IDamageable.h"
#include "control/look/HitZoneManager.h"
#include "control/look/RaycastData.h"
#include "core/ids/Ids.h"
#include "core/IHealth.h"
#include "core/state_machine/StateProcessor.h"
#include "creatures/AnimalsModel.h"
#include "engine/object/Event.h"

namespace Game
{
class Target;

namespace StateMachine
{
class TargetDetection;
}

namespace AI::Behaviours
{
// Takes the hits on a creature: it loses health, and the deadly hit brings loot. However the creature dies, it falls
// once. Derived classes define the reactions of each kind. It is on the object of the collider that is hit.
class CreatureDamageReceiver : public Component, public IDamageable, public IHitReciver, public IOutlineTarget
{
public:
    int GoldForKill() const { return _goldForKill; }
    int BlueprintForKill() const { return _blueprintForKill; }
    // What the creature counts as when it kills or is killed.
    enum EnemyID EnemyID() const { return _enemyID; }
    enum AnimalID AnimalID() const { return _animalID; }
    Ref<IHealth> Health();                                         // on its object or above it
    static Ref<CreatureDamageReceiver> Of(const GameObject& part); // of the creature that this belongs to, or none

    void Damage(float value, Ref<GameObject> from) override;
    Vector3 GetPosition() const override; // the point to aim at
    int GetColor() const override { return 0; }
    bool IsUseWeaponRange() const override { return true; }
    const std::vector<Ref<Renderer>>& GetRenderers() override;

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

protected:
    explicit CreatureDamageReceiver(const Vector3& targetingShift = {}, enum AnimalID animalID = AnimalID::None)
        : _animalID(animalID),
          _targetingShift(targetingShift)
    {
    }

    virtual void Fall(); // ends everything that the creature does when it dies, even without a hit
    // Called after a hit that the creature survives, and after a deadly one. The attacker may be none.
    virtual void OnHit(const Ref<Target>& attacker) = 0;
    virtual void OnKilled(const Ref<Target>& attacker) = 0;
    static bool IsPlayer(const Ref<Target>& attacker);
    // Drops coins or blueprints, always the same for one creature. The name tells where the coins come from.
    void DropLoot(std::string_view name) const;

private:
    void OnDeath();

    enum EnemyID _enemyID = {};
    enum AnimalID _animalID;
    int _goldForKill = 0;
    int _blueprintForKill = 0;
    std::vector<Ref<Renderer>> _renderers;
    Vector3 _targetingShift;
    Ref<IHealth> _health;
    int _random = 0; // 0..99
};

// The same for a creature with states, which has one for flinching and one for death.
class StateDamageReceiver : public CreatureDamageReceiver
{
public:
    void Describe(Fields& fields) override;

protected:
    using CreatureDamageReceiver::CreatureDamageReceiver;
    using State = Core::StateMachine::State;

    virtual const Ref<State>& StateHit() const { return _stateHit; }
    virtual const Ref<State>& StateDeath() const { return _stateDeath; }
    virtual bool IsHitState(const Ref<State>& state) const { return state == _stateHit; }
    // Remembers the state in which the last hit has met it, except for the flinching itself.
    void RememberState();
    void Flinch(); // unless the remembered state forbids it
    void Fall() override;

    Ref<StateMachine::TargetDetection> _targetDetection; // or none
    Ref<Core::StateMachine::StateProcessor> _stateProcessor;
    Core::StateMachine::InterruptList _interrupts; // for leaving the flinching
    Ref<State> _state;                             // before the hit

private:
    Ref<State> _stateHit;
    Ref<State> _stateDeath;
};
} // namespace AI::Behaviours
} // namespace Game
