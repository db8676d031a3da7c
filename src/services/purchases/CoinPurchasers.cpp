/*
 * Implements the purchases that take coins and the rewards that give them. Both kinds do their
 * work within Purchase and call back before it returns. Paying classes share one Purchase and
 * differ in CoinCost, which comes from the remote settings, from a field of the object, or from a
 * price multiplied by the amount of work. Gifts share another Purchase and differ in Give, which
 * decides the way the coins reach the player.
 */
#include "services/purchases/CoinPurchasers.h"

#include "core/ModelsSystem.h"
#include "crafting/craft/CraftModel.h"
#include "crafting/stations/Stations.h"
#include "items/service/Currencies.h"
#include "items/service/InventoryOperationsModel.h"
#include "services/settings/FirebaseRemoteSettingsModel.h"

namespace Game::Purchases
{
namespace
{
using namespace Models::RemoteSettings::Firebase;

// The compiler deduces the group of settings from the member pointer, so a caller names only the
// field. The value is looked up at each call and not kept.
template <class Settings>
int PriceOf(int Settings::*price)
{
    return Core::Model<Models::FirebaseRemoteSettingsModel>()->GetParam<Settings>().*price;
}

// Takes its price from the settings.
template <auto Price>
class TunableGold : public CoinPurchaser
{
public:
    // The field is a template argument, so each price makes a class of its own without further
    // code.
    int CoinCost() const override { return PriceOf(Price); }
};
} // namespace

bool CoinPurchaser::IsCanPurchase() const
{
    // Having exactly the price is enough: 50 coins pay for 50.
    return Core::Model<Models::CoinsModel>()->Coins() >= CoinCost();
}

void CoinPurchaser::Purchase(PurchaseCallback callback)
{
    // Kept in a variable, because the payment changes the answer: with 50 coins and a price of 50,
    // asking again after Pay would give false and report a paid purchase as failed.
    const bool isPaid = IsCanPurchase();
    if (isPaid)
        Core::Model<Models::CoinsModel>()->Pay(CoinCost());
    // The coins are already taken when the caller hands over the goods.
    if (callback)
        callback(isPaid ? PurchaseResult::Successfully : PurchaseResult::Failure);
}

void CoinGift::Purchase(PurchaseCallback callback)
{
    // Virtual, so CoinRewardInfoBase can reuse this method and change only the way the coins are
    // given. They are given before the caller hears of it.
    Give();
    if (callback)
        callback(PurchaseResult::Successfully);
}

void CoinGift::Give() const
{
    Core::Model<Models::CoinsModel>()->AdjustLater(CoinsAdd());
}

void CoinRewardInfoBase::Give() const
{
    Core::Model<Models::InventoryOperationsModel>()->AddItemToPlayer(k_CoinsItemName, CoinsAdd());
}

// Instances of a template have no plain name of their own, so each is registered under a given
// one. A further purchase with a price from the settings needs just one more line here.
REGISTER_TYPE_AS("PlayerInventoryExpandGold", TunableGold<&InventoryRemoteSettings::ExpandSlotGold>)
REGISTER_TYPE_AS("InventoryExpandForeverGold", TunableGold<&InventoryRemoteSettings::ExpandForeverSlotGold>)
REGISTER_TYPE_AS("CraftSlotBuyGold", TunableGold<&CraftRemoteSettings::BuySlotGold>)
REGISTER_TYPE_AS("CampFireSlotBuyGold", TunableGold<&CampfireRemoteSettings::BuySlotGold>)
REGISTER_TYPE_AS("FurnaceSlotBuyGold", TunableGold<&FurnaceRemoteSettings::BuySlotGold>)
REGISTER_TYPE_AS("LoomSlotBuyGold", TunableGold<&LoomRemoteSettings::BuySlotGold>)
REGISTER_TYPE_AS("BasicChaestSlotBuyGold", TunableGold<&BasicChestRemoteSettings::BuySlotGold>)
REGISTER_TYPE_AS("FoodChaestSlotBuyGold", TunableGold<&FoodChestRemoteSettings::BuySlotGold>)
REGISTER_TYPE_AS("MilitaryChaestSlotBuyGold", TunableGold<&MilitaryChestRemoteSettings::BuySlotGold>)
REGISTER_TYPE_AS("HealthAddonGold", TunableGold<&HealthAddonRemoteSettings::AddonGold>)
REGISTER_TYPE_AS("FoodAddonGold", TunableGold<&FoodAddonRemoteSettings::AddonGold>)
REGISTER_TYPE_AS("WaterAddonGold", TunableGold<&WaterAddonRemoteSettings::AddonGold>)
REGISTER_TYPE_AS("TombTakeItemsGold", TunableGold<&TombRemoteSettings::TakeItemsGold>)
REGISTER_TYPE_AS("ResurrectPlayerGold", TunableGold<&ResurrectRemoteSettings::ResurrectGold>)
REGISTER_TYPE_AS("GetDailyTaskGold", TunableGold<&SkipObjectivesRemoteSettings::SkipGold>)
REGISTER_TYPE_AS("RepairItemLow01Gold", TunableGold<&RepairRemoteSettings::ItemLowGold01>)
REGISTER_TYPE_AS("RepairItemLow02Gold", TunableGold<&RepairRemoteSettings::ItemLowGold02>)
REGISTER_TYPE_AS("RepairItemLow03Gold", TunableGold<&RepairRemoteSettings::ItemLowGold03>)
REGISTER_TYPE_AS("RepairItemMid01Gold", TunableGold<&RepairRemoteSettings::ItemMidGold01>)
REGISTER_TYPE_AS("RepairItemMid02Gold", TunableGold<&RepairRemoteSettings::ItemMidGold02>)
REGISTER_TYPE_AS("RepairItemMid03Gold", TunableGold<&RepairRemoteSettings::ItemMidGold03>)
REGISTER_TYPE_AS("RepairItemHigh01Gold", TunableGold<&RepairRemoteSettings::ItemHighGold01>)
REGISTER_TYPE_AS("RepairItemHigh02Gold", TunableGold<&RepairRemoteSettings::ItemHighGold02>)
REGISTER_TYPE_AS("RepairItemHigh03Gold", TunableGold<&RepairRemoteSettings::ItemHighGold03>)

// Speeds up everything that is being crafted.
class CraftBoostGold : public CoinPurchaser
{
public:
    int CoinCost() const override
    {
        // With 3 entries being crafted and a price of 2 for each, this is 6. With none it is 0, as
        // there is no minimum here, unlike at the stations below.
        return PriceOf(&CraftRemoteSettings::BoostGoldPerSlot) *
               static_cast<int>(Core::Model<Models::CraftModel>()->Craft().size());
    }
};
REGISTER_TYPE(CraftBoostGold)

// Speeds up the station whose window is open. The price counts for each stack at work, and at least once.
template <class Settings, class Stations>
class StationBoostGold : public CoinPurchaser
{
public:
    int CoinCost() const override
    {
        const auto& station = Core::Model<Stations>()->ActiveStation;
        // At a price of 5, three stacks cost 15. With no open station, or one with nothing to
        // boost, the count is raised from 0 to 1 and the price is 5.
        return PriceOf(&Settings::BoostGoldPerSlot) * std::max(station ? station->BoostableItemsCount() : 0, 1);
    }
};
using CampFireBoostGold = StationBoostGold<CampfireRemoteSettings, Models::CampFiresModel>;
using FurnaceBoostGold = StationBoostGold<FurnaceRemoteSettings, Models::FurnaceGroupModel>;
using LoomBoostGold = StationBoostGold<LoomRemoteSettings, Models::LoomGroupModel>;
// The aliases are needed for the macro: the preprocessor would split StationBoostGold<A, B> at its
// comma into two arguments.
REGISTER_TYPE(CampFireBoostGold)
REGISTER_TYPE(FurnaceBoostGold)
REGISTER_TYPE(LoomBoostGold)

REGISTER_TYPE(PurchaserGoldBase)
REGISTER_TYPE(DailyTaskRespinSlotGold)
REGISTER_TYPE(ReplaceBuildingGold)
REGISTER_TYPE(SkipBuildingProcessGold)
class EpicChaestSlotBuyGold : public PurchaserGoldBase
{
};
// Classes like this one add only a type to register. Their price is the inherited _coinCost, which
// is 0 unless the object's data sets it.
REGISTER_TYPE(EpicChaestSlotBuyGold)
class TeleportGold : public PurchaserGoldBase
{
};
REGISTER_TYPE(TeleportGold)
class TreasureLootRespinSlotGold : public PurchaserGoldBase
{
};
REGISTER_TYPE(TreasureLootRespinSlotGold)
class TreasureLootX2Gold : public PurchaserGoldBase
{
};
REGISTER_TYPE(TreasureLootX2Gold)

class CoinOne : public CoinGift
{
};
// The gifts derived from CoinGift hand their coins straight to CoinsModel. The amount is 0 unless
// the object's data sets it.
REGISTER_TYPE(CoinOne)
class ChickenDiedGold : public CoinGift
{
};
REGISTER_TYPE(ChickenDiedGold)
class ZombieDiedGold : public CoinGift
{
};
REGISTER_TYPE(ZombieDiedGold)
class RateGameGiftGold : public CoinRewardInfoBase
{
};
// From here on the rewards go through the inventory instead, because their base overrides Give.
REGISTER_TYPE(RateGameGiftGold)
class OpenNetharborLink : public CoinRewardInfoBase
{
};
REGISTER_TYPE(OpenNetharborLink)
} // namespace Game::Purchases
