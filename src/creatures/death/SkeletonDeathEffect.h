#pragma once

#include "core/state_machine/Parametrs.h"
#include "core/state_machine/State.h"

class Animator;

namespace Game
{
// On the figure of a skeleton: the body breaks into its parts, which fly away from where it was hit.
class SkeletonDeathEffect : public Core::StateMachine::EffectBase
{
public:
    // For a skeleton that returns to its pool at once: a copy of its figure falls apart in its place.
    static void LeaveBones(const GameObject& skeleton);

    void Apply() override;
    void Describe(Fields& fields) override;

private:
    Routine FallApart();
    float Force() const;

    std::vector<Ref<Transform>> _parts;
    // A figure without these four collapses where it stands.
    Ref<Core::States::Parametrs::PositionParametr> _hitPoint; // set to the place of this object
    Ref<Core::States::Parametrs::PositionParametr> _hitDirection;
    Ref<Core::States::Parametrs::FloatParametr> _hitForce;
    Ref<Animator> _animator;
    float _animationSpeed = 1;
    float _animationDuration = 1; // seconds
    float _hitInfluence = 1;      // compared with the direction straight away from the hit
    float _rotationSpeed = 1;
};
} // namespace Game
