#pragma once

#include "core/ids/Ids.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Core::Controllers
{
class ModificatorBase;

// Controllers in the order in which they were added.
class ControllerIDSet
{
public:
    bool Contains(ControllerID id) const { return std::ranges::find(_ids, id) != _ids.end(); }
    void Add(ControllerID id)
    {
        if (!Contains(id))
            _ids.push_back(id);
    }
    void Remove(ControllerID id) { std::erase(_ids, id); }
    std::size_t Count() const { return _ids.size(); }
    const std::vector<ControllerID>& Ids() const { return _ids; }

private:
    std::vector<ControllerID> _ids;
};

// Knows which controllers run. Other code asks here for a change: by a state, or by a modificator on top of it.
class ControllersModel : public Component
{
public:
    void ApplyState(enum ControllersStateID id);
    void ApplyModificator(Ref<ModificatorBase> modificator);
    Event<enum ControllersStateID> OnApplyState;
    Event<Ref<ModificatorBase>> OnApplyModificator;

    enum ControllersStateID ControllersStateID() const { return _controllersStateID; } // the last one that was set

    // Only ControllersSystem changes these.
    ControllerIDSet ActiveControllerIDs;
    ControllerIDSet StartedControllersIDs; // those whose Start went through

private:
    enum ControllersStateID _controllersStateID = {};
};
} // namespace Core::Controllers
