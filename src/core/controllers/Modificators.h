#pragma once

#include "core/controllers/ControllersState.h"
#include "core/ids/Ids.h"

namespace Core::Controllers
{
NAMED_ENUM(ProcessingType, Activate, Deactivate)

// Switches controllers on and off for as long as it is current, and back when it leaves. The kind decides beside which
// others it stands: there is one current modificator of each kind.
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
    // The default one for a scene that has no place in the table.
    Ref<LocationModificator> Item(EnvironmentSceneID id) const override;
    // A new one that lists nothing; the one given before is gone.
    Ref<LocationModificator> GetNullValue();
    void Describe(Fields& fields) override;

private:
    Ref<LocationModificator> _defaultLocationModificator;
    std::unique_ptr<LocationModificator> _nullValue;
};

class MinigameModificatorProvider : public Providers::ProviderScriptable<MinigameID, Ref<MinigameModificator>>
{
public:
    // A new one that lists nothing; the one given before is gone.
    Ref<MinigameModificator> GetNullValue();

private:
    std::unique_ptr<MinigameModificator> _nullValue;
};

// Holds the current modificator of one kind, and passes on to the controllers system what it asks for.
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
