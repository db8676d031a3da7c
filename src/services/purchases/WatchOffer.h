#pragma once

#include "core/ids/Ids.h"

namespace Game::Models
{
class NetworkModel;
class PurchasesModel;
} // namespace Game::Models

namespace Game::Purchases
{
// Whether something is offered for watching an advert rather than for coins: one is ready or can be loaded. Not if the
// settings want coins, or nobody is there to show adverts.
bool IsWatchOffered(
    const Models::PurchasesModel& purchases, const Models::NetworkModel& network, PurchaseID watch, bool isOnlyCoins);
// The price in coins as a text; empty if it has none.
std::string CoinCostText(const Models::PurchasesModel& purchases, PurchaseID id);
} // namespace Game::Purchases
