#pragma once

#include "core/ids/Ids.h"
#include "core/providers/Provider.h"
#include "services/purchases/Purchaser.h"

namespace Game::Providers
{
// Finds the purchaser for each purchase among its child objects, which are named after their purchases.
class PurchasersProvider : public Core::Providers::Provider<PurchaseID, Ref<Purchases::PurchaserBase>>
{
public:
    // None if there is no purchaser for this id.
    Ref<Purchases::PurchaserBase> Find(PurchaseID id) const;
    void Set(PurchaseID id, Ref<Purchases::PurchaserBase> purchaser);
    void Awake() override;
};
} // namespace Game::Providers

namespace Game::Models
{
// Every payment and reward goes through this model, whether by coins, adverts or the store:
//     _purchasesModel->Purchase(PurchaseID::CraftBoostGold, [self = Ref(this)](PurchaseResult result) { … });
// The callback hands over the goods, which are saved soon after. It runs exactly once, before the events.
class PurchasesModel : public Component
{
public:
    // Fails if there is no purchaser for the id, or if its last purchase is still under way.
    void Purchase(PurchaseID id, Purchases::PurchaseCallback callback = {});
    bool IsCanPurchase(PurchaseID id) const;
    // The purchaser as one of its interfaces or as its own class; none if it isn't one.
    template <class T>
    Ref<T> GetInfo(PurchaseID id) const
    {
        const auto purchaser = _purchasersProvider->Find(id);
        return dynamic_cast<T*>(purchaser.Get());
    }
    // Reports a purchase that was delivered without a call of Purchase.
    void FinalizePurchase(PurchaseID id, PurchaseResult result);

    // True while any purchase is under way.
    bool IsPurchasing() const { return _isPurchasing; }
    const Ref<Providers::PurchasersProvider>& PurchasersProvider() const { return _purchasersProvider; }

    Event<PurchaseID> OnPurchaseSuccessfully;
    Event<PurchaseID> OnPurchaseUnsuccessfully;

    void Describe(Fields& fields) override { fields("_purchasersProvider", _purchasersProvider); }

private:
    void Answer(PurchaseID id, const Purchases::PurchaseCallback& callback, PurchaseResult result);
    void Raise(PurchaseID id, PurchaseResult result);
    void EndPurchasing();

    Ref<Providers::PurchasersProvider> _purchasersProvider;
    std::vector<Ref<Purchases::PurchaserBase>> _busy;
    bool _isPurchasing = false;
};
} // namespace Game::Models
