#pragma once

#include "core/ids/Ids.h"
#include "core/providers/Provider.h"

// Names for the environment scenes, and for the places between which the player travels.
namespace Game::Providers
{
// The names of the scene files.
class SceneNamesProvider : public Core::Providers::ProviderScriptable<EnvironmentSceneID, std::string>
{
public:
    std::string Item(EnvironmentSceneID id) const override { return _data.Contains(id) ? _data[id] : std::string(); }
};

// A place of arrival. It is only a name; the gate that refers to it gives the position.
class EnvironmentTransition : public Asset
{
};

// Numbers the places, so that the one to which the player is on the way can be saved.
class EnvironmentTransitionProvider : public Asset
{
public:
    // None if no place has this number.
    Ref<EnvironmentTransition> operator[](int index) const;
    std::vector<int> TransitionIndexes() const;
    // The first number of the place; -1 if it has none.
    bool TryGetTransitionIndex(const Ref<EnvironmentTransition>& transition, int& index) const;
    void Describe(Fields& fields) override { fields("_map", _map); }

private:
    Dictionary<int, Ref<EnvironmentTransition>> _map;
};
} // namespace Game::Providers
