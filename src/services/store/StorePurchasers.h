#pragma once

#include "core/ids/Ids.h"
#include "services/offers/StarterPackModel.h"
#include "services/purchases/Purchaser.h"
#include "services/store/PurchasersStoreModel.h"

namespace Game::Purchases
{
// Sells one product of the store, and gives its goods whenever the store delivers it.
class PurchaserStoreBase : public PurchaserBase, public IPurchaseStoreInfo
{
public:
    static const std::map<ProductID, PurchaseID> PurchaseIDByProductID;

    bool IsCanPurchase() const override { return _purchasersStoreModel->IsReady(); }
    void Purchase(PurchaseCallback callback) override;

    std::string PriceString() const override;
    std::string Title() const override;
    std::string Description() const override;
    std::optional<double> Price() const override;

    void OnEnable() override;
    void Describe(Fields& fields) override { fields("_productID", _productID); }

protected:
    // Gives the goods, and saves the transaction's number in the same records. Returns false if they were given before.
    virtual bool AddReward(const std::string& transaction) = 0;

private:
    void OnSuccess(Models::StoreDelivery& delivery);
    void OnFailed() { End(PurchaseResult::Failure); }
    void End(PurchaseResult result);

    ProductID _productID = ProductID::None;
    Ref<Models::PurchasersStoreModel> _purchasersStoreModel;
    PurchaseCallback _purchaseCallback;
    bool _waitForPuchaseCallback = false;
};

// Gives coins.
class GoldenPackStoreBase : public PurchaserStoreBase, public ICoinRewardInfo
{
public:
    int CoinsAdd() const override { return _coinsAdd; }
    void Describe(Fields& fields) override;

protected:
    bool AddReward(const std::string& transaction) override;

private:
    int _coinsAdd = 0;
};

// Drops a set of items before the player, and ends the offer it belongs to.
class PackPurchaserStoreBase : public PurchaserStoreBase
{
protected:
    virtual const std::vector<Models::StarterPackModel::ItemSettings>& Items() const = 0;
    bool AddReward(const std::string& transaction) override;

    static Ref<Models::StarterPackModel> Offer();
};
} // namespace Game::Purchases
