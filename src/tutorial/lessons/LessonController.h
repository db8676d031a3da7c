/*
 * Runs the state machine of a lesson while its controller is enabled. A derived controller calls
 * Begin from Enable with a new machine and a start state, and passes further events on through
 * State(). LessonStart holds the lesson back while a scene is loading and then lets the ResetState
 * of its base choose the next state.
 */
#pragma once

#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "core/update/CoroutineModel.h"
#include "tutorial/lessons/LessonStateMachine.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"

namespace Game::StateMachines
{
// The first state of a lesson: it waits until the player is in the world.
template <class StateBase>
class LessonStart : public StateBase
{
public:
    static constexpr const char* Name = "Start";
    void Enter() override
    {
        if (_playerScenesModel->SceneLoading())
            this->Listen(_playerScenesModel->OnEnvironmentLoaded, &LessonStart::ResetState);
        else
            this->ResetState();
    }

private:
    Injected<Models::PlayerScenesModel> _playerScenesModel;
};
} // namespace Game::StateMachines

namespace Game::Controllers
{
// Runs a lesson about one item, and passes events about the player on to the lesson's state.
template <class Machine>
class LessonController : public Core::Controllers::Controller
{
public:
    void Disable() override { _machine->Leave(); }

protected:
    virtual const char* TargetItemName() const = 0;

    template <class Start>
    void Begin(std::unique_ptr<Machine> machine)
    {
        _machine = std::move(machine);
        // Enter injects the new state through the machine's own injection system, so the machine
        // has to be injected first. The subscriptions follow Enter, so that their handlers find a
        // current state.
        _injectionSystem->Inject(*_machine);
        _machine->template Enter<Start>();
        Listen(_playerHealthModel->OnDeath, &LessonController::OnPlayerDeath);
        Listen(_playerDeathModel->OnRevival, &LessonController::OnRevival);
        Listen(_playerDeathModel->OnRevivalPrelim, &LessonController::OnRevival);
    }
    auto& State() const { return *_machine->CurrentState(); }

private:
    void OnPlayerDeath() { State().OnPlayerDeath(); }
    void OnRevival() { _coroutineModel->InitCoroutine(TellOfRevival()); }
    Routine TellOfRevival()
    {
        co_await NextFrame();
        // Disable may have left the machine during the frame of waiting, and State() would then
        // dereference null.
        if (_machine->CurrentState())
            State().OnPlayerRevival();
    }

    std::unique_ptr<Machine> _machine;
    Injected<Core::InjectionSystem> _injectionSystem;
    Injected<Models::PlayerDeathModel> _playerDeathModel;
    Injected<Models::PlayerHealthModel> _playerHealthModel;
    Injected<Models::CoroutineModel> _coroutineModel;
};
} // namespace Game::Controllers
