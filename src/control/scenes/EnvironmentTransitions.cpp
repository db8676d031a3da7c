/*
 * Looks up places of arrival by number and numbers by place. A move stores the number with
 * TryGetTransitionIndex, and a game resumed on the way gets the place back through the index
 * operator.
 */
#include "control/scenes/EnvironmentTransitions.h"

namespace Game::Providers
{
REGISTER_TYPE(SceneNamesProvider)
REGISTER_TYPE(EnvironmentTransition)
REGISTER_TYPE(EnvironmentTransitionProvider)

Ref<EnvironmentTransition> EnvironmentTransitionProvider::operator[](int index) const
{
    const auto* const found = _map.Find(index);
    return found ? *found : nullptr;
}

std::vector<int> EnvironmentTransitionProvider::TransitionIndexes() const
{
    std::vector<int> indexes;
    for (const auto& [index, transition] : _map)
        indexes.push_back(index);
    return indexes;
}

bool EnvironmentTransitionProvider::TryGetTransitionIndex(
    const Ref<EnvironmentTransition>& transition, int& index) const
{
    // A caller gets -1 whenever the result is false, also for a null place, which is never
    // compared with the entries.
    index = -1;
    if (transition)
        for (const auto& [number, place] : _map)
            if (place == transition)
            {
                index = number;
                // The search ends at the first match, so a place entered under two numbers yields
                // the one the map lists first.
                return true;
            }
    return false;
}
} // namespace Game::Providers
