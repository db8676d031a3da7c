#pragma once

#include "engine/scene/Component.h"

class Collider;

namespace Game
{
class CoinObject;
class ItemPickup;

// Makes a bag fly to the player by itself once it has landed, if all of it fits. Otherwise it waits to be picked up.
class AutoPickup : public Component
{
public:
    void SetColliderActive(bool isActive); // that by which the player can look at the bag

    // Something that has a look of its own lies there as what it is, not as a bag.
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
    bool itemsCollected = false; // it was decided whether it flies
};
} // namespace Game
