#include "world/interactables/Teleport.h"

#include "control/player/PlayerEventHandler.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ModelsSystem.h"
#include "engine/math/Math.h"
#include "engine/physics/CharacterController.h"
#include "engine/text/Format.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/service/InventoryOperationsModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "ui/messages/ZoneModel.h"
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
    return dependOnReletedTeleport ? reletedTeleport && reletedTeleport->ItemsPlaced() : ItemsPlaced();
}

std::string Teleport::Words() const
{
    if (!reletedTeleport)
        return "";
    return Text::Format(
        Core::Model<Models::LocalizationModel>()->GetString(LocalizationKeyID::Sign_Portal),
        Models::ZoneModel::TextOf(reletedTeleport->ZoneName()));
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
        if (ItemsPlaced())
            OnItemsPlaced();
    }
    Listen(colliderTriggerModel->OnEnteredTrigger, &Teleport::OnEnteredTrigger);
    if (_offer)
        for (ItemsContainer* const container :
             {&Core::Model<Models::InventoryModel>()->ItemsContainer(),
              &Core::Model<Models::HotBarModel>()->ItemsContainer()})
            Listen(container->OnChangeCell, &Teleport::OnChangeCell);
    SetUp();
}

void Teleport::SetUp()
{
    interactionCollider->SetEnabled(!Active());
    teleportCollider->SetEnabled(Active());
    activeTeleportObject->SetActive(Active());
    ShowOffer();
}

void Teleport::ShowOffer()
{
    const auto items = Core::Model<Models::InventoryOperationsModel>();
    if (_offer)
        _offer->SetActive(
            CanUse() && std::ranges::all_of(
                            requiredItems,
                            [&](const RequiredItem& item) { return items->GetItemCount(item.Name) >= item.Amount; }));
}

void Teleport::Use()
{
    data->SeItemsPlaced(true);
    SetUp();
    _isNewlyOpen = true;
    OnItemsPlaced();
    Core::Model<Models::SpesialMessagesModel>()->Hint(
        "door", Core::Model<Models::LocalizationModel>()->GetString(LocalizationKeyID::Sign_Portal_Help), Words(),
        [gate = Ref(this)] { return !gate || !gate->IsPlayerNear(); });
}

bool Teleport::IsPlayerNear() const
{
    constexpr float nearby = 15; // metres
    const Vector3 player = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform().Position();
    return Math::Distance(player, GetTransform().Position()) < nearby;
}

void Teleport::OnEnteredTrigger(Collider& collider)
{
    if (Active() && collider.GetComponent<Sundrift::PlayerEventHandler>())
        StartRoutine(TeleportPlayer());
}

// Moves the player once the screen is dark.
Routine Teleport::TeleportPlayer()
{
    const auto health = Core::Model<Models::PlayerHealthModel>();
    if (health->IsDead())
        co_return;
    Views::ViewsSystem::Instance()->Show(ViewConfigID::TeleportEffectConfig);
    co_await Seconds(0.2f);
    if (health->IsDead())
        co_return;
    const auto player = Core::Model<Sundrift::PlayerEventHandler>();
    player->GetComponent<CharacterController>()->Move({}); // makes the controller forget the ground it stood on
    player->SetPosition(reletedTeleport->PlayerSpawnPosition()->Position());
    Core::Model<Models::SpesialMessagesModel>()->NoteSuccess(); // nobody has to be told to walk in any more
    if (!reletedTeleport->ZoneName().empty())
        Core::Model<Models::ZoneModel>()->PlayerEnterZone(reletedTeleport->ZoneName());
    if (std::exchange(_isNewlyOpen, false))
        Core::Model<Models::SpesialMessagesModel>()->Hint(
            "door", Models::ZoneModel::TextOf(reletedTeleport->ZoneName()),
            Core::Model<Models::LocalizationModel>()->GetString(LocalizationKeyID::Zone_New_Help));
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
    fields("zoneName", zoneName);
    fields("_offer", _offer);
}
} // namespace Game
