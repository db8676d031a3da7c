/*
 * Lets a modificator switch controllers on and off when it is entered, and apply the reverse when
 * it is left. It knows no controllers itself, but raises one event per id. ModificatorStateMachine
 * connects these events, for the duration of a change, to the three steps it was built with, so
 * the same modificator code works under different rules. The providers choose modificators by id
 * and create a new one for each request for the null value.
 */
#include "core/controllers/Modificators.h"

#include "core/controllers/ControllersSystem.h"
#include "engine/log/Log.h"

namespace Core::Controllers
{
REGISTER_TYPE(ModificatorBase)
REGISTER_TYPE(TutorialModificator)
REGISTER_TYPE(LocationModificator)
REGISTER_TYPE(MinigameModificator)
REGISTER_TYPE(LocationModificatorsProvider)
REGISTER_TYPE(MinigameModificatorProvider)

namespace
{
// `old` becomes the owner of the new object; the caller gets just a reference.
template <class T>
Ref<T> Replace(std::unique_ptr<T>& old)
{
    if (old)
        Bury(std::move(old)); // the current modificator may still be leaving
    old = Create<T>();
    return old;
}
} // namespace

void ModificatorBase::Entry::Describe(Fields& fields)
{
    fields("collection", collection);
    fields("processing", processing);
}

// All switching comes before the first start, so a controller that starts finds the whole
// modificator applied.
void ModificatorBase::Enter()
{
    ActivateDeactivateControllers(true);
    TryStartControllers();
}

void ModificatorBase::Exit()
{
    ActivateDeactivateControllers(false);
    TryStartControllers();
}

bool ModificatorBase::Lists(ProcessingType type, ControllerID id) const
{
    return std::ranges::any_of(
        _modificators, [&](const Entry& entry)
        { return entry.processing == type && std::ranges::count(entry.collection->ControllerIDs(), id) > 0; });
}

// Entering applies each entry as written, leaving applies its opposite. For a Deactivate entry
// with activating false, false == false holds, so OnActivateController is raised for its ids.
void ModificatorBase::ActivateDeactivateControllers(bool activating)
{
    for (const auto& [collection, type] : _modificators)
    {
        const auto& event =
            (type == ProcessingType::Activate) == activating ? OnActivateController : OnDeactivateController;
        for (const ControllerID id : collection->ControllerIDs())
            event(id);
    }
}

// Starts concern only the Activate entries. Startup ignores those that aren't active, such as the
// ones that Exit has just deactivated.
void ModificatorBase::TryStartControllers()
{
    for (const auto& [collection, type] : _modificators)
        if (type == ProcessingType::Activate)
            for (const ControllerID id : collection->ControllerIDs())
                OnStartController(id);
}

// An id without an entry is a normal case here: the out_of_range from the base class selects the
// default, while other exceptions pass through.
Ref<LocationModificator> LocationModificatorsProvider::Item(EnvironmentSceneID id) const
{
    try
    {
        return ProviderScriptable::Item(id);
    }
    catch (const std::out_of_range&)
    {
        Log::Info(std::string(NameOf(id)) + " not found. Default key value is used");
        return _defaultLocationModificator;
    }
}

Ref<LocationModificator> LocationModificatorsProvider::GetNullValue()
{
    return Replace(_nullValue);
}

void LocationModificatorsProvider::Describe(Fields& fields)
{
    ProviderScriptable::Describe(fields);
    fields("_defaultLocationModificator", _defaultLocationModificator);
}

Ref<MinigameModificator> MinigameModificatorProvider::GetNullValue()
{
    return Replace(_nullValue);
}

// Connects one modificator to the system for as long as this object lives. It reads the steps from
// the machine, which must therefore outlive it.
class ModificatorStateMachine::Subscription
{
public:
    Subscription(const ModificatorStateMachine& machine, Ref<ModificatorBase> modificator)
        : _machine(machine),
          _modificator(std::move(modificator))
    {
        if (!_modificator)
            return;
        _modificator->OnActivateController.Add(_machine._system.Get(), _machine._activate);
        _modificator->OnDeactivateController.Add(_machine._system.Get(), _machine._deactivate);
        _modificator->OnStartController.Add(_machine._system.Get(), _machine._start);
    }
    ~Subscription()
    {
        _modificator.Remove(&ModificatorBase::OnActivateController, _machine._system.Get(), _machine._activate);
        _modificator.Remove(&ModificatorBase::OnDeactivateController, _machine._system.Get(), _machine._deactivate);
        _modificator.Remove(&ModificatorBase::OnStartController, _machine._system.Get(), _machine._start);
    }
    Subscription(const Subscription&) = delete;
    Subscription& operator=(const Subscription&) = delete;

private:
    const ModificatorStateMachine& _machine;
    Ref<ModificatorBase> _modificator;
};

ModificatorStateMachine::ModificatorStateMachine(
    ControllersSystem& system, Strategy activate, Strategy deactivate, Strategy start)
    : _system(system),
      _activate(activate),
      _deactivate(deactivate),
      _start(start)
{
}

// The old modificator must be heard while it is left and the new one while it is entered, so both
// are connected before the base call. They are disconnected when this returns or throws.
void ModificatorStateMachine::SetState(Ref<ModificatorBase> newState)
{
    const Subscription ofOld(*this, CurrentState());
    const Subscription ofNew(*this, newState);
    StateMachineBase::SetState(newState);
}
} // namespace Core::Controllers
