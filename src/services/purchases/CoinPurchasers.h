#pragma once

#include "services/purchases/Purchaser.h"

namespace Game::Purchases
{
// Takes coins if the player has enough.
class CoinPurchaser : public PurchaserBase, public IPurchaseCoinInfo
{
public:
    bool IsCanPurchase() const override;
    void Purchase(PurchaseCallback callback) override;
};

// Takes its price from the scene.
class PurchaserGoldBase : public CoinPurchaser
{
public:
    int CoinCost() const override { return _coinCost; }
    void Describe(Fields& fields) override { fields("_coinCost", _coinCost); }

private:
    int _coinCost = 0;
};
class DailyTaskRespinSlotGold : public PurchaserGoldBase
{
};
class ReplaceBuildingGold : public PurchaserGoldBase
{
};
class SkipBuildingProcessGold : public PurchaserGoldBase
{
};

// Gives coins, and never fails.
class CoinGift : public PurchaserBase, public ICoinRewardInfo
{
public:
    int CoinsAdd() const override { return _coinsAdd; }
    bool IsCanPurchase() const override { return true; }
    void Purchase(PurchaseCallback callback) override;
    void Describe(Fields& fields) override { fields("_coinsAdd", _coinsAdd); }

protected:
    virtual void Give() const; // gives the coins without a message

private:
    int _coinsAdd = 0;
};

// Gives the coins as an item, so that the player sees a message.
class CoinRewardInfoBase : public CoinGift
{
public:
    static constexpr const char* k_CoinsItemName = "coins";

protected:
    void Give() const override;
};
} // namespace Game::Purchases
