/*
 * Translates container ids into containers and back. The inventory, hot bar and equipment are
 * asked for through their own models; for other ids the components collected in Awake are
 * searched. The reverse lookup goes through GetContainer too, so it recognises the container of
 * such a component only while that component reports it as active.
 */
#include "items/containers/ContainersModel.h"

#include "core/ids/ItemIDs.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/scene/Scene.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryEquipmentModel.h"
#include "items/containers/InventoryModel.h"

namespace Game::Models
{
REGISTER_TYPE(ContainersModel, Order::Model)
REGISTER_TYPE(LootGroupModel, Order::Model)

void ContainersModel::Awake()
{
    SceneManager::Current().ForEachRoot(
        GetGameObject().GetScene(),
        [this](GameObject& root)
        {
            for (const Ref<IActiveContainer>& active : root.GetComponentsInChildren<IActiveContainer>(true))
                _active.push_back(active);
            return true;
        });
}

Ref<ItemsContainer> ContainersModel::GetContainer(ContainerID id) const
{
    switch (id)
    {
    case ContainerID::None:
        return {};
    case ContainerID::Inventory:
        return Core::Model<InventoryModel>()->ItemsContainer();
    case ContainerID::HotBar:
        return Core::Model<HotBarModel>()->ItemsContainer();
    case ContainerID::Equipment:
        return Core::Model<InventoryEquipmentModel>()->ItemsContainer();
    default:
        // The first component with this id decides, even when it has nothing open and returns
        // null.
        for (const Ref<IActiveContainer>& active : _active)
            if (active && active->ContainerID() == id)
                return active->ActiveContainer();
        return {};
    }
}

ContainerID ContainersModel::GetContainerID(const Ref<ItemsContainer>& container) const
{
    using enum ContainerID;
    // With nothing open, GetContainer returns null for an id such as Loom, and a null container
    // would match it. So null is ruled out first.
    if (container)
        for (const ContainerID id : {Inventory, HotBar, Equipment, Loom, Loot, Furnace, CampFire})
            if (GetContainer(id) == container)
                return id;
    return None;
}

Ref<ItemsContainer> LootGroupModel::ActiveContainer() const
{
    return ActiveLoot ? Ref<ItemsContainer>(ActiveLoot->ItemsContainer()) : nullptr;
}
} // namespace Game::Models
