/*
 * Turns entering or leaving a controllers state into one request to the controllers system. A
 * state joins the lists of its collections and raises OnProcessState with the way to process them.
 * The state machine connects the system to that event just for the duration of a state change.
 */
#include "core/controllers/ControllersState.h"

#include "core/controllers/ControllersSystem.h"
#include "core/EditorGameSettings.h"

namespace Core::Controllers
{
REGISTER_TYPE(ControllerIDCollectionBase)
REGISTER_TYPE(ControllerIDsCollectionNew)
REGISTER_TYPE(DebugControllerIDCollection)
REGISTER_TYPE(ControllersState)
REGISTER_TYPE(ControllerStatesProvider)

const ControllerList& DebugControllerIDCollection::ControllerIDs() const
{
    return EditorGameSettings::Instance()->DebugControllersSettings() ? _debugModeControllerIDs : _regularControllerIDs;
}

void DebugControllerIDCollection::Describe(Fields& fields)
{
    fields("regularControllerIDs", _regularControllerIDs);
    fields("debugModeControllerIDs", _debugModeControllerIDs);
}

void ControllersState::Describe(Fields& fields)
{
    fields("enter", _enter);
    fields("exit", _exit);
}

void ControllersState::Data::Describe(Fields& fields)
{
    fields("controllerProcessingID", controllerProcessingID);
    fields("controllers", controllers);
}

void ControllersState::Process(const Data& data)
{
    // The lists are joined in the order of the collections and may repeat an id: 1, 2 and 2, 3
    // give 1, 2, 2, 3.
    ControllerList ids;
    for (const auto& collection : data.controllers)
        ids.insert(ids.end(), collection->ControllerIDs().begin(), collection->ControllerIDs().end());
    OnProcessState(data.controllerProcessingID, ids);
}

class ControllersStateMachine::Subscription
{
public:
    Subscription(ControllersSystem& system, Ref<ControllersState> state) : _system(system), _state(std::move(state))
    {
        if (_state)
            _state->OnProcessState.Add(&_system, &ControllersSystem::ProcessModificator);
    }
    ~Subscription()
    {
        _state.Remove(&ControllersState::OnProcessState, &_system, &ControllersSystem::ProcessModificator);
    }
    Subscription(const Subscription&) = delete;
    Subscription& operator=(const Subscription&) = delete;

private:
    ControllersSystem& _system;
    Ref<ControllersState> _state;
};

ControllersStateMachine::ControllersStateMachine(ControllersSystem& system) : _system(system) {}

void ControllersStateMachine::SetState(Ref<ControllersState> newState)
{
    // Asking for the current state again does nothing, so its lists aren't processed twice.
    if (newState == CurrentState())
        return;
    // Both states must be connected before the base call, in which the old one is left and the new
    // one entered. CurrentState has to be read before that call replaces it. The destructors
    // disconnect both afterwards, also if the change throws.
    const Subscription ofOld(*_system, CurrentState());
    const Subscription ofNew(*_system, newState);
    StateMachineBase::SetState(newState);
}
} // namespace Core::Controllers
