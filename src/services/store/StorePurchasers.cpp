/*
 * Turns sales of the store into coins or items. A purchaser listens only for the product in its
 * _productID, and gives the goods when PurchasersStoreModel reports a delivery, whether or not a
 * request is waiting for it. The request only learns the result through its callback. AddReward
 * recognizes transactions that were already rewarded, so a repeated delivery gives nothing twice.
 */
#include "services/store/StorePurchasers.h"

#include "control/player/PlayerEventHandler.h"
#include "core/ids/PurchaseID.h"
#include "core/ModelsSystem.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavableItem.h"
#include "items/service/Currencies.h"
#include "items/world/DropModels.h"
#include "services/purchases/PurchasesModel.h"
#include "ui/hud/ActionsLogModel.h"

namespace Game::Purchases
{
// End looks products up with at(), which throws if there is no entry, so a new product needs a
// line here.
const std::map<ProductID, PurchaseID> PurchaserStoreBase::PurchaseIDByProductID{
    {ProductID::GoldTier_01, PurchaseID::GoldenPackTier01}, {ProductID::GoldTier_02, PurchaseID::GoldenPackTier02},
    {ProductID::GoldTier_03, PurchaseID::GoldenPackTier03}, {ProductID::GoldTier_04, PurchaseID::GoldenPackTier04},
    {ProductID::GoldTier_05, PurchaseID::GoldenPackTier05}, {ProductID::GoldTier_06, PurchaseID::GoldenPackTier06},
    {ProductID::SurvivalPack, PurchaseID::SurvivalPack},    {ProductID::DominationPack, PurchaseID::DominationPack}};

void PurchaserStoreBase::OnEnable()
{
    _purchasersStoreModel = Core::Model<Models::PurchasersStoreModel>();
    Listen(_purchasersStoreModel->OnSuccess, _productID, &PurchaserStoreBase::OnSuccess);
    Listen(_purchasersStoreModel->OnFailed, _productID, &PurchaserStoreBase::OnFailed);
}

void PurchaserStoreBase::Purchase(PurchaseCallback callback)
{
    // A second request fails at once, while the first one keeps its callback and goes on waiting.
    if (!IsCanPurchase() || _waitForPuchaseCallback)
    {
        if (callback)
            callback(PurchaseResult::Failure);
        return;
    }
    // Callback and flag are stored before the store is asked, so even an answer during the call
    // finds them.
    _purchaseCallback = std::move(callback);
    _waitForPuchaseCallback = true;
    _purchasersStoreModel->BuyProduct(_productID);
}

void PurchaserStoreBase::OnSuccess(Models::StoreDelivery& delivery)
{
    delivery.isNew = AddReward(delivery.transaction);
    // Set for repeated deliveries too, so that they get confirmed. If AddReward throws, this line
    // isn't reached and the delivery doesn't count as given.
    delivery.isGiven = true;
    if (delivery.isNew)
        End(PurchaseResult::Successfully);
}

void PurchaserStoreBase::End(PurchaseResult result)
{
    // Without a waiting request, such as for a sale left over from an earlier start,
    // PurchasesModel gets the result instead. Flag and callback are cleared before the callback
    // runs, so it can start the next purchase itself.
    if (!std::exchange(_waitForPuchaseCallback, false))
        Core::Model<Models::PurchasesModel>()->FinalizePurchase(PurchaseIDByProductID.at(_productID), result);
    else if (const PurchaseCallback callback = std::exchange(_purchaseCallback, {}))
        callback(result);
}

std::string PurchaserStoreBase::PriceString() const
{
    const StoreProduct* const product = _purchasersStoreModel->GetProduct(_productID);
    return product ? product->priceText : "";
}

std::string PurchaserStoreBase::Title() const
{
    const StoreProduct* const product = _purchasersStoreModel->GetProduct(_productID);
    return product ? product->title : "";
}

std::string PurchaserStoreBase::Description() const
{
    const StoreProduct* const product = _purchasersStoreModel->GetProduct(_productID);
    return product ? product->description : "";
}

std::optional<double> PurchaserStoreBase::Price() const
{
    const StoreProduct* const product = _purchasersStoreModel->GetProduct(_productID);
    // No value means that the product isn't known yet, which a price of 0 couldn't express.
    return product ? std::optional(product->price) : std::nullopt;
}

bool GoldenPackStoreBase::AddReward(const std::string& transaction)
{
    // Coins and transaction go into one call, and its result tells whether they were new. Only
    // then does the player get a message.
    const bool isNew = Core::Model<Models::CoinsModel>()->AddBought(CoinsAdd(), transaction);
    if (isNew)
        Core::Model<Models::ActionsLogModel>()->SendMessage(MessageAppendCoinData{CoinsAdd()});
    return isNew;
}

void GoldenPackStoreBase::Describe(Fields& fields)
{
    PurchaserStoreBase::Describe(fields);
    fields("_coinsAdd", _coinsAdd);
}

Ref<Models::StarterPackModel> PackPurchaserStoreBase::Offer()
{
    return Core::Model<Models::StarterPackModel>();
}

bool PackPurchaserStoreBase::AddReward(const std::string& transaction)
{
    // Must come before the drop, as dropped items can't be told from a first delivery afterwards.
    if (Offer()->IsKnown(transaction))
        return false;
    std::vector<std::shared_ptr<SavableItem>> stacks;
    for (const auto& [itemName, count] : Items())
    {
        const ItemData& item = Core::Model<Models::ItemsDB>()->GetItem(itemName);
        // Splits the count into full stacks and a rest: 25 items with a StackSize of 10 become 10,
        // 10 and 5. StackSize must be above 0, or the loop wouldn't end.
        for (int rest = count; rest > 0; rest -= item.StackSize)
            stacks.push_back(Share<SavableItem>(item, std::min(rest, item.StackSize)));
    }
    const Transform& player = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform();
    const Vector3 place = player.Position() + 0.6f * player.Forward();
    // No dropped container means that the player got nothing. The exception leaves the transaction
    // unrecorded, so a later delivery can still give the items.
    if (Core::Model<Models::DropContainerModel>()->DropContainer(place, 0.1f, stacks, false).empty())
        throw std::runtime_error("items can't be dropped now");
    // Recorded only after the drop has worked; the next delivery of this transaction then stops at
    // IsKnown.
    Offer()->AddTransaction(transaction);
    Offer()->BuyPack();
    return true;
}

// The six classes add no code. They differ in the type name they are registered under, and take
// product and coins from their described fields.
class GoldenPack1Store : public GoldenPackStoreBase
{
};
class GoldenPack2Store : public GoldenPackStoreBase
{
};
class GoldenPack3Store : public GoldenPackStoreBase
{
};
class GoldenPack4Store : public GoldenPackStoreBase
{
};
class GoldenPack5Store : public GoldenPackStoreBase
{
};
class GoldenPack6Store : public GoldenPackStoreBase
{
};
class SurvivalPackStore : public PackPurchaserStoreBase
{
    const std::vector<Models::StarterPackModel::ItemSettings>& Items() const override
    {
        return Offer()->SurvivalItems();
    }
};
class DominationPackStore : public PackPurchaserStoreBase
{
    const std::vector<Models::StarterPackModel::ItemSettings>& Items() const override
    {
        return Offer()->DominationItems();
    }
};
REGISTER_TYPE(GoldenPack1Store)
REGISTER_TYPE(GoldenPack2Store)
REGISTER_TYPE(GoldenPack3Store)
REGISTER_TYPE(GoldenPack4Store)
REGISTER_TYPE(GoldenPack5Store)
REGISTER_TYPE(GoldenPack6Store)
REGISTER_TYPE(SurvivalPackStore)
REGISTER_TYPE(DominationPackStore)
} // namespace Game::Purchases
