#pragma once

#include "core/events/UniqueAction.h"
#include "core/providers/Provider.h"
#include "engine/device/Store.h"

// The products of the store. A sale is reported to every purchaser of its product.
NAMED_ENUM(
    ProductID, None, GoldTier_01, GoldTier_02, GoldTier_03, GoldTier_04, GoldTier_05, GoldTier_06, SurvivalPack,
    DominationPack)

namespace Game::Providers
{
// The store's own names for the products.
class ProductIDsProvider : public Core::Providers::ProviderScriptable<ProductID, std::string>
{
public:
    // None if the name is unknown.
    ProductID Find(const std::string& productId) const;
};
} // namespace Game::Providers

namespace Game::Models
{
// A purchase that the store delivers, perhaps for the second time.
struct StoreDelivery
{
    std::string transaction;
    bool isGiven = false; // the player has its goods
    bool isNew = false;   // the player got them only now
};

// The game's connection to the store. A purchase is confirmed only when its goods are given and saved; until then the
// store delivers it again each time the game starts.
class PurchasersStoreModel : public Component
{
    Core::UniqueAction<ProductID, StoreDelivery&> OnSuccessAction;
    Core::UniqueAction<ProductID> OnFailedAction;

public:
    struct Data
    {
        enum ProductID ProductID = ProductID::None;
        int ProductType = 0; // a number defined by the store
        void Describe(Fields& fields);
    };

    const std::vector<Data>& Products() const { return _products; }
    const Ref<Providers::ProductIDsProvider>& ProductIDsProvider() const { return _productIDsProvider; }
    bool IsReady() const { return static_cast<bool>(_storeController); }
    const Ref<Store>& StoreController() const { return _storeController; } // none before it is ready

    const StoreProduct* GetProduct(ProductID id) const; // may be none
    void BuyProduct(ProductID id) const;
    ProductID GetProductID(const std::string& productId) const { return _productIDsProvider->Find(productId); }

    Event<> Initialized;
    Core::IUniqueEvent<ProductID, StoreDelivery&>& OnSuccess = OnSuccessAction;
    Core::IUniqueEvent<ProductID>& OnFailed = OnFailedAction;
    Event<ProductID> _TmpOnSuccess;
    Event<> OnAnyPurchaseSuccess;

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void OnEnvironmentLoaded();
    void OnInitialized(const std::string& error);
    void ProcessPurchase(const StoreProduct& product);
    void OnRespawned();
    void OnSaveChanged();
    void OnPurchaseFailed(const StoreProduct& product, const std::string& reason);

    std::vector<Data> _products;
    Ref<Providers::ProductIDsProvider> _productIDsProvider;
    Ref<Store> _storeController;
    bool _isInitializing = false;
    std::vector<StoreProduct> _held;       // delivered in the player's next life
    std::vector<std::string> _unconfirmed; // transactions whose goods are given, but perhaps not saved
};
} // namespace Game::Models
