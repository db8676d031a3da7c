/*
 * Opens a gate for good once its items are given, and moves a player who enters its trigger to the
 * spawn position of the other gate. A gate either keeps its own saved state or follows that of its
 * partner, whose OnItemsPlaced event makes it set itself up again. SetUp derives the colliders and
 * the visible object from Active, so it has to follow each change of state.
 */
#include "world/interactables/Teleport.h"

#include "control/player/PlayerEventHandler.h"
#include "core/ids/ViewConfigID.h"
#include "core/ModelsSystem.h"
#include "engine/physics/CharacterController.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/interactables/RequiredItems.h"

namespace Game
{
REGISTER_TYPE(Teleport)
REGISTER_TYPE_AS("Teleport.Data", Teleport::Data)

void Teleport::Data::SeItemsPlaced(bool arePlaced)
{
    WriteData([&] { itemsPlaced = arePlaced; });
}

void Teleport::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("itemsPlaced", itemsPlaced);
}

bool Teleport::Active() const
{
    // A gate that depends on its partner ignores its own record, and stays shut if it has no
    // partner.
    return dependOnReletedTeleport ? reletedTeleport && reletedTeleport->ItemsPlaced() : ItemsPlaced();
}

std::vector<std::shared_ptr<SavableItem>> Teleport::RequiredItems() const
{
    return MakeItems(requiredItems);
}

void Teleport::OnEnable()
{
    if (dependOnReletedTeleport)
        Listen(reletedTeleport->OnItemsPlaced, &Teleport::SetUp);
    else if (!processed)
    {
        processed = Core::Storage::LoadRecord(data);
        // A loaded state raises the event as well, for a partner that was enabled earlier and
        // began to listen. A partner enabled later reads the state in its own SetUp.
        if (ItemsPlaced())
            OnItemsPlaced();
    }
    Listen(colliderTriggerModel->OnEnteredTrigger, &Teleport::OnEnteredTrigger);
    SetUp();
}

void Teleport::SetUp()
{
    // Only a gate that still waits for its own items can be looked at. Without items this collider
    // is on and the teleport collider off; with them it is the reverse; a dependent gate never
    // turns this one on.
    interactionCollider->SetEnabled(!Active() && !dependOnReletedTeleport);
    teleportCollider->SetEnabled(Active());
    activeTeleportObject->SetActive(Active());
}

void Teleport::Use()
{
    // Must come first: SetUp and the partner that hears the event both read this state.
    data->SeItemsPlaced(true);
    SetUp();
    OnItemsPlaced();
}

void Teleport::OnEnteredTrigger(Collider& collider)
{
    if (Active() && collider.GetComponent<Sundrift::PlayerEventHandler>())
        StartRoutine(TeleportPlayer());
}

// Moves the player once the screen is dark, which takes as long when a window or death has stopped time.
Routine Teleport::TeleportPlayer()
{
    const auto health = Core::Model<Models::PlayerHealthModel>();
    if (health->IsDead())
        co_return;
    Views::ViewsSystem::Instance()->Show(ViewConfigID::TeleportEffectConfig);
    // The same time as the default fadeTime of TeleportEffectView; if only one of them changes,
    // the move no longer falls on the moment when the fade ends.
    co_await RealSeconds(0.2f);
    // Asked a second time because the player may have died during the wait.
    if (health->IsDead())
        co_return;
    const auto player = Core::Model<Sundrift::PlayerEventHandler>();
    player->GetComponent<CharacterController>()->Move({}); // makes the controller forget the ground it stood on
    player->SetPosition(reletedTeleport->PlayerSpawnPosition()->Position());
}

void Teleport::Describe(Fields& fields)
{
    fields("data", data);
    fields("requiredItems", requiredItems);
    fields("interactionCollider", interactionCollider);
    fields("teleportCollider", teleportCollider);
    fields("colliderTriggerModel", colliderTriggerModel);
    fields("activeTeleportObject", activeTeleportObject);
    fields("reletedTeleport", reletedTeleport);
    fields("dependOnReletedTeleport", dependOnReletedTeleport);
    fields("playerSpawnPosition", playerSpawnPosition);
}
} // namespace Game
