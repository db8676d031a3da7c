/*
 * Decides whether paying by an advert can be proposed for a purchase, and turns a price in coins
 * into text.
 */
#include "services/purchases/WatchOffer.h"

#include "services/online/NetworkModel.h"
#include "services/purchases/PurchasesModel.h"

namespace Game::Purchases
{
bool IsWatchOffered(
    const Models::PurchasesModel& purchases, const Models::NetworkModel& network, PurchaseID watch, bool isOnlyCoins)
{
    // The lookup stands before the last test, so a connection alone never offers a purchase that
    // has no PurchaserBase.
    return !isOnlyCoins && purchases.GetInfo<PurchaserBase>(watch) &&
           (purchases.IsCanPurchase(watch) || network.IsHasConnection());
}

std::string CoinCostText(const Models::PurchasesModel& purchases, PurchaseID id)
{
    const Ref<IPurchaseCoinInfo> info = purchases.GetInfo<IPurchaseCoinInfo>(id);
    return info ? std::to_string(info->CoinCost()) : "";
}
} // namespace Game::Purchases
