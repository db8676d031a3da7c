#pragma once

#include "core/ids/Ids.h"
#include "core/providers/Provider.h"
#include "services/purchases/Purchaser.h"

namespace Game::Providers
{
// Who does what can be purchased. The purchasers stand on its child objects, which are named after their purchases.
class PurchasersProvider : public Core::Providers::Provider<PurchaseID, Ref<Purchases::PurchaserBase>>
{
public:
    // None if there is nobody.
    Ref<Purchases::PurchaserBase> Find(PurchaseID id) const;
    void Set(PurchaseID id, Ref<Purchases::PurchaserBase> purchaser);
    void Awake() override;
};
} // namespace Game::Providers

namespace Game::Models
{
// The one way to everything that is paid for or rewarded, be it by coins, adverts or the store:
//     _purchasesModel->Purchase(PurchaseID::CraftBoostGold, [self = Ref(this)](PurchaseResult result) { … });
// The callback gives what was bought, which is on disk soon after. It runs exactly once, before the events.
class PurchasesModel : public Component
{
public:
    // Fails when nobody is there for the id, or when its last purchase is still under way.
    void Purchase(PurchaseID id, Purchases::PurchaseCallback callback = {});
    bool IsCanPurchase(PurchaseID id) const;
    // The purchaser as one of its interfaces or as its class, or none.
    template <class T>
    Ref<T> GetInfo(PurchaseID id) const
    {
        const auto purchaser = _purchasersProvider->Find(id);
        return dynamic_cast<T*>(purchaser.Get());
    }
    // For what is delivered without having been asked for.
    void FinalizePurchase(PurchaseID id, PurchaseResult result);

    // While any purchase is under way.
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
