#pragma once

#include "core/ids/Ids.h"

namespace Game::Models
{
class NetworkModel;
class PurchasesModel;
} // namespace Game::Models

namespace Game::Purchases
{
// Whether a purchase can be paid by watching an advert: one is ready or can be loaded. False if the settings ask for
// coins, or there is no purchaser for adverts.
bool IsWatchOffered(
    const Models::PurchasesModel& purchases, const Models::NetworkModel& network, PurchaseID watch, bool isOnlyCoins);
// The price in coins as a text; empty if there is none.
std::string CoinCostText(const Models::PurchasesModel& purchases, PurchaseID id);
} // namespace Game::Purchases
