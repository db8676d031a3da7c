/*
 * Moves a creature from state to state. In each frame the open interrupts of the current state are
 * tried first, and then the behaviour of whichever state is current by that time is refreshed. The
 * next list is tried when a behaviour raises OnEnd, or in each frame for a state without a
 * behaviour. The processor listens to OnEnd only for the current state's behaviour, so each way
 * out of a state must unsubscribe before _state changes.
 */
#include "core/state_machine/StateProcessor.h"

#include "core/Logger.h"
#include "core/Order.h"
#include "engine/Application.h"
#include "engine/math/Random.h"
#include "engine/scene/Transform.h"

namespace Core::StateMachine
{
REGISTER_TYPE(State)
REGISTER_TYPE(StateProcessor, Order::GameUpdate)
REGISTER_TYPE(BehaviourBase)
REGISTER_TYPE(ConditionBase)
REGISTER_TYPE(EffectBase)

namespace
{
std::string ParentName(const Component& component)
{
    const Ref<Transform> parent = component.GetTransform().Parent();
    return parent ? parent->Name() : std::string();
}
} // namespace

// Stops at the first false condition, so a condition can't rely on being asked in each frame.
bool ConditionExtensions::IsTrue(const ConditionList& conditions)
{
    return std::ranges::all_of(conditions, [](const auto& condition) { return condition->IsTrue(); });
}

void EffectExtensions::Apply(const EffectList& effects)
{
    for (const Ref<EffectBase>& effect : effects)
        effect->Apply();
}

void Interrupt::Describe(Fields& fields)
{
    fields("_conditions", Conditions);
    fields("_state", State);
    fields("_priority", Priority);
    fields("_effects", Effects);
}

void State::Describe(Fields& fields)
{
    fields("_isLockInterruptTransition", _isLockInterruptTransition);
    fields("_behaviours", _behaviour);
    fields("_interrupts", _interrupts);
    fields("_next", _next);
}

void StateProcessor::Describe(Fields& fields)
{
    fields("__loggining", _isLogging);
    fields("_firstState", _firstState);
}

void StateProcessor::OnEnable()
{
    BeginState(_firstState);
}

void StateProcessor::OnDisable()
{
    EndBehaviourEarly();
}

void StateProcessor::TransitionTo(const Ref<class State>& state)
{
    EndBehaviourEarly();
    BeginState(state);
}

void StateProcessor::RestoreState(const Ref<class State>& state)
{
    EndBehaviourEarly();
    _state = state;
    Attach("<color=#ff3f3fff><b>Continue>>></b></Color> <color=#0f7f2fff>");
}

void StateProcessor::BeginState(const Ref<class State>& state)
{
    _state = state;
    // Subscribes before Begin, since a behaviour may end within Begin, and its OnEnd must already
    // lead on by then.
    Attach("<color=#3f3fffff><b>Run>>></b></Color> <color=#0f7f2fff>");
    if (_state && _state->Behaviour())
        _state->Behaviour()->Begin();
}

void StateProcessor::Attach(const char* logPrefix)
{
    if (!_state || !_state->Behaviour())
        return;
    _state->Behaviour()->OnEnd.Add(this, &StateProcessor::OnBehaviourEnd);
    LogBehaviour(logPrefix);
}

void StateProcessor::EndBehaviourEarly()
{
    if (!_state || !_state->Behaviour())
        return;
    // A reference of its own, because ForceEnd runs foreign code, after which _state may be
    // another one.
    const Ref<BehaviourBase> behaviour = _state->Behaviour();
    behaviour->OnEnd.Remove(this, &StateProcessor::OnBehaviourEnd); // its own OnEnd must not lead to another state
    behaviour->ForceEnd();
}

// Returns false if no interrupt is open.
bool StateProcessor::TakeOneOf(const InterruptList& interrupts, bool endsBehaviour)
{
    _open.clear();
    for (const Interrupt& interrupt : interrupts)
    {
        // The priority is compared first, so conditions below the best open priority aren't
        // evaluated. With open interrupts of priorities 1, 3, 2, 3, the 1 enters, the first 3
        // replaces it, the 2 is skipped and the second 3 joins; chance then decides between the
        // two.
        if ((!_open.empty() && interrupt.Priority < _open.front()->Priority) ||
            !ConditionExtensions::IsTrue(interrupt.Conditions))
            continue;
        if (!_open.empty() && interrupt.Priority > _open.front()->Priority)
            _open.clear();
        _open.push_back(&interrupt);
    }
    if (_open.empty())
        return false;
    const Interrupt chosen = *Application::Current().GetRandom().Element(_open); // the list may change meanwhile
    if (_isLogging)
        Logger::LogFormat(
            "[<color=#3f3fffff><b>>>>Transition</b></Color> <color=#8f8fffff><b>{0}</b></Color>] > "
            "[<color=#7f7f7fff>{1}</Color>.<color=#6fff6fff><b>{2}</b></Color>]",
            chosen.Priority, chosen.State ? ParentName(*chosen.State) : std::string(),
            chosen.State ? chosen.State->Name() : std::string());
    // The old behaviour stops before the effects are applied and the new one begins. When called
    // for the next list, there is nothing to stop: the behaviour has ended by itself, or there is
    // none.
    if (endsBehaviour)
        EndBehaviourEarly();
    EffectExtensions::Apply(chosen.Effects);
    BeginState(chosen.State);
    return true;
}

void StateProcessor::Update()
{
    if (!_state)
        return;
    // A taken interrupt skips the rest of the condition, which matters as _state may be none by
    // then. The next list of the new state is thus not tried until a later call.
    if (!TakeOneOf(_state->Interrupts(), true) && !_state->Behaviour())
        TakeOneOf(_state->Next(), false);
    // Read anew after the transitions, so a behaviour that has just begun gets its first Refresh
    // in the same frame.
    if (_state && _state->Behaviour())
        _state->Behaviour()->Refresh();
}

void StateProcessor::OnBehaviourEnd(Ref<BehaviourBase> behaviour)
{
    // Logged before the transition, as LogBehaviour reads the behaviour from _state.
    LogBehaviour("<color=#3f3fffff><b> <<<End </b> </Color> <color=#0f7f2fff>");
    behaviour->OnEnd.Remove(this, &StateProcessor::OnBehaviourEnd);
    // If nothing in the list is open, the state stays current and its interrupts are still checked
    // in each frame.
    TakeOneOf(_state->Next(), false);
}

void StateProcessor::LogBehaviour(const char* prefix) const
{
    if (!_isLogging)
        return;
    const BehaviourBase& behaviour = *_state->Behaviour();
    Logger::LogFormat(
        "{0}{1}</Color>.<color=#7fff7fff><b>{2}</b></Color>", prefix, ParentName(behaviour), behaviour.Name());
}
} // namespace Core::StateMachine
