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

// Makes, enables, starts and disables all controllers. Other code doesn't call it, but asks ControllersModel for a
// state or a modificator. If a controller asks for one while it is being enabled or started, the request is carried out
// at once, inside the running batch.
class ControllersSystem : public Component
{
public:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override; // controllers stay as they are
    void OnApplicationQuit() override { DestroyAll(); }
    void Describe(Fields& fields) override;

    // The steps that states and modificators use.
    void ProcessModificator(ControllerProcessingID mode, const ControllerList& ids);
    void Activation(ControllerID id);
    void Startup(ControllerID id);
    void Deactivation(ControllerID id);
    // The same, unless the current tutorial modificator forbids it.
    void ConditionalActivation(ControllerID id);
    void ConditionalStartup(ControllerID id);
    void ConditionalDeactivation(ControllerID id);

    // The controller that runs under this id, or none.
    Ref<IController> Find(ControllerID id) const;
    bool HasClass(ControllerID id) const;
    // Uses another class for an id, from the next time that its controller is created.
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
    std::set<ControllerID> _missing; // already reported in the log

    std::unique_ptr<ControllersStateMachine> _controllersStateMachine;
    std::unique_ptr<ModificatorStateMachine> _tutorialModificatorsStateMachine;
    std::unique_ptr<ModificatorStateMachine> _locationModificatorsStateMachine;
    std::unique_ptr<ModificatorStateMachine> _minigameModificatorsStateMachine;
};
} // namespace Core::Controllers
