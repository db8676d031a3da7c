/*
 * Defines the records that hold coin prices, one struct type for each group of prices. Each record
 * carries its ID as a compile-time constant and names its values in Describe. Groups with the same
 * fields share a template, and the ID in the template argument still makes them separate types.
 * FirebaseRemoteSettingsModel creates one record of each type and files it under that ID.
 */
#pragma once

#include "engine/object/Fields.h"
#include "services/settings/RemoteSettings.h"

// Each ID except None has exactly one record type below. A new ID needs a struct here and entries
// in the model's constructor and Describe.
NAMED_ENUM(
    FirebaseRemoteSettingID, None, Campfire, Inventory, Craft, Furnace, Loom, HealthAddon, FoodAddon, WaterAddon,
    BasicChest, FoodChest, MilitaryChest, SkipObjectives, Resurrect, Tomb, Repair)

namespace Game::Models
{
struct FirebaseRemoteSettingsBase : RemoteSettingsBase
{
};
} // namespace Game::Models

// Prices in coins.
namespace Game::Models::RemoteSettings::Firebase
{
// The ID is part of the type, so code that knows only the type can find the record's key.
template <FirebaseRemoteSettingID Id>
struct Settings : FirebaseRemoteSettingsBase
{
    // The model's constructor reads this as T::ID to choose the place in its map.
    static constexpr FirebaseRemoteSettingID ID = Id;
};

// Campfire and Craft have equal fields but are unrelated types, so a price set in one doesn't
// reach the other.
template <FirebaseRemoteSettingID Id>
struct StationSettings : Settings<Id>
{
    int BuySlotGold = 0;
    int BoostGoldPerSlot = 0;
    void Describe(Fields& fields)
    {
        fields("BuySlotGold", BuySlotGold);
        fields("BoostGoldPerSlot", BoostGoldPerSlot);
    }
};
using CampfireRemoteSettings = StationSettings<FirebaseRemoteSettingID::Campfire>;
using CraftRemoteSettings = StationSettings<FirebaseRemoteSettingID::Craft>;
using FurnaceRemoteSettings = StationSettings<FirebaseRemoteSettingID::Furnace>;
using LoomRemoteSettings = StationSettings<FirebaseRemoteSettingID::Loom>;

struct InventoryRemoteSettings : Settings<FirebaseRemoteSettingID::Inventory>
{
    int ExpandSlotGold = 0;
    int ExpandForeverSlotGold = 0;
    void Describe(Fields& fields)
    {
        fields("ExpandSlotGold", ExpandSlotGold);
        fields("ExpandForeverSlotGold", ExpandForeverSlotGold);
    }
};

template <FirebaseRemoteSettingID Id>
struct AddonSettings : Settings<Id>
{
    int AddonGold = 0;
    void Describe(Fields& fields) { fields("AddonGold", AddonGold); }
};
using HealthAddonRemoteSettings = AddonSettings<FirebaseRemoteSettingID::HealthAddon>;
using FoodAddonRemoteSettings = AddonSettings<FirebaseRemoteSettingID::FoodAddon>;
using WaterAddonRemoteSettings = AddonSettings<FirebaseRemoteSettingID::WaterAddon>;

// Uses the same key, BuySlotGold, as the stations; the two don't clash because each belongs to its
// own record.
template <FirebaseRemoteSettingID Id>
struct ChestSettings : Settings<Id>
{
    int BuySlotGold = 0;
    void Describe(Fields& fields) { fields("BuySlotGold", BuySlotGold); }
};
using BasicChestRemoteSettings = ChestSettings<FirebaseRemoteSettingID::BasicChest>;
using FoodChestRemoteSettings = ChestSettings<FirebaseRemoteSettingID::FoodChest>;
using MilitaryChestRemoteSettings = ChestSettings<FirebaseRemoteSettingID::MilitaryChest>;

struct SkipObjectivesRemoteSettings : Settings<FirebaseRemoteSettingID::SkipObjectives>
{
    int SkipGold = 0;
    void Describe(Fields& fields) { fields("SkipGold", SkipGold); }
};
struct ResurrectRemoteSettings : Settings<FirebaseRemoteSettingID::Resurrect>
{
    int ResurrectGold = 0;
    void Describe(Fields& fields) { fields("ResurrectGold", ResurrectGold); }
};
struct TombRemoteSettings : Settings<FirebaseRemoteSettingID::Tomb>
{
    int TakeItemsGold = 0;
    void Describe(Fields& fields) { fields("TakeItemsGold", TakeItemsGold); }
};
// By the item's tier, and by the number of earlier repairs.
struct RepairRemoteSettings : Settings<FirebaseRemoteSettingID::Repair>
{
    // The word gives the tier and the number the step, so ItemMidGold02 is the second price of the
    // middle tier.
    int ItemHighGold01 = 0, ItemHighGold02 = 0, ItemHighGold03 = 0;
    int ItemMidGold01 = 0, ItemMidGold02 = 0, ItemMidGold03 = 0;
    int ItemLowGold01 = 0, ItemLowGold02 = 0, ItemLowGold03 = 0;
    void Describe(Fields& fields);
};
} // namespace Game::Models::RemoteSettings::Firebase
