#pragma once

#include "core/controllers/StateMachine.h"
#include "core/injection/InjectionSystem.h"
#include "engine/log/Log.h"
#include "engine/object/Event.h"
#include "engine/object/Injected.h"
#include "engine/text/Format.h"

namespace Game::StateMachines
{
// The states of a lesson about one item. A new object is made each time a state is entered. Exit undoes the changes
// made in Enter, and Listen is undone automatically.
template <class State>
class LessonStateMachine : public Core::StateMachineBase<State>
{
public:
    explicit LessonStateMachine(std::string targetItemName) : TargetItemName(std::move(targetItemName)) {}

    template <class Next>
    void Enter()
    {
        Log::Info(Text::Format("<color=orange> state {0}  </color>", Next::Name));
        auto state = Create<Next>();
        state->StateMachine = this;
        _injectionSystem->Inject(*state);
        std::unique_ptr<State> before = std::exchange(_state, std::move(state));
        this->SetState(Ref<State>(_state)); // it may enter another state at once
        if (before)
            Bury(std::move(before)); // the old state may be the caller
    }
    void Leave()
    {
        Log::Info("<color=orange> state Null  </color>");
        this->SetState(nullptr);
    }

    const std::string TargetItemName;

private:
    Injected<Core::InjectionSystem> _injectionSystem;
    std::unique_ptr<State> _state;
};
} // namespace Game::StateMachines
