/*
 * Finds variables by a linear search over their names and merges one set into another; entries may
 * be null, so both skip them.
 */
#include "engine/behaviour_tree/BehaviourVariables.h"

#include "engine/Application.h"

REGISTER_TYPE(SharedBool)
REGISTER_TYPE(SharedInt)
REGISTER_TYPE(SharedFloat)
REGISTER_TYPE(SharedVector)
REGISTER_TYPE(SharedString)
REGISTER_TYPE(SharedObject)
REGISTER_TYPE(SharedObjectList)

namespace
{
class GlobalVariables : public System
{
public:
    BehaviourVariables variables;
};
} // namespace

BehaviourVariables& BehaviourVariables::Global()
{
    return Application::Current().Get<GlobalVariables>().variables;
}

BehaviourVariable* BehaviourVariables::FindAny(std::string_view name) const
{
    for (const auto& variable : _all)
        if (variable && variable->name == name)
            return variable.get();
    return nullptr;
}

void BehaviourVariables::Take(BehaviourVariables&& others)
{
    for (auto& variable : others._all)
    {
        if (!variable)
            continue; // its class doesn't exist
        // Erasing before adding replaces the whole variable, its kind included: our Speed 3 and
        // their Speed 5 leave only 5. If the other set has a name twice, its later one stays.
        std::erase_if(_all, [&](const auto& known) { return !known || known->name == variable->name; });
        _all.push_back(std::move(variable));
    }
    others._all.clear();
}
