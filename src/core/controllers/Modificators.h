#pragma once

#include "core/controllers/ControllersState.h"
#include "core/ids/Ids.h"

namespace Core::Controllers
{
NAMED_ENUM(ProcessingType, Activate, Deactivate)

// Switches controllers on and off while it is current, and back when it leaves. There is one current modificator of
// each kind, so modificators of different kinds can be current together.
class ModificatorBase : public Asset, public IState
{
public:
    void Enter() override;
    // Controllers that come back are enabled, not started again.
    void Exit() override;
    bool CanActivate(ControllerID id) const { return Lists(ProcessingType::Activate, id); }
    bool CanDeactivate(ControllerID id) const { return Lists(ProcessingType::Deactivate, id); }
    void Describe(Fields& fields) override { fields("modificators", _modificators); }

    Event<ControllerID> OnActivateController;
    Event<ControllerID> OnDeactivateController;
    Event<ControllerID> OnStartController;

private:
    bool Lists(ProcessingType type, ControllerID id) const;
    void ActivateDeactivateControllers(bool activating);
    void TryStartControllers();

    struct Entry
    {
        Ref<ControllerIDsCollectionNew> collection;
        ProcessingType processing = ProcessingType::Activate;
        void Describe(Fields& fields);
    };
    std::vector<Entry> _modificators;
};

class TutorialModificator : public ModificatorBase
{
};
class LocationModificator : public ModificatorBase
{
};
class MinigameModificator : public ModificatorBase
{
};

class LocationModificatorsProvider : public Providers::ProviderScriptable<EnvironmentSceneID, Ref<LocationModificator>>
{
public:
    // The default modificator for a scene that isn't in the table.
    Ref<LocationModificator> Item(EnvironmentSceneID id) const override;
    // Makes a new modificator that lists nothing; the one returned before is deleted.
    Ref<LocationModificator> GetNullValue();
    void Describe(Fields& fields) override;

private:
    Ref<LocationModificator> _defaultLocationModificator;
    std::unique_ptr<LocationModificator> _nullValue;
};

class MinigameModificatorProvider : public Providers::ProviderScriptable<MinigameID, Ref<MinigameModificator>>
{
public:
    // Makes a new modificator that lists nothing; the one returned before is deleted.
    Ref<MinigameModificator> GetNullValue();

private:
    std::unique_ptr<MinigameModificator> _nullValue;
};

// Holds the current modificator of one kind, and passes its requests on to the controllers system.
class ModificatorStateMachine : public StateMachineBase<ModificatorBase>
{
public:
    using Strategy = void (ControllersSystem::*)(ControllerID);

    ModificatorStateMachine(ControllersSystem& system, Strategy activate, Strategy deactivate, Strategy start);
    void SetState(Ref<ModificatorBase> newState) override;
    bool NoCurrentState() const { return !CurrentState(); }
    bool ActivatedController(ControllerID id) const { return CurrentState() && CurrentState()->CanActivate(id); }
    bool DeActivatedController(ControllerID id) const { return CurrentState() && CurrentState()->CanDeactivate(id); }

private:
    class Subscription;
    Ref<ControllersSystem> _system;
    Strategy _activate;
    Strategy _deactivate;
    Strategy _start;
};
} // namespace Core::Controllers
