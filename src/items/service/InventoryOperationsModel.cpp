#include "items/service/InventoryOperationsModel.h"

#include "core/ids/ItemIDs.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryEquipmentModel.h"
#include "items/containers/InventoryModel.h"
#include "items/containers/ItemsContainer.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavableItem.h"
#include "items/service/Currencies.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"

namespace Game::Models
{
REGISTER_TYPE(InventoryOperationsModel, Order::Model)

namespace
{
int PowerOf(const ItemData& item, const char* property)
{
    const ItemProperty::Value* const value = item.GetProperty(property);
    return value ? value->Int.Default : 0;
}

bool AreClothes(const ItemData& item)
{
    return item.IsHasProperty(ItemProperty::Name::EquipmentCategory);
}

bool IsWeapon(const ItemData& item)
{
    const ItemProperty::Value* const value = item.GetProperty(ItemProperty::Name::ItemCategory);
    return value && value->ItemCategoryID == ItemCategoryID::Weapon;
}

bool AreWeaponsAlike(const ItemData& one, const ItemData& other)
{
    return IsWeapon(one) && IsWeapon(other) &&
           one.IsHasProperty(ItemProperty::Name::IsAiming) == other.IsHasProperty(ItemProperty::Name::IsAiming);
}

// What helps the player with clothes that he has just got, or None if he wears something as good.
LocalizationKeyID AdviceAboutClothes(const ItemData& item)
{
    const EquipmentCategory category = item.GetProperty(ItemProperty::Name::EquipmentCategory)->EquipmentCategory;
    if (category == EquipmentCategory::Shoes && Core::Model<TutorialModel>()->IsTutorialNow())
        return LocalizationKeyID::None; // a lesson tells about them
    const auto equipment = Core::Model<InventoryEquipmentModel>();
    const auto& worn = equipment->ItemsContainer().GetItem(equipment->GetSlotIdByCategory(category));
    const bool isAsGood = worn && !worn->IsBroken() && worn->ItemData->ItemRarity >= item.ItemRarity;
    return isAsGood ? LocalizationKeyID::None : LocalizationKeyID::Equipment_temp_11;
}

// The same about a tool, a weapon or a thing to put down. None if something in the hot bar does the same as well.
LocalizationKeyID AdviceAboutTool(const ItemData& item)
{
    namespace Name = ItemProperty::Name;
    using enum LocalizationKeyID;
    const ItemsContainer& hotBar = Core::Model<HotBarModel>()->ItemsContainer();
    const auto has = [&](const auto& isAsGood)
    {
        return std::ranges::any_of(
            hotBar.Cells(), [&](const auto& cell)
            { return cell->IsHasItem() && !cell->Item()->IsBroken() && isAsGood(*cell->Item()->ItemData); });
    };
    for (const char* const mining : {Name::MiningWood, Name::MiningStone})
        if (const int own = PowerOf(item, mining);
            own > 0 && !has([&](const ItemData& other) { return PowerOf(other, mining) >= own; }))
            return has([&](const ItemData& other) { return PowerOf(other, mining) > 0; }) ? Text_InBagBetter
                                                                                          : Text_InBag;
    if (item.IsHasProperty(Name::MiningWood) || item.IsHasProperty(Name::MiningStone))
        return None;
    if (!IsWeapon(item)) // a shovel, a shield, a furnace
        return has([&](const ItemData& other) { return other.Id == item.Id; }) ? None : Text_InBag;
    const auto isAlike = [&](const ItemData& other) { return AreWeaponsAlike(item, other); };
    const auto isAsGood = [&](const ItemData& other)
    { return isAlike(other) && PowerOf(other, Name::Damage) >= PowerOf(item, Name::Damage); };
    return has(isAsGood) ? None : has(isAlike) ? Text_InBagBetter : Text_InBag;
}

bool IsOnlyInBag(const ItemData& item)
{
    return !Core::Model<HotBarModel>()->ItemsContainer().IsHasItem(item.Id) &&
           Core::Model<InventoryModel>()->ItemsContainer().IsHasItem(item.Id);
}

LocalizationKeyID AdviceAbout(const ItemData& item)
{
    if (!IsOnlyInBag(item))
        return LocalizationKeyID::None;
    if (AreClothes(item))
        return AdviceAboutClothes(item);
    const bool isForBar = item.IsForHand() || item.IsHasProperty(ItemProperty::Name::IsPlaceable);
    return isForBar ? AdviceAboutTool(item) : LocalizationKeyID::None;
}

// The strongest weapon of the same kind that waits in the bag, or else the item itself.
const ItemData& BestLike(const ItemData& item)
{
    Ref<const ItemData> best(item);
    for (const auto& cell : Core::Model<InventoryModel>()->ItemsContainer().Cells())
        if (cell->IsHasItem() && !cell->Item()->IsBroken())
            if (const ItemData& other = *cell->Item()->ItemData;
                AreWeaponsAlike(item, other) &&
                PowerOf(other, ItemProperty::Name::Damage) > PowerOf(*best, ItemProperty::Name::Damage) &&
                IsOnlyInBag(other))
                best = Ref(other);
    return *best;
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
    const bool isSpare = item.StackSize == 1 && places[1]->IsHasItem(item.Id); // it would take the place of a new tool
    if (isHotBarFirst || (item.IsForHand() && !isSpare))
        std::swap(places[0], places[1]);
    return places;
}

void InventoryOperationsModel::TellIfInBag(const ItemData& taken)
{
    const LocalizationKeyID advice = AdviceAbout(taken);
    if (advice == LocalizationKeyID::None)
        return;
    const ItemData& item = BestLike(taken);
    const auto texts = Core::Model<LocalizationModel>();
    Core::Model<SpesialMessagesModel>()->Hint(
        item.Icon, texts->GetString(item.DisplayNameKeyID), texts->GetString(advice),
        [item = Ref(item)] { return !IsOnlyInBag(*item); });
}

void InventoryOperationsModel::TellBestInBag(std::vector<Ref<const ItemData>> items)
{
    for (const Ref<const ItemData>& item : items)
        if (AreClothes(*item))
            TellIfInBag(*item);
    std::erase_if(
        items, [](const Ref<const ItemData>& item)
        { return AreClothes(*item) || AdviceAbout(*item) == LocalizationKeyID::None; });
    const auto guns = std::ranges::partition(
        items, [](const Ref<const ItemData>& item) { return !item->IsHasProperty(ItemProperty::Name::IsAiming); });
    const auto damage = [](const Ref<const ItemData>& item) { return PowerOf(*item, ItemProperty::Name::Damage); };
    for (const auto& kind : {std::ranges::subrange(items.begin(), guns.begin()), guns})
        if (const auto best = std::ranges::max_element(kind, {}, damage); best != kind.end())
            TellIfInBag(**best);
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
