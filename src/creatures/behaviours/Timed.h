#pragma once

#include "core/state_machine/State.h"
#include "creatures/behaviours/Voice.h"

class Animator;

namespace Game::AI
{
// While clips play, the model drifts away from the object that carries it. This puts it back.
void ResetModel(const Animator& model);

// Shows an action of a certain duration: an attack, a pause, a cry, death.
class TimedBehaviour : public Core::StateMachine::BehaviourBase
{
public:
    float RemainingTime() const { return _remainingTime; }

    void Begin() override;
    void ForceEnd() override;
    void Refresh() override;
    void Describe(Fields& fields) override;

protected:
    // The differences between the named behaviours.
    struct Style
    {
        const char* trigger = ""; // of the animator; empty: set in data, if at all
        const char* durationName = "_duration";
        bool resetsModel = false;
        bool resetsTrigger = false; // at the end, so that it isn't triggered later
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
