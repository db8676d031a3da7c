/*
 * Carries a sale from the platform's store to the purchaser that gives its goods, and back to the
 * store as a confirmation. Once the store is initialized, a sale arrives in ProcessPurchase and
 * goes out through OnSuccessAction under its ProductID. Its transaction then waits in _unconfirmed
 * until the storage reports a save. A sale that comes while the player is buried waits in _held
 * until the respawn.
 */
#include "services/store/PurchasersStoreModel.h"

#include "control/player/PlayerRespawnPointsModel.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/device/Services.h"
#include "engine/log/Log.h"
#include "persistence/StorageModel.h"
#include "vitals/death/LoseViewModel.h"

namespace Game::Providers
{
REGISTER_TYPE(ProductIDsProvider)

ProductID ProductIDsProvider::Find(const std::string& productId) const
{
    const auto found = std::ranges::find(_data.values, productId);
    // The values must stand in the order of ProductID without None: index 0 is GoldTier_01, and
    // index 6 gives 7, SurvivalPack.
    return found == _data.values.end() ? ProductID::None : static_cast<ProductID>(found - _data.values.begin() + 1);
}
} // namespace Game::Providers

namespace Game::Models
{
namespace
{
Core::Storage::StorageModel& Storage()
{
    return *Core::Model<Core::Storage::StorageModel>();
}
} // namespace

REGISTER_TYPE(PurchasersStoreModel, Order::Model)

void PurchasersStoreModel::Data::Describe(Fields& fields)
{
    fields("_productID", ProductID);
    fields("_productType", ProductType);
}

void PurchasersStoreModel::Describe(Fields& fields)
{
    fields("_products", _products);
    fields("_productIDsProvider", _productIDsProvider);
}

void PurchasersStoreModel::OnEnable()
{
    Store& store = *Services::Current().store;
    Listen(store.OnInitialized, &PurchasersStoreModel::OnInitialized);
    Listen(store.OnPurchased, &PurchasersStoreModel::ProcessPurchase);
    Listen(store.OnPurchaseFailed, &PurchasersStoreModel::OnPurchaseFailed);
    Listen(Storage().OnSaveChanged, &PurchasersStoreModel::OnSaveChanged);
    Listen(Core::Model<PlayerScenesModel>()->OnEnvironmentLoaded, &PurchasersStoreModel::OnEnvironmentLoaded);
    Listen(
        Core::Model<PlayerRespawnPointsModel>()->OnPlayerRespawnedAndChunksAreLoaded,
        &PurchasersStoreModel::OnRespawned);
}

// Initializes the store only once a place is loaded, because open deliveries need the world around the player.
void PurchasersStoreModel::OnEnvironmentLoaded()
{
    // The flag stays set, so environments loaded later don't initialize the store again.
    if (std::exchange(_isInitializing, true))
        return;
    std::vector<Store::Offer> offers;
    for (const Data& product : _products)
        offers.push_back({(*_productIDsProvider)[product.ProductID], product.ProductType});
    Services::Current().store->Initialize(offers);
}

void PurchasersStoreModel::OnInitialized(const std::string& error)
{
    if (!error.empty())
        return Log::Info("OnInitializeFailed " + error);
    // This makes IsReady true, so it must come before Initialized, whose listeners ask for
    // products and prices.
    _storeController = Services::Current().store;
    Initialized();
}

const StoreProduct* PurchasersStoreModel::GetProduct(ProductID id) const
{
    return IsReady() ? _storeController->Find((*_productIDsProvider)[id]) : nullptr;
}

void PurchasersStoreModel::BuyProduct(ProductID id) const
{
    if (IsReady())
        _storeController->Buy((*_productIDsProvider)[id]);
}

void PurchasersStoreModel::ProcessPurchase(const StoreProduct& product)
{
    Log::Info("ProcessPurchase " + product.id);
    if (!Storage().IsWriting()) // a new game begins, so the goods would be lost
        return;
    if (Core::Model<LoseViewModel>()->IsBuried())
        return _held.push_back(product);
    const ProductID id = GetProductID(product.id);
    // Both flags start as false, and the purchaser sets them through the reference.
    StoreDelivery delivery{product.transactionId};
    OnSuccessAction.Invoke(id, delivery);
    if (!delivery.isGiven)
        return Log::Error("No purchaser delivers the product " + product.id);
    // A repeated delivery is noted too: its goods were given earlier, but the store still waits
    // for the confirmation. It must be in the list before SaveChanged, in case the save is
    // reported during that call.
    _unconfirmed.push_back(product.transactionId);
    if (delivery.isNew)
    {
        _TmpOnSuccess(id);
        OnAnyPurchaseSuccess();
    }
    Storage().SaveChanged();
}

void PurchasersStoreModel::OnRespawned()
{
    // The list is emptied first, because ProcessPurchase may hold a product again and would
    // otherwise grow the list under the loop.
    for (const StoreProduct& product : std::exchange(_held, {}))
        ProcessPurchase(product);
}

void PurchasersStoreModel::OnSaveChanged()
{
    // While the storage isn't writing, the transactions stay in the list for a later save.
    if (Storage().IsWriting())
        for (const std::string& transaction : std::exchange(_unconfirmed, {}))
            Services::Current().store->Confirm(transaction);
}

void PurchasersStoreModel::OnPurchaseFailed(const StoreProduct& product, const std::string& reason)
{
    Log::Error("OnPurchaseFailed " + product.id + ": " + reason);
    OnFailedAction.Invoke(GetProductID(product.id));
}
} // namespace Game::Models
