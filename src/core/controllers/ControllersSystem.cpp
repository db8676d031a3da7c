/*
 * Carries out state and modificator requests by creating, enabling, starting and disabling
 * controllers. Requests arrive as events of ControllersModel, pass through one of four state
 * machines and come back as calls of Activation, Startup and Deactivation or their Conditional
 * variants. A controller goes from GetNew through Enable into _controllers and
 * ActiveControllerIDs, and after Start into StartedControllersIDs. Deactivation takes it out again
 * and either pools it or, if it is a component, destroys it. Batches enable their controllers
 * before they start the first one. The tutorial modificator can veto steps of location and
 * minigame modificators, but not those of states.
 */
#include "core/controllers/ControllersSystem.h"

#include "core/controllers/ControllersModel.h"
#include "core/EditorGameSettings.h"
#include "core/ids/ControllerID.h"
#include "core/ids/ControllersStateID.h"
#include "core/injection/InjectionSystem.h"
#include "core/Logger.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/log/Log.h"

namespace Core::Controllers
{
REGISTER_TYPE(ControllersSystem, Order::ControllersSystem)

namespace
{
// A controller's class is named like its id, except for these.
constexpr std::pair<ControllerID, const char*> otherNames[] = {
    {ControllerID::OpenObjectivesLogController, "EnableObjectivesButtonController"},
    {ControllerID::EnableVerisonInfoView, "EnableVersionInfoViewController"},
    {ControllerID::EnableSaveInfoView, "EnableSaveInfoViewController"},
    {ControllerID::OutLineMineableStoneController, "TutorialOutlineMineableStoneController"},
    {ControllerID::AnaliticsDevtodevController, "AnalyticsDevToDevController"},
    {ControllerID::TokensController, "TokenController"},
    {ControllerID::LocalNotificationController, "LocalNotificationsController"},
    {ControllerID::Tmp__EpicLootChestController, "DeadManLootChestController"},
    {ControllerID::OutLineMineableTreeController, "TutorialOutlineMineableTreeController"},
    {ControllerID::TutorialCoconutDarkController, "TutorialSimpleDarkController"},
};

bool Contains(const ControllerList& ids, ControllerID id)
{
    return std::ranges::find(ids, id) != ids.end();
}
} // namespace

void ControllersSystem::Describe(Fields& fields)
{
    fields("ControllerStatesProviderNew", _controllerStatesProviderNew);
}

// Builds the table from id to class name: first each id except 0 under its own name, then the
// exceptions. TokensController, for instance, first gets "TokensController" and then
// "TokenController". A name that SetClass gave earlier survives emplace, but not the second loop.
void ControllersSystem::Awake()
{
    for (const auto& [number, name] : NamesOf(ControllerID()))
        if (number != 0)
            _classNames.emplace(static_cast<ControllerID>(number), name);
    for (const auto& [id, name] : otherNames)
        _classNames[id] = name;
}

void ControllersSystem::OnEnable()
{
    _controllersModel = Core::Model<ControllersModel>();
    _injectionSystem = Core::Model<InjectionSystem>();

    using System = ControllersSystem;
    // The machines must exist before ApplyState(PreInit) below, because that runs OnApplyState at
    // once, which uses _controllersStateMachine.
    _controllersStateMachine = std::make_unique<ControllersStateMachine>(*this);
    // Tutorial modificators use the plain steps, since the Conditional ones ask this very machine
    // for permission.
    _tutorialModificatorsStateMachine =
        std::make_unique<ModificatorStateMachine>(*this, &System::Activation, &System::Deactivation, &System::Startup);
    // A location modificator can't enable or start what the tutorial forbids, but its
    // deactivations go through unchecked.
    _locationModificatorsStateMachine = std::make_unique<ModificatorStateMachine>(
        *this, &System::ConditionalActivation, &System::Deactivation, &System::Startup);
    // A minigame modificator gives way to the tutorial in all three steps.
    _minigameModificatorsStateMachine = std::make_unique<ModificatorStateMachine>(
        *this, &System::ConditionalActivation, &System::ConditionalDeactivation, &System::ConditionalStartup);

    _controllersModel->OnApplyState.Add(this, &System::OnApplyState);
    _controllersModel->OnApplyModificator.Add(this, &System::OnApplyModificator);
    _controllersModel->ApplyState(ControllersStateID::PreInit);
    StartRoutine(DoActionAfterFrame([this] { _controllersModel->ApplyState(ControllersStateID::StartUp); }));
}

void ControllersSystem::OnDisable()
{
    _controllersModel.Remove(&ControllersModel::OnApplyState, this, &ControllersSystem::OnApplyState);
    _controllersModel.Remove(&ControllersModel::OnApplyModificator, this, &ControllersSystem::OnApplyModificator);
}

// The action is taken by value, so that the coroutine holds its own copy while it waits for the
// next frame.
Routine ControllersSystem::DoActionAfterFrame(std::function<void()> action)
{
    co_await NextFrame();
    action();
}

void ControllersSystem::OnApplyState(ControllersStateID id)
{
    if (id == ControllersStateID::None)
        DeactivationAll(); // the current state stays, so that asking for it again does nothing
    else
        _controllersStateMachine->SetState((*_controllerStatesProviderNew)[id]);
}

// Each kind has its own machine and so its own current modificator: applying one for a location
// leaves the tutorial's in place. A reference to none fails all three casts and ends in the
// exception.
void ControllersSystem::OnApplyModificator(Ref<ModificatorBase> modificator)
{
    if (dynamic_cast<LocationModificator*>(modificator.Get()))
        _locationModificatorsStateMachine->SetState(modificator);
    else if (dynamic_cast<MinigameModificator*>(modificator.Get()))
        _minigameModificatorsStateMachine->SetState(modificator);
    else if (dynamic_cast<TutorialModificator*>(modificator.Get()))
        _tutorialModificatorsStateMachine->SetState(modificator);
    else
        throw std::invalid_argument("no modificator, or one of an unknown kind");
}

// Reached through OnProcessState while a state is entered or left. None, or a value outside the
// enum, leaves the switch and throws instead of being ignored.
void ControllersSystem::ProcessModificator(ControllerProcessingID mode, const ControllerList& ids)
{
    switch (mode)
    {
    case ControllerProcessingID::EnableOnlyThese:
        return ControllerProcessingEnableOnlyThese(ids);
    case ControllerProcessingID::EnableNotThese:
        return ControllerProcessingEnableNotThese(ids);
    case ControllerProcessingID::AddThese:
        return ControllerProcessingAddThese(ids);
    case ControllerProcessingID::RemoveThese:
        return ControllerProcessingRemoveThese(ids);
    case ControllerProcessingID::None:
        break;
    }
    throw std::invalid_argument("a controllers state without a way to process its list");
}

// With 1 and 2 active and the list 2, 3, this disables 1, leaves 2 running untouched, and enables
// and starts 3.
void ControllersSystem::ControllerProcessingEnableOnlyThese(const ControllerList& ids)
{
    // Loops over a copy, because Deactivation removes ids from the set.
    for (const ControllerID id : ControllerList(_controllersModel->ActiveControllerIDs.Ids()))
        if (!Contains(ids, id))
            Deactivation(id);
    ActivateAndStart(ids);
}

// Switches on everything else that has an entry in _classNames, in the order of the ids. Ids whose
// class doesn't exist are among them; Activation skips those.
void ControllersSystem::ControllerProcessingEnableNotThese(const ControllerList& ids)
{
    for (const ControllerID id : ids)
        Deactivation(id);
    ControllerList others;
    for (const auto& [id, name] : _classNames)
        if (!Contains(ids, id))
            others.push_back(id);
    ActivateAndStart(others);
}

// Picks the inactive ids before it enables any, so that Startup isn't called for controllers that
// already run, which it would log as an error. Duplicates are dropped for the same reason: with 2
// active, the list 2, 3, 3 leaves just 3.
void ControllersSystem::ActivateAndStart(const ControllerList& ids)
{
    ControllerList added;
    for (const ControllerID id : ids)
        if (!_controllersModel->ActiveControllerIDs.Contains(id) && !Contains(added, id))
            added.push_back(id);
    for (const ControllerID id : added)
        Activation(id);
    for (const ControllerID id : added)
        Startup(id);
}

// Doesn't filter as ActivateAndStart does. An id that is already active isn't enabled again but
// still gets Startup, which starts it if it hasn't been started and logs an error otherwise.
void ControllersSystem::ControllerProcessingAddThese(const ControllerList& ids)
{
    for (const ControllerID id : ids)
        Activation(id);
    for (const ControllerID id : ids)
        Startup(id);
}

void ControllersSystem::ControllerProcessingRemoveThese(const ControllerList& ids)
{
    for (const ControllerID id : ids)
        Deactivation(id);
}

// Does nothing for an active id or a missing class, but an id without a class name makes GetNew
// throw to the caller. If Enable throws, that is logged and the controller still counts as active,
// so Startup and Deactivation reach it.
void ControllersSystem::Activation(ControllerID id)
{
    if (_controllersModel->ActiveControllerIDs.Contains(id))
        return;
    Instance instance = GetNew(id);
    if (!instance.controller)
        return;
    try
    {
        if (EditorGameSettings::Instance()->ShowControllersSystemLogs())
            Logger::Log(id, "Enable");
        instance.controller->Enable();
    }
    catch (...)
    {
        Logger::Exception(Text::Format("Exception on Enable controller {0}: ", NameOf(id)));
    }
    // Registered only after Enable, so during Enable Find gives none for this id.
    _controllers[id] = std::move(instance);
    _controllersModel->ActiveControllerIDs.Add(id);
}

// Counts a controller as started only once Start has returned. If Start throws, the id stays
// active but not started, so a later Startup tries again.
void ControllersSystem::Startup(ControllerID id)
{
    if (!_controllersModel->ActiveControllerIDs.Contains(id))
        return;
    if (_controllersModel->StartedControllersIDs.Contains(id))
    {
        Log::Error(Text::Format("Blocked {0}. Startup in already started controller", NameOf(id)));
        return;
    }
    try
    {
        Find(id)->Start();
        if (_controllersModel->ActiveControllerIDs.Contains(id)) // the controller may have ended itself
            _controllersModel->StartedControllersIDs.Add(id);
    }
    catch (...)
    {
        Logger::Exception(Text::Format("Exception on Start controller {0}: ", NameOf(id)));
    }
}

// The controller leaves the maps only after Disable, so Find still gives it while Disable runs.
void ControllersSystem::Deactivation(ControllerID id)
{
    if (!_controllersModel->ActiveControllerIDs.Contains(id))
        return;
    const Ref<IController> controller = Find(id);
    if (const auto subscriber = dynamic_cast<Subscriber*>(controller.Get()))
        subscriber->StopListening();
    controller->Disable();
    auto known = _controllers.extract(id);
    if (!known) // Disable has already deactivated it
        return;
    Instance instance = std::move(known.mapped());
    _controllersModel->ActiveControllerIDs.Remove(id);
    _controllersModel->StartedControllersIDs.Remove(id);
    // A plain controller waits in the pool for the next GetNew. A component has no owner in the
    // instance and is destroyed; the cast goes across from the interface to the Object that
    // Destroy needs.
    if (instance.owned)
        _controllersPool[id] = std::move(instance);
    else
        ::Destroy(Ref<Object>(dynamic_cast<Object*>(instance.controller.Get())));
}

void ControllersSystem::ConditionalActivation(ControllerID id)
{
    if (_tutorialModificatorsStateMachine->DeActivatedController(id))
        Log::Info(Text::Format("<color=red>Tutorial modificator blocked {0} activation </color>", NameOf(id)));
    else
        Activation(id);
}

void ControllersSystem::ConditionalStartup(ControllerID id)
{
    if (_tutorialModificatorsStateMachine->DeActivatedController(id))
        Log::Info(Text::Format("<color=red>Tutorial modificator blocked {0} startup </color>", NameOf(id)));
    else
        Startup(id);
}

// Asks the opposite question from the two methods above: what the tutorial has activated must stay
// enabled.
void ControllersSystem::ConditionalDeactivation(ControllerID id)
{
    if (_tutorialModificatorsStateMachine->ActivatedController(id))
        Log::Info(Text::Format("<color=red>Tutorial modificator blocked {0} deactivation </color>", NameOf(id)));
    else
        Deactivation(id);
}

// The copy is needed because each Deactivation shortens the list that Ids() refers to.
void ControllersSystem::DeactivationAll()
{
    ControllerProcessingRemoveThese(ControllerList(_controllersModel->ActiveControllerIDs.Ids()));
}

// Calls Destroy without Disable, and itself leaves the active ids and the maps as they are.
void ControllersSystem::DestroyAll()
{
    for (const ControllerID id : ControllerList(_controllersModel->ActiveControllerIDs.Ids()))
        try
        {
            Find(id)->Destroy();
        }
        catch (...) // the other controllers must still be destroyed
        {
            Logger::Exception(Text::Format("Exception on Destroy controller {0}: ", NameOf(id)));
        }
}

// Gives only controllers that have been enabled, not those that wait in the pool.
Ref<IController> ControllersSystem::Find(ControllerID id) const
{
    const auto found = _controllers.find(id);
    return found == _controllers.end() ? nullptr : found->second.controller;
}

bool ControllersSystem::HasClass(ControllerID id) const
{
    const auto name = _classNames.find(id);
    return name != _classNames.end() && Types::Find(name->second);
}

// A pooled controller is returned before the class name is looked up, and without a new injection.
// It keeps its old field values, and a class given to SetClass isn't used while an instance waits
// in the pool.
ControllersSystem::Instance ControllersSystem::GetNew(ControllerID id)
{
    if (auto pooled = _controllersPool.extract(id))
        return std::move(pooled.mapped());

    const auto name = _classNames.find(id);
    if (name == _classNames.end())
    {
        Log::Error("Error here");
        throw std::out_of_range("no controller has this id");
    }
    const TypeInfo* const type = Types::Find(name->second);
    if (!type)
    {
        // insert reports true just the first time, so a missing class is logged once per id,
        // however often it is asked for.
        if (_missing.insert(id).second)
            Log::Warning(Text::Format("{0} never runs: there is no class {1}", NameOf(id), name->second));
        return {};
    }

    Instance instance;
    Object* object;
    if (type->isComponent)
        object = &GetGameObject().AddInjectable(*type);
    else
    {
        instance.owned = type->make();
        object = instance.owned.get();
    }
    // Must come before Enable, which Activation calls on the returned instance and which may use
    // the injected members.
    _injectionSystem->Inject(*object);
    // The interface isn't an Object itself, so the reference takes the life of the whole object. A
    // class that doesn't implement IController makes the cast throw std::bad_cast.
    instance.controller = Ref<IController>(&dynamic_cast<IController&>(*object), object->GetLife());
    return instance;
}
} // namespace Core::Controllers
