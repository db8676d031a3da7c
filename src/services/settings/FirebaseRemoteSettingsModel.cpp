/*
 * Fills the model of remote settings with one record for each group of prices and describes these
 * records as named fields. The constructor creates the records with their default values of zero,
 * so they exist before Describe runs. The list of types appears in both places and has to be kept
 * the same. A separate model holds the flag that tells whether the service is ready and announces
 * the change.
 */
#include "services/settings/FirebaseRemoteSettingsModel.h"

#include "core/controllers/IController.h"
#include "core/Order.h"
#include "engine/log/Log.h"

namespace Game::Models
{
// The name is given as text apart from the type, so it doesn't contain the namespace.
REGISTER_TYPE_AS("FirebaseRemoteKeyProvider", Providers::FirebaseRemoteKeyProvider)
REGISTER_TYPE(FirebaseRemoteSettingsModel, Order::Model)
REGISTER_TYPE(FirebaseModel, Order::Model)

void RemoteSettings::Firebase::RepairRemoteSettings::Describe(Fields& fields)
{
    // The nine keys repeat the names of the members, so a renamed member needs a decision about
    // its key too.
    fields("ItemHighGold01", ItemHighGold01);
    fields("ItemHighGold02", ItemHighGold02);
    fields("ItemHighGold03", ItemHighGold03);
    fields("ItemMidGold01", ItemMidGold01);
    fields("ItemMidGold02", ItemMidGold02);
    fields("ItemMidGold03", ItemMidGold03);
    fields("ItemLowGold01", ItemLowGold01);
    fields("ItemLowGold02", ItemLowGold02);
    fields("ItemLowGold03", ItemLowGold03);
}

FirebaseRemoteSettingsModel::FirebaseRemoteSettingsModel()
{
    using namespace RemoteSettings::Firebase;
    // The type_identity carries the list of types without building a tuple of records. The fold
    // then runs once for each type: for CampfireRemoteSettings it stores a new record under
    // FirebaseRemoteSettingID::Campfire.
    const auto add = [this]<class... T>(std::type_identity<std::tuple<T...>>)
    { ((_remoteParameters[T::ID] = std::make_unique<T>()), ...); };
    // The IDs must differ, because a second type with the same ID would replace the record of the
    // first.
    add(std::type_identity<std::tuple<
            CampfireRemoteSettings, InventoryRemoteSettings, CraftRemoteSettings, FurnaceRemoteSettings,
            LoomRemoteSettings, HealthAddonRemoteSettings, FoodAddonRemoteSettings, WaterAddonRemoteSettings,
            BasicChestRemoteSettings, FoodChestRemoteSettings, MilitaryChestRemoteSettings,
            SkipObjectivesRemoteSettings, ResurrectRemoteSettings, TombRemoteSettings, RepairRemoteSettings>>());
}

void FirebaseRemoteSettingsModel::Describe(Fields& fields)
{
    using namespace RemoteSettings::Firebase;
    // This belongs to the model itself, so it is described directly; the prices below go through
    // DescribeRecord, which is told the record by its type.
    fields("_applyChangesAfterFetch", _applyChangesAfterFetch);
    DescribeRecord<CampfireRemoteSettings>("_campfireRemoteSettings", fields);
    DescribeRecord<InventoryRemoteSettings>("_inventoryRemoteSettings", fields);
    DescribeRecord<CraftRemoteSettings>("_craftRemoteSettings", fields);
    DescribeRecord<FurnaceRemoteSettings>("_furnaceRemoteSettings", fields);
    DescribeRecord<LoomRemoteSettings>("_loomRemoteSettings", fields);
    DescribeRecord<HealthAddonRemoteSettings>("_healthAddonRemoteSettings", fields);
    DescribeRecord<FoodAddonRemoteSettings>("_foodAddonRemoteSettings", fields);
    DescribeRecord<WaterAddonRemoteSettings>("_waterAddonRemoteSettings", fields);
    DescribeRecord<BasicChestRemoteSettings>("_basicChestRemoteSettings", fields);
    DescribeRecord<FoodChestRemoteSettings>("_foodChestRemoteSettings", fields);
    DescribeRecord<MilitaryChestRemoteSettings>("_militaryChestRemoteSettings", fields);
    DescribeRecord<SkipObjectivesRemoteSettings>("_skipObjectivesRemoteSettings", fields);
    DescribeRecord<ResurrectRemoteSettings>("_resurrectRemoteSettings", fields);
    DescribeRecord<TombRemoteSettings>("_tombRemoteSettings", fields);
    DescribeRecord<RepairRemoteSettings>("_repairRemoteSettings", fields);
}

void FirebaseModel::SetFirebaseReady()
{
    Log::Info("The service for remote settings is ready");
    // Set before the event, so a listener that asks the model during the call already finds it
    // ready.
    _isFirebaseReady = true;
    OnFirebaseReady();
}
} // namespace Game::Models

namespace Game::Controllers
{
// There is no service for remote settings yet. It would be started here, and its values would be applied here.
class FirebaseController : public Core::Controllers::Controller
{
};
REGISTER_TYPE(FirebaseController)
class FirebaseRemoteSettingsController : public Core::Controllers::Controller
{
};
REGISTER_TYPE(FirebaseRemoteSettingsController)
} // namespace Game::Controllers
