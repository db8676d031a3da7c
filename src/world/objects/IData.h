#pragma once

#include "persistence/DataBase.h"

namespace Game
{
using Uniques = std::vector<std::shared_ptr<Core::Storage::IUnique>>;

// A component of a world object that has saved records of its own: a bag's items, a campfire's fuel. Every copy of a
// template begins with the same record ids, so a component must not load its records when it is enabled: the creator of
// the object renames the records, and then calls UUIDInitialize.
class IData
{
public:
    virtual ~IData() = default;
    virtual Game::Uniques Uniques() const = 0; // always in the same order
    virtual void UUIDInitialize() = 0;         // the ids are final: load the records
    Event<> OnDataInitialize;
};

// Gives the records of one component their final ids.
using DataProcessing = std::function<void(const Uniques&)>;
} // namespace Game
