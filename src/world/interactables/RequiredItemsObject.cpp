/*
 * Swaps a ghost for the real object once the required items are given, and keeps that in a saved
 * record. Enabling loads the record and shows the state it holds; Use changes the state, tells the
 * scene and shows it again. SetupView derives the view from the record alone, so it must run after
 * each change.
 */
#include "world/interactables/RequiredItemsObject.h"

#include "items/definitions/ItemsDB.h"
#include "world/interactables/RequiredItems.h"

namespace Game
{
REGISTER_TYPE(RequiredItemsObject)
REGISTER_TYPE_AS("RequiredItemsObject.Data", RequiredItemsObject::Data)

std::vector<std::shared_ptr<SavableItem>> MakeItems(const std::vector<RequiredItem>& items)
{
    std::vector<std::shared_ptr<SavableItem>> made;
    for (const RequiredItem& item : items)
    {
        made.push_back(Share<SavableItem>(Models::ItemsDB::Instance().GetItem(item.Name), 1));
        made.back()->SetCount(item.Amount); // may be more than a stack
    }
    return made;
}

void RequiredItemsObject::Data::SetItemsPlaced(bool arePlaced)
{
    WriteData([&] { ItemsPlaced = arePlaced; });
}

void RequiredItemsObject::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("ItemsPlaced", ItemsPlaced);
}

std::vector<std::shared_ptr<SavableItem>> RequiredItemsObject::RequiredItems() const
{
    return MakeItems(requiredItems);
}

void RequiredItemsObject::OnEnable()
{
    // Once a record was loaded, enabling again does nothing. If none was found, the next enabling
    // looks for it again.
    if (processed)
        return;
    // Without saving, processed stays false, and each enabling only shows the state that is in
    // memory.
    if (!_ignorSave)
        processed = Core::Storage::LoadRecord(_data);
    SetupView();
}

void RequiredItemsObject::Use()
{
    // The state changes first, so listeners of the event already see the items as placed. The
    // ghost gives way to the real object only after them.
    SetItemsPlaced(true);
    _onItemsPlaced();
    SetupView();
}

void RequiredItemsObject::SetupView()
{
    // The two are opposites: before the items are placed the ghost is active and the real object
    // isn't, afterwards the reverse.
    SetActiveGhostObject(!ItemsPlaced());
    SetActiveRealObject(ItemsPlaced());
}

void RequiredItemsObject::SetActiveGhostObject(bool isActive)
{
    if (_ghostObject)
        _ghostObject->SetActive(isActive);
}

void RequiredItemsObject::SetActiveRealObject(bool isActive)
{
    if (_realObject)
        _realObject->SetActive(isActive);
}

void RequiredItemsObject::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_ignorSave", _ignorSave);
    fields("requiredItems", requiredItems);
    fields("_ghostObject", _ghostObject);
    fields("_realObject", _realObject);
    fields("_onItemsPlaced", _onItemsPlaced);
}
} // namespace Game
