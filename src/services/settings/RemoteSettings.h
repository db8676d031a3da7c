#pragma once

#include "core/ids/PurchaseID.h"

NAMED_ENUM(
    RemoteSettingID, None, Inventory, Craft, CampFire, Furnace, HealthAddon, WaterAddon, FoodAddon, BasicChest,
    FoodChest, MilitaryChest, PlayerThirst, AnimalSettings, Loom)

namespace Game::Models
{
struct RemoteSettingsBase
{
    virtual ~RemoteSettingsBase() = default;
};
} // namespace Game::Models

// Settings that can be tuned from outside the game. "…Gold" tells how an action is paid. True: only with coins. False:
// by watching an advert, or with coins if there is no advert or no connection.
namespace Game::Models::RemoteSettings
{
struct InventoryRemoteSettings : RemoteSettingsBase
{
    bool IsBuySlotsGold = false;
    PurchaseID PurchaseIDBuySlot() const
    {
        return IsBuySlotsGold ? PurchaseID::PlayerInventoryExpandGold : PurchaseID::InventoryExpandWatch;
    }
};

struct StationRemoteSettings : RemoteSettingsBase
{
    bool IsBuySlotGold = false;
    bool IsBoostGold = true;
};
struct CraftRemoteSettings : StationRemoteSettings
{
};
struct CampFireRemoteSettings : StationRemoteSettings
{
};
struct FurnaceRemoteSettings : StationRemoteSettings
{
};
struct LoomRemoteSettings : StationRemoteSettings
{
};

struct HealthAddonRemoteSettings : RemoteSettingsBase
{
    bool IsAddonGold = true;
};
struct WaterAddonRemoteSettings : RemoteSettingsBase
{
    bool IsAddonGold = false;
};
struct FoodAddonRemoteSettings : RemoteSettingsBase
{
    bool IsAddonGold = false;
};

// How the player pays for more cells of a container.
struct IRemoteSettingsExpand : RemoteSettingsBase
{
    bool IsBuySlotGold = false;
    virtual PurchaseID PurchaseIDBuySlotWatch() const = 0;
    virtual PurchaseID PurchaseIDBuySlotGold() const = 0;
};
template <PurchaseID Watch, PurchaseID Gold>
struct ChestRemoteSettings : IRemoteSettingsExpand
{
    PurchaseID PurchaseIDBuySlotWatch() const override { return Watch; }
    PurchaseID PurchaseIDBuySlotGold() const override { return Gold; }
};
struct BasicChestRemoteSettings
    : ChestRemoteSettings<PurchaseID::BasicChaestSlotBuyWatch, PurchaseID::BasicChaestSlotBuyGold>
{
};
struct FoodChestRemoteSettings
    : ChestRemoteSettings<PurchaseID::FoodChaestSlotBuyWatch, PurchaseID::FoodChaestSlotBuyGold>
{
};
struct MilitaryChestRemoteSettings
    : ChestRemoteSettings<PurchaseID::MilitaryChaestSlotBuyWatch, PurchaseID::MilitaryChaestSlotBuyGold>
{
};

struct PlayerThirstRemoteSettings : RemoteSettingsBase
{
    float ThirstPerSecond = 0.1f; // units of water
};
struct AnimalRemoteSettings : RemoteSettingsBase
{
    bool IsSpawnBear = true;
};
} // namespace Game::Models::RemoteSettings
