#pragma once

#include "core/state_machine/State.h"

namespace Game::StateMachine::Conditions
{
// Whether the creature sleeps unless it is disturbed. The first lessons aren't about the walking dead, so all that ask
// this sleep until the lessons are over.
class SleepsCondition : public Core::StateMachine::ConditionBase
{
public:
    bool IsTrue() const override;
};
} // namespace Game::StateMachine::Conditions
