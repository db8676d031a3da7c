#pragma once

#include "core/state_machine/State.h"
#include "creatures/behaviours/Voice.h"

class Animator;

namespace Game::AI
{
// The model drifts from the feet that carry it while clips play: puts it back.
void ResetModel(const Animator& model);

// Shows something for a while: an attack, a pause, a cry, death.
class TimedBehaviour : public Core::StateMachine::BehaviourBase
{
public:
    float RemainingTime() const { return _remainingTime; }

    void Begin() override;
    void ForceEnd() override;
    void Refresh() override;
    void Describe(Fields& fields) override;

protected:
    // What the named behaviours differ in.
    struct Style
    {
        const char* trigger = ""; // of the animator; empty: as data say, if at all
        const char* durationName = "_duration";
        bool resetsModel = false;
        bool resetsTrigger = false; // when it is over, so that it can't go off later
    };
    explicit TimedBehaviour(const Style& style) : _style(style), _triggerName(style.trigger) {}

private:
    void ResetTrigger();

    const Style _style;
    std::string _triggerName;
    Ref<Animator> _animator;
    Voice _voice;
    float _duration = 0; // seconds
    float _remainingTime = 0;
};
} // namespace Game::AI
