/*
 * Builds one settings record for each ID in the constructor, starting from the defaults of its
 * class, and maps a group of expandable containers to the ID of its record. A caller that has a
 * container turns its group into an ID with ExpandRemoteSettings, then asks RemoteSettingsModel
 * for the record under that ID.
 */
#include "services/settings/RemoteSettingsModel.h"

#include "core/ids/ItemIDs.h"
#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(RemoteSettingsModel, Order::Model)
REGISTER_TYPE(ExpandRemoteSettings, Order::Model)

RemoteSettingsModel::RemoteSettingsModel()
{
    using namespace RemoteSettings;
    // The type_identity argument carries nothing but the type, so T can be deduced in a plain
    // call. The map keeps base pointers and Get casts them back, so the class paired with an ID
    // must be, or derive from, the class that callers name.
    const auto add = [this]<class T>(RemoteSettingID id, std::type_identity<T>)
    { _mapRemoteSettings[id] = std::make_unique<T>(); };
    add(RemoteSettingID::Inventory, std::type_identity<InventoryRemoteSettings>());
    add(RemoteSettingID::Craft, std::type_identity<CraftRemoteSettings>());
    add(RemoteSettingID::CampFire, std::type_identity<CampFireRemoteSettings>());
    add(RemoteSettingID::Furnace, std::type_identity<FurnaceRemoteSettings>());
    add(RemoteSettingID::HealthAddon, std::type_identity<HealthAddonRemoteSettings>());
    add(RemoteSettingID::WaterAddon, std::type_identity<WaterAddonRemoteSettings>());
    add(RemoteSettingID::FoodAddon, std::type_identity<FoodAddonRemoteSettings>());
    add(RemoteSettingID::BasicChest, std::type_identity<BasicChestRemoteSettings>());
    add(RemoteSettingID::FoodChest, std::type_identity<FoodChestRemoteSettings>());
    add(RemoteSettingID::MilitaryChest, std::type_identity<MilitaryChestRemoteSettings>());
    add(RemoteSettingID::PlayerThirst, std::type_identity<PlayerThirstRemoteSettings>());
    add(RemoteSettingID::AnimalSettings, std::type_identity<AnimalRemoteSettings>());
    add(RemoteSettingID::Loom, std::type_identity<LoomRemoteSettings>());
}

RemoteSettingID ExpandRemoteSettings::Get(ExpandGroup group) const
{
    // None has no record in the map, so passing it on to RemoteSettingsModel::Get would throw
    // std::out_of_range. Test for it first.
    switch (group)
    {
    case ExpandGroup::loot_container_chest_basic:
        return RemoteSettingID::BasicChest;
    case ExpandGroup::loot_container_chest_food:
        return RemoteSettingID::FoodChest;
    case ExpandGroup::loot_container_militarybox:
        return RemoteSettingID::MilitaryChest;
    default:
        return RemoteSettingID::None;
    }
}
} // namespace Game::Models
