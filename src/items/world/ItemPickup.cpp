/*
 * Ties a stack of items to its world object and saved record. The item comes from SetItemToAdd, or
 * in UUIDInitialize from the record or the default; from then on a changed count or property marks
 * the record as changed. PickUp and Forget end this. The free functions at the end create such
 * objects for single items and for the contents of a container.
 */
#include "items/world/ItemPickup.h"

#include "core/ModelsSystem.h"
#include "engine/math/Math.h"
#include "engine/render/SpriteRenderer.h"
#include "items/containers/ItemsContainer.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavedItem.h"
#include "items/repair/RepairingItemsModel.h"
#include "persistence/StorageModel.h"
#include "world/objects/DroppedThings.h"
#include "world/objects/RestingThings.h"
#include "world/objects/WorldObjectCreator.h"

namespace Game
{
REGISTER_TYPE(ItemPickup)
REGISTER_TYPE_AS("ItemPickup.Data", ItemPickup::Data)

void ItemPickup::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("ItemToAdd", ItemToAdd);
    fields("IsHasItem", IsHasItem);
}

void ItemPickup::SetItemToAdd(std::shared_ptr<SavableItem> item)
{
    _data->ItemToAdd = std::move(item);
    // Listen reads the item from the record, so it must be stored first, and it must not be null.
    Listen();
    SetIsHasItem(true);
    UpdateSpriteIcon();
}

void ItemPickup::UpdateSpriteIcon()
{
    if (!_icon)
        return;
    // The icon is hidden for an empty pickup and for an item without ItemData.
    const bool isKnown = IsHasItem() && ItemToAdd()->ItemData;
    _icon->SetEnabled(isKnown);
    if (isKnown)
        _icon->SetSprite(ItemToAdd()->ItemData->Icon);
}

void ItemPickup::SetIsHasItem(bool isHasItem)
{
    _data->WriteData([&] { _data->IsHasItem = isHasItem; });
}

// The count changes if the player takes only some of the items.
void ItemPickup::Listen()
{
    SavableItem& item = *_data->ItemToAdd;
    item.StackChanged.Add(this, &ItemPickup::OnStackChanged);
    item.PropertyChanged.Add(this, &ItemPickup::OnPropertyChanged);
    if (item.HasProperty(ItemProperty::Name::RepairTimeLeft))
        Core::Model<Models::RepairingItemsModel>()->Continue(_data->ItemToAdd);
}

void ItemPickup::PickUp()
{
    // The records are deleted through root, so this comes before its object is destroyed.
    Forget();
    Destroy(root->GetGameObject());
}

void ItemPickup::Forget()
{
    // Only the flag changes; ItemToAdd still returns the item afterwards.
    SetIsHasItem(false);
    root->GetComponent<WorldObjectModel>()->Delete();
}

void ItemPickup::UUIDInitialize()
{
    const Ref<Models::ItemsDB> items = Core::Model<Models::ItemsDB>();
    Core::Storage::LoadRecord(_data);
    if (IsHasItem())
    {
        if (!FindKind(*ItemToAdd()))
            Core::Model<Core::Storage::StorageModel>()->KeepCopy(
                *_data, "an item that no longer exists: " + std::to_string(ItemToAdd()->Id));
        // A loaded item doesn't pass through SetItemToAdd, so its listeners are added here, also
        // when its kind is unknown.
        Listen();
    }
    else if (const Ref<const ItemData> item = m_DefaultItem.empty() ? nullptr : items->TryGetItem(m_DefaultItem))
        SetItemToAdd(Share<SavableItem>(*item, m_DefaultAmount));
    // Needed for a loaded item; for a default one SetItemToAdd has already done it.
    UpdateSpriteIcon();
    OnDataInitialize();
}

void ItemPickup::SetOutlineRenderers(std::vector<Ref<Renderer>> renderers)
{
    _renderers = std::move(renderers);
    OnUpdateRendererList(this);
}

void ItemPickup::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("m_DefaultItem", m_DefaultItem);
    fields("m_DefaultAmount", m_DefaultAmount);
    fields("root", root);
    fields("_icon", _icon);
    fields("_renderers", _renderers);
}

ItemPickup& PutIntoWorld(const std::shared_ptr<SavableItem>& item, const Vector3& place, const GameObject* container)
{
    constexpr float fall = 0.2f;
    // If RoomToLie returns a height of 3, the object is created at 3.2 and falls the rest.
    const Vector3 free = RoomToLie(place, bagRadius, container) + Math::Up * fall;
    ItemPickup& pickup = *Core::Model<WorldObjectCreator>()
                              ->Create(item->ItemData->WorldObjectID, free, glm::identity<Quaternion>())
                              .GetGameObject()
                              .GetComponentInChildren<ItemPickup>(true);
    pickup.SetItemToAdd(item);
    return pickup;
}

void LeaveInWorld(const std::shared_ptr<SavableItem>& item, const Vector3& place, const GameObject& container)
{
    const GameObject& thing = PutIntoWorld(item, place, &container).GetGameObject();
    // The timer may sit on an object above the pickup, so the search goes upwards.
    if (const auto delay = thing.GetComponentInParent<DestroyItemTimeDelay>())
        delay->RemoveComponentAndSaveIt();
}

void Spill(ItemsContainer& container, const Vector3& place, const GameObject& from)
{
    for (const auto& cell : container.Cells())
        if (cell->IsHasItem())
            LeaveInWorld(cell->Item(), place, from);
    // The world objects share ownership of the items, so these outlive the emptied cells. Without
    // this step the container would hold them as well.
    container.RemoveAllItems();
}
} // namespace Game
