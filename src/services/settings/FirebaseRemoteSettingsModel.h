#pragma once

#include "core/providers/Provider.h"
#include "services/settings/FirebaseRemoteSettings.h"

#include <map>

NAMED_ENUM(
    FirebaseRemoteSettingKeyID, None, CampFireSettings_BuySlotGold, CampFireSettings_BoostGoldPerSlot,
    Inventory_ExpandSlotGold, CraftSettings_BuySlotGold, CraftSettings_BoostGoldPerSlot, FurnaceSettings_BuySlotGold,
    FurnaceSettings_BoostGoldPerSlot, LoomSettings_BuySlotGold, LoomSettings_BoostGoldPerSlot, HealthAddon_Gold,
    FoodAddon_Gold, WaterAddon_Gold, BasicChest_BuySlotGold, FoodChest_BuySlotGold, MilitaryChest_BuySlotGold,
    SkipObjectives_SkipGold, Resurrect_Gold, Tomb_TakeItemsGold, Repair_ItemHighGold01, Repair_ItemHighGold02,
    Repair_ItemHighGold03, Repair_ItemMidGold01, Repair_ItemMidGold02, Repair_ItemMidGold03, Repair_ItemLowGold01,
    Repair_ItemLowGold02, Repair_ItemLowGold03)

namespace Game::Providers
{
// The keys by which a service for remote settings knows the prices.
class FirebaseRemoteKeyProvider : public Core::Providers::ProviderScriptable<FirebaseRemoteSettingKeyID, std::string>
{
};
} // namespace Game::Providers

namespace Game::Models
{
// The prices of everything that coins buy. The scene holds them; a service may change them while the game runs, so they
// are read at each use:
//     _firebaseRemoteSettingsModel->GetParam<RemoteSettings::Firebase::TombRemoteSettings>().TakeItemsGold
class FirebaseRemoteSettingsModel : public Component
{
public:
    FirebaseRemoteSettingsModel();

    // Throws std::bad_cast if the record is of another class.
    template <class T>
    T& GetParam(FirebaseRemoteSettingID id = T::ID) const
    {
        return dynamic_cast<T&>(*_remoteParameters.at(id));
    }
    bool ApplyChangesAfterFetch() const { return _applyChangesAfterFetch; }

    // For a service that provides the values.
    void SyncRemoteConfig() { OnSyncConfig(); }
    void ApplySyncedConfig() { OnApplyConfig(); }
    void SetRemoteFetched() { OnFetchedRemote(); }
    Event<> OnSyncConfig;
    Event<> OnApplyConfig;
    Event<> OnFetchedRemote; // the prices have changed

    void Describe(Fields& fields) override;

private:
    template <class T>
    void DescribeRecord(const char* name, Fields& fields)
    {
        fields(name, GetParam<T>());
    }

    bool _applyChangesAfterFetch = true;
    std::map<FirebaseRemoteSettingID, std::unique_ptr<FirebaseRemoteSettingsBase>> _remoteParameters;
};

// Whether there is a service for remote settings.
class FirebaseModel : public Component
{
public:
    bool IsFirebaseReady() const { return _isFirebaseReady; }
    void SetFirebaseReady();
    Event<> OnFirebaseReady;

private:
    bool _isFirebaseReady = false;
};
} // namespace Game::Models
