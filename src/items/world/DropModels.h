#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game
{
class SavableItem;
}

namespace Game::Models
{
// Asks for an item to be put into the world. A controller answers; without it nothing happens, and the result is none.
class DropItemModel : public Component
{
public:
    using Item = const std::shared_ptr<SavableItem>&;

    // Drops it near the place, or near the player without one. It disappears after a while, unless told otherwise.
    Ref<GameObject> DropItem(Item item, const Ref<Transform>& place = {}, bool removeAutoDestroy = false) const
    {
        return OnItemDrop(item, place, removeAutoDestroy).value_or(nullptr);
    }
    Ref<GameObject> DropItemFloating(Item item, const Vector3& position, bool autoPickup, bool closeToPlayer) const
    {
        return OnItemDropFloating(item, position, autoPickup, closeToPlayer).value_or(nullptr);
    }
    void ItemDropped(const Ref<GameObject>& object) { OnItemDropped(object); }
    void ItemDroppedFloating(const Ref<GameObject>& object) { OnItemDroppedFloating(object); }

    Hook<Ref<GameObject>(Item, const Ref<Transform>&, bool)> OnItemDrop;
    Hook<Ref<GameObject>(Item, const Vector3&, bool, bool)> OnItemDropFloating;
    Event<const Ref<GameObject>&> OnItemDropped;
    Event<const Ref<GameObject>&> OnItemDroppedFloating;
};

// The same for many items at once, which are put into containers that can be opened.
class DropContainerModel : public Component
{
public:
    using Items = const std::vector<std::shared_ptr<SavableItem>>&;
    using Containers = std::vector<Ref<GameObject>>;

    Containers DropContainer(const Vector3& point, float scatterRadius, Items items, bool big) const
    {
        return OnDropContainer(point, scatterRadius, items, big).value_or(Containers());
    }

    Hook<Containers(const Vector3&, float, Items, bool)> OnDropContainer;
};
} // namespace Game::Models
