#include "items/service/InventoryOperationsModel.h"

#include "core/ids/ItemIDs.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/containers/ItemsContainer.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavableItem.h"
#include "items/service/Currencies.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"

namespace Game::Models
{
REGISTER_TYPE(InventoryOperationsModel, Order::Model)

namespace
{
// Whether the item does something that nothing in the hot bar does as well.
bool IsWorthAPlace(const ItemData& item, const ItemsContainer& hotBar)
{
    namespace Name = ItemProperty::Name;
    const auto has = [&](const auto& isAsGood)
    {
        return std::ranges::any_of(
            hotBar.Cells(), [&](const auto& cell)
            { return cell->IsHasItem() && !cell->Item()->IsBroken() && isAsGood(*cell->Item()->ItemData); });
    };
    const auto power = [](const ItemData& one, const char* property)
    {
        const ItemProperty::Value* const value = one.GetProperty(property);
        return value ? value->Int.Default : 0;
    };
    const auto category = [](const ItemData& one)
    {
        const ItemProperty::Value* const value = one.GetProperty(Name::ItemCategory);
        return value ? value->ItemCategoryID : ItemCategoryID{};
    };
    for (const char* const mining : {Name::MiningWood, Name::MiningStone})
        if (const int own = power(item, mining);
            own > 0 && !has([&](const ItemData& other) { return power(other, mining) >= own; }))
            return true;
    if (item.IsHasProperty(Name::MiningWood) || item.IsHasProperty(Name::MiningStone))
        return false;
    if (category(item) != ItemCategoryID::Weapon) // a shovel, a rod, a shield
        return !has([&](const ItemData& other) { return other.Id == item.Id; });
    return !has(
        [&](const ItemData& other)
        {
            return category(other) == ItemCategoryID::Weapon &&
                   other.IsHasProperty(Name::IsAiming) == item.IsHasProperty(Name::IsAiming) &&
                   power(other, Name::Damage) >= power(item, Name::Damage);
        });
}
} // namespace

InventoryOperationsModel::Items InventoryOperationsModel::InfosOf(const std::vector<RequiredItem>& items)
{
    Items infos;
    for (const RequiredItem& item : items)
        infos.push_back({item.Name, item.Amount});
    return infos;
}

InventoryOperationsModel::Items InventoryOperationsModel::InfosOf(
    const std::vector<std::shared_ptr<SavableItem>>& items)
{
    Items infos;
    for (const auto& item : items)
        infos.push_back({item->Name(), item->Count()});
    return infos;
}

void InventoryOperationsModel::AddItemToPlayer(
    const std::string& name, int count, const Ref<Transform>& dropPosition, const ItemConfig& config) const
{
    OnAddItemToPlayer(name, count, dropPosition, config);
}

void InventoryOperationsModel::AddItemsToPlayer(
    const Items& items, const Ref<Transform>& dropPosition, const ItemConfig& config) const
{
    for (const ItemInfo& item : items)
        OnAddItemToPlayer(item.name, item.count, dropPosition, config);
}

InventoryOperationsModel::AddItemsResult InventoryOperationsModel::TryAddItemsToPlayer(
    const Items& items, const ItemConfig& config) const
{
    return OnTryAddItemsToPlayer(items, config).value_or(AddItemsResult{.allAdded = false, .notAddedItems = {}});
}

void InventoryOperationsModel::RemoveItemFromPlayer(std::string_view name, int count) const
{
    RemoveItemFromPlayer(ItemsDB::Instance().GetItem(name), count);
}

void InventoryOperationsModel::RemoveItemsFromPlayer(const Items& items) const
{
    for (const ItemInfo& item : items)
        RemoveItemFromPlayer(item.name, item.count);
}

bool InventoryOperationsModel::TryRemoveItem(std::string_view name) const
{
    return TryRemoveItem(ItemsDB::Instance().GetItem(name));
}

bool InventoryOperationsModel::PlayerHasItem(std::string_view name) const
{
    return PlayerHasItem(ItemsDB::Instance().GetItem(name).Id);
}

bool InventoryOperationsModel::PlayerHasItems(const Items& items, bool showMessage) const
{
    return std::ranges::all_of(
        items,
        [&](const ItemInfo& item)
        {
            const int id = ItemsDB::Instance().GetItem(item.name).Id;
            return OnPlayerHasItems(id, item.count, showMessage).value_or(false);
        });
}

int InventoryOperationsModel::GetItemCount(std::string_view name) const
{
    return GetItemCount(ItemsDB::Instance().GetItem(name).Id);
}

std::array<Ref<ItemsContainer>, 2> InventoryOperationsModel::PlacesFor(const ItemData& item, bool isHotBarFirst)
{
    std::array<Ref<ItemsContainer>, 2> places{
        Core::Model<InventoryModel>()->ItemsContainer(), Core::Model<HotBarModel>()->ItemsContainer()};
    if (isHotBarFirst || item.IsForHand())
        std::swap(places[0], places[1]);
    return places;
}

void InventoryOperationsModel::TellIfInBag(const ItemData& item)
{
    if (!item.IsForHand() || !IsWorthAPlace(item, Core::Model<HotBarModel>()->ItemsContainer()))
        return;
    const auto isElsewhere = [id = item.Id]
    {
        return Core::Model<HotBarModel>()->ItemsContainer().IsHasItem(id) ||
               !Core::Model<InventoryModel>()->ItemsContainer().IsHasItem(id);
    };
    if (isElsewhere())
        return;
    const auto texts = Core::Model<LocalizationModel>();
    Core::Model<SpesialMessagesModel>()->Hint(
        item.Icon, texts->GetString(item.DisplayNameKeyID), texts->GetString(LocalizationKeyID::Text_InBag),
        isElsewhere);
}

void InventoryOperationsModel::TellIfCounted(const ItemData& item, int taken)
{
    if (item.Name != "blueprints")
        return;
    const auto texts = Core::Model<LocalizationModel>();
    Core::Model<SpesialMessagesModel>()->Refuse(
        item.Icon, texts->GetString(item.DisplayNameKeyID) + ": +" + std::to_string(taken),
        texts->GetString(item.DescriptionKeyID));
}
} // namespace Game::Models
