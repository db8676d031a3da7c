#pragma once

#include "core/controllers/StateMachine.h"
#include "core/ids/ControllersStateID.h"
#include "core/providers/Provider.h"

namespace Core::Controllers
{
class ControllersSystem;
using ControllerList = std::vector<ControllerID>;

// A list of controllers, in a config asset. The order is the order in which they are enabled.
class ControllerIDCollectionBase : public Asset
{
public:
    virtual const ControllerList& ControllerIDs() const = 0;
};

class ControllerIDsCollectionNew : public ControllerIDCollectionBase
{
public:
    const ControllerList& ControllerIDs() const override { return _controllerIDs; }
    void Describe(Fields& fields) override { fields("controllerIDs", _controllerIDs); }

private:
    ControllerList _controllerIDs;
};

// Uses another list for developers who play with debugControllersSettings in a development build.
class DebugControllerIDCollection : public ControllerIDCollectionBase
{
public:
    const ControllerList& ControllerIDs() const override;
    void Describe(Fields& fields) override;

private:
    ControllerList _regularControllerIDs;
    ControllerList _debugModeControllerIDs;
};

// Tells which controllers to apply when the game enters this state, and when it leaves it.
class ControllersState : public Asset, public IState
{
public:
    void Enter() override { Process(_enter); }
    void Exit() override { Process(_exit); }
    Event<ControllerProcessingID, const ControllerList&> OnProcessState;
    void Describe(Fields& fields) override;

private:
    struct Data
    {
        ControllerProcessingID controllerProcessingID = ControllerProcessingID::AddThese;
        std::vector<Ref<ControllerIDCollectionBase>> controllers;
        void Describe(Fields& fields);
    };
    void Process(const Data& data);

    Data _enter;
    Data _exit;
};

class ControllerStatesProvider : public Providers::ProviderScriptable<ControllersStateID, Ref<ControllersState>>
{
};

// Passes the requests of states on to the controllers system.
class ControllersStateMachine : public StateMachineBase<ControllersState>
{
public:
    explicit ControllersStateMachine(ControllersSystem& system);
    void SetState(Ref<ControllersState> newState) override;

private:
    class Subscription;
    Ref<ControllersSystem> _system;
};
} // namespace Core::Controllers
