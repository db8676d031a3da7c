/*
 * Fills, changes and removes a tomb. Initialize sorts and copies the items and replaces the record
 * in one write, and later removals go through WriteData too. At its start TombController drops the
 * items whose kind is unknown, and it deletes the object when the tomb raises OnDestroyTomb.
 */
#include "vitals/death/tomb/TombModel.h"

#include "core/ModelsSystem.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/SavableItem.h"
#include "items/definitions/SavedItem.h"
#include "items/repair/RepairingItemsModel.h"
#include "persistence/StorageModel.h"
#include "world/objects/WorldObjectModel.h"

namespace Game
{
REGISTER_TYPE(TombModel)
REGISTER_TYPE_AS("TombModel.Data", TombModel::Data)
REGISTER_TYPE(TombController)
REGISTER_TYPE(TombInteractable)

namespace
{
Core::Storage::StorageModel& Storage()
{
    return *Core::Model<Core::Storage::StorageModel>();
}

// An item without the property counts as 0.
int PriorityOf(const TombModel::Item& item)
{
    const ItemProperty::Value* const priority = item->GetProperty("Priority");
    return priority ? priority->Int.Current : 0;
}
} // namespace

void TombModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("PlayerLifeTime", PlayerLifeTime);
    fields("PlayerKilled", PlayerKilled);
    fields("PlayerName", PlayerName);
    fields("PlayerImageIndex", PlayerImageIndex);
    fields("ShelterID", ShelterID);
    fields("ShelterLevel", ShelterLevel);
    fields("Items", Items);
    std::erase(Items, nullptr); // gaps in a damaged save
    if (fields.IsReading() && NameOf(ShelterID).empty())
        ShelterID = ShelterModelID::None; // such a save may hold any number
}

void TombModel::Initialize(std::vector<Item> items, Data life)
{
    // Equal priorities keep the order they came in: 0, 5, 0, 2 becomes 5, 2, 0, 0 with the two
    // zeros as before.
    std::ranges::stable_sort(items, std::greater(), PriorityOf);
    for (Item& item : items)
    {
        // The tomb gets its own copy, so that a changed count here doesn't reach the item it was
        // made from.
        item = Share<SavableItem>(*item);
        if (item->HasProperty(ItemProperty::Name::RepairTimeLeft)) // its repair is paid for
            Core::Model<Models::RepairingItemsModel>()->Restore(*item);
    }
    life.Items = std::move(items);
    // Keeps the record's identity, which the assignment below would otherwise overwrite.
    life.SetUUID(_data->UUID());
    _data->WriteData([&] { *_data = std::move(life); });
}

void TombModel::RemoveTombItem(const Item& item)
{
    // The argument may be a reference into this very vector, so a copy of the pointer is compared
    // while elements move.
    _data->WriteData([&] { std::erase(_data->Items, Item(item)); });
}

void TombModel::ClearTombItems()
{
    _data->WriteData([this] { _data->Items.clear(); });
}

void TombModel::UUIDInitialize()
{
    Core::Storage::LoadRecord(_data);
    OnDataInitialize();
}

void TombController::LoadTombItems()
{
    // Loops over a copy, because RemoveTombItem erases from the original.
    for (const TombModel::Item& item : std::vector(_tombModel->Items()))
        if (!FindKind(*item))
        {
            // Must come before the removal, or the copy would lack the item.
            Storage().KeepCopy(_tombModel->Life(), "an item that no longer exists: " + std::to_string(item->Id));
            _tombModel->RemoveTombItem(item);
        }
}

void TombController::ReleaseObject()
{
    GetComponent<WorldObjectModel>()->Delete();
    Destroy(GetGameObject());
}
} // namespace Game
