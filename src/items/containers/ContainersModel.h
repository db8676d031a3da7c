#pragma once

#include "core/ids/ItemIDs.h"
#include "engine/scene/Component.h"

namespace Game
{
class ItemsContainer;

// A model that knows which container of a kind is open: of chests, of furnaces … It stands in the core scene.
class IActiveContainer
{
public:
    virtual ~IActiveContainer() = default;
    virtual enum ContainerID ContainerID() const = 0;
    virtual Ref<ItemsContainer> ActiveContainer() const = 0; // may be none
};

// Anything in the world with a container that can be opened.
class IContainerOwner
{
public:
    virtual ~IContainerOwner() = default;
    virtual Game::ItemsContainer& ItemsContainer() = 0;
};
} // namespace Game

namespace Game::Models
{
// Names the containers that are live at the moment, so that windows can speak of any of them.
class ContainersModel : public Component
{
public:
    void Awake() override;

    // None when there is none, or none is open.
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
