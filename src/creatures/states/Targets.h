#pragma once

#include "core/state_machine/Parametrs.h"
#include "creatures/Target.h"
#include "engine/object/Event.h"

namespace Game
{
class DestroyableBuilding;
namespace Models
{
class TargetsModel;
}
} // namespace Game

// The targets of a creature's states.
namespace Game::StateMachine
{
class TargetBase : public Core::States::Parametrs::ParametrBase
{
public:
    virtual Ref<class Target> Target() const = 0; // or none
};

// The target that the creature has noticed, or that has hit it; none while the target is switched off.
class TargetDetection : public TargetBase
{
public:
    Event<> OnChangeTarget; // each time it is set
    void SetTarget(const Ref<class Target>& target);
    Ref<class Target> Target() const override;

private:
    Ref<class Target> _target;
};

// A fixed target: always the player, or the shelter. It is empty while that is switched off.
class TargetProvider : public TargetBase
{
public:
    enum TargetID TargetID() const { return _targetID; }
    void SetTargetID(enum TargetID targetID) { _targetID = targetID; } // None: no target
    void SetTarget(const Ref<class Target>& target);                   // not possible; only logs an error
    Ref<class Target> Target() const override;
    void Describe(Fields& fields) override { fields("_targetID", _targetID); }

private:
    enum TargetID _targetID = TargetID::Player;
    mutable Ref<Models::TargetsModel> _targets;
};
} // namespace Game::StateMachine

namespace Game::Models
{
// All targets that creatures can aim at from anywhere. A controller keeps the lists and answers the questions.
class TargetsModel : public Component
{
public:
    Ref<Target> PlayerAsTarget() const { return _playerAsTarget; }
    // The target that stands for the shelter; none while there is no shelter.
    const Ref<Target>& Shelter() const { return shelterTarget; }
    // The same for attackers: also none while the shelter is spared, or away.
    Ref<Target> ShelterTarget() const;
    void SetShelterTarget(const Ref<Target>& target) { shelterTarget = target; }
    void SpareShelter(bool isSpared) { _isShelterSpared = isSpared; }

    std::vector<Ref<Target>> DefenceTargets; // defences that the player has built
    std::vector<Ref<DestroyableBuilding>> Towers;
    std::vector<Ref<DestroyableBuilding>> Walls; // fences and gates
    std::vector<Ref<Target>> TownHallPartTargets() const
    {
        return OnTownHallPartTargets().value_or(std::vector<Ref<Target>>());
    }
    bool HasTargetsForAttack() const { return GetHasTargetsForAttack().value_or(false); }
    Hook<std::vector<Ref<Target>>()> OnTownHallPartTargets;
    Hook<bool()> GetHasTargetsForAttack;

    void Describe(Fields& fields) override;

private:
    Ref<Target> _playerAsTarget;
    Ref<Target> shelterTarget;
    bool _isShelterSpared = false;
};
} // namespace Game::Models
