#pragma once

#include "engine/scene/Component.h"

class Collider;

namespace Game
{
class CoinObject;
class ItemPickup;

// Makes a bag fly to the player once it has landed, if everything in it fits. Otherwise it waits to be picked up.
class AutoPickup : public Component
{
public:
    void SetColliderActive(bool isActive); // the collider by which the player can look at the bag

    // Shows the item itself instead of a bag, if the item has its own look.
    void ShowItem();

    void Awake() override;
    void Update() override;
    void Describe(Fields& fields) override;

private:
    void Decide();

    Ref<CoinObject> _coinObject;
    Ref<ItemPickup> _itemPickup;
    Ref<Collider> _hitBox;
    Ref<GameObject> _view;       // the bag
    bool itemsCollected = false; // it has already decided whether to fly
};
} // namespace Game
