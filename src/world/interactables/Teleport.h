#pragma once

#include "control/player/PlayerRespawnPoints.h"
#include "items/definitions/ItemData.h"
#include "persistence/DataBase.h"
#include "world/activators/ColliderTriggerModel.h"
#include "world/interactables/ItemsRelatedInteractableBase.h"

namespace Game
{
// One of a pair of gates: a player who walks into it comes out of the other. The player brings items to one of them,
// and then both work for good.
class Teleport : public ItemsRelatedInteractableBase, public IReturnGate
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool itemsPlaced = false;
        void SeItemsPlaced(bool arePlaced);
        void Describe(Fields& fields) override;
    };

    bool Active() const override;
    Ref<Transform> PlayerSpawnPosition() const override { return playerSpawnPosition; } // where the player arrives
    bool ItemsPlaced() const { return data->itemsPlaced; }
    Event<> OnItemsPlaced;

    std::vector<std::shared_ptr<SavableItem>> RequiredItems() const override;
    bool CanUse() const override { return !ItemsPlaced(); }
    void Use() override;

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void SetUp();
    void OnEnteredTrigger(Collider& collider);
    Routine TeleportPlayer();

    std::shared_ptr<Data> data = Share<Data>();
    std::vector<RequiredItem> requiredItems;
    Ref<Collider> interactionCollider; // the player looks at it to bring the items
    Ref<Collider> teleportCollider;
    Ref<ColliderTriggerModel> colliderTriggerModel; // of the teleport collider
    Ref<GameObject> activeTeleportObject;           // shown while the gate works
    Ref<Teleport> reletedTeleport;                  // the other gate of the pair
    bool dependOnReletedTeleport = false;           // needs no items itself
    Ref<Transform> playerSpawnPosition;
    bool processed = false; // a saved state was loaded
};
} // namespace Game
