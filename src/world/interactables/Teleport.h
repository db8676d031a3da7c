#pragma once

#include "control/player/PlayerRespawnPoints.h"
#include "items/definitions/ItemData.h"
#include "persistence/DataBase.h"
#include "world/activators/ColliderTriggerModel.h"
#include "world/interactables/ItemsRelatedInteractableBase.h"
#include "world/markers/SideTask.h"

namespace Game
{
class CellModel;

// One of a pair of gates: a player who walks into it comes out of the other. The player brings items to one of them,
// and then both work for good. While he has all of them with him, a marker leads there.
class Teleport : public ItemsRelatedInteractableBase, public IReturnGate, public ISideTask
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
    const std::string& ZoneName() const { return zoneName; } // of the place around it, as of a ZoneModel
    Ref<Transform> PlayerSpawnPosition() const override { return playerSpawnPosition; } // where the player arrives
    bool IsAside() const override { return true; }
    std::string Words() const override; // where it leads
    bool ItemsPlaced() const { return data->itemsPlaced; }
    Event<> OnItemsPlaced;

    std::vector<std::shared_ptr<SavableItem>> RequiredItems() const override;
    bool CanUse() const override { return !ItemsPlaced() && !dependOnReletedTeleport; }
    void Use() override;

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void SetUp();
    void OnChangeCell(CellModel&) { ShowOffer(); }
    void ShowOffer();
    bool IsPlayerNear() const;
    void OnEnteredTrigger(Collider& collider);
    Routine TeleportPlayer();

    std::shared_ptr<Data> data = Share<Data>();
    std::vector<RequiredItem> requiredItems;
    // The player looks at it to bring the items, or to learn that the other gate takes them.
    Ref<Collider> interactionCollider;
    Ref<Collider> teleportCollider;
    Ref<ColliderTriggerModel> colliderTriggerModel; // of the teleport collider
    Ref<GameObject> activeTeleportObject;           // shown while the gate works
    Ref<Teleport> reletedTeleport;                  // the other gate of the pair
    bool dependOnReletedTeleport = false;           // needs no items itself
    Ref<Transform> playerSpawnPosition;
    std::string zoneName;
    Ref<GameObject> _offer;    // a marker, shown while the player can pay; may be none
    bool _isNewlyOpen = false; // nobody has walked through since
    bool processed = false;    // a saved state was loaded
};
} // namespace Game
