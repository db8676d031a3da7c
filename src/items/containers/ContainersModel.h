#pragma once

#include "core/ids/ItemIDs.h"
#include "engine/scene/Component.h"

namespace Game
{
class ItemsContainer;

// A model that knows which container of a kind is open: of chests, of furnaces … It belongs to the core scene.
class IActiveContainer
{
public:
    virtual ~IActiveContainer() = default;
    virtual enum ContainerID ContainerID() const = 0;
    virtual Ref<ItemsContainer> ActiveContainer() const = 0; // may be none
};

// An object in the world with a container that can be opened.
class IContainerOwner
{
public:
    virtual ~IContainerOwner() = default;
    virtual Game::ItemsContainer& ItemsContainer() = 0;
};
} // namespace Game

namespace Game::Models
{
// Finds the containers that are in use by their ids, so that windows can refer to any of them.
class ContainersModel : public Component
{
public:
    void Awake() override;

    // None if there is no such container, or none is open.
    Ref<ItemsContainer> GetContainer(ContainerID id) const;
    ContainerID GetContainerID(const Ref<ItemsContainer>& container) const;

private:
    std::vector<Ref<IActiveContainer>> _active;
};

// The chest, barrel or tomb whose window was opened last.
class LootGroupModel : public Component, public IActiveContainer
{
public:
    enum ContainerID ContainerID() const override { return ContainerID::Loot; }
    Ref<ItemsContainer> ActiveContainer() const override;

    Ref<IContainerOwner> ActiveLoot;
};
} // namespace Game::Models
