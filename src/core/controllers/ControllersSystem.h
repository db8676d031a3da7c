#pragma once

#include "core/controllers/ControllersState.h"
#include "core/controllers/IController.h"
#include "core/controllers/Modificators.h"

#include <set>

namespace Core
{
class InjectionSystem;
}

namespace Core::Controllers
{
class ControllersModel;

// Makes, enables, starts and disables all controllers. Nobody calls it: ask ControllersModel for a state or a
// modificator. A request made by a controller that is being enabled or started is carried out at once, inside the
// batch under way.
class ControllersSystem : public Component
{
public:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override; // controllers stay as they are
    void OnApplicationQuit() override { DestroyAll(); }
    void Describe(Fields& fields) override;

    // The steps that states and modificators take.
    void ProcessModificator(ControllerProcessingID mode, const ControllerList& ids);
    void Activation(ControllerID id);
    void Startup(ControllerID id);
    void Deactivation(ControllerID id);
    // The same, unless the current tutorial modificator is against it.
    void ConditionalActivation(ControllerID id);
    void ConditionalStartup(ControllerID id);
    void ConditionalDeactivation(ControllerID id);

    // The one that runs under this id, or none.
    Ref<IController> Find(ControllerID id) const;
    bool HasClass(ControllerID id) const;
    // Lets another class stand for an id from its next creation on.
    void SetClass(ControllerID id, std::string className) { _classNames[id] = std::move(className); }

private:
    struct Instance
    {
        std::unique_ptr<Object> owned; // none for a component
        Ref<IController> controller;
    };

    void OnApplyState(ControllersStateID id);
    void OnApplyModificator(Ref<ModificatorBase> modificator);
    Routine DoActionAfterFrame(std::function<void()> action);

    void ControllerProcessingEnableOnlyThese(const ControllerList& ids);
    void ControllerProcessingEnableNotThese(const ControllerList& ids);
    void ControllerProcessingAddThese(const ControllerList& ids);
    void ControllerProcessingRemoveThese(const ControllerList& ids);
    void ActivateAndStart(const ControllerList& ids);
    void DeactivationAll();
    void DestroyAll();
    Instance GetNew(ControllerID id);

    Ref<ControllersModel> _controllersModel;
    Ref<InjectionSystem> _injectionSystem;
    Ref<ControllerStatesProvider> _controllerStatesProviderNew;
    std::map<ControllerID, std::string> _classNames;
    std::map<ControllerID, Instance> _controllers;
    std::map<ControllerID, Instance> _controllersPool;
    std::set<ControllerID> _missing; // the log has told

    std::unique_ptr<ControllersStateMachine> _controllersStateMachine;
    std::unique_ptr<ModificatorStateMachine> _tutorialModificatorsStateMachine;
    std::unique_ptr<ModificatorStateMachine> _locationModificatorsStateMachine;
    std::unique_ptr<ModificatorStateMachine> _minigameModificatorsStateMachine;
};
} // namespace Core::Controllers
