#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

#include <functional>
#include <optional>

NAMED_ENUM(PurchaseResult, Failure, Successfully)

namespace Game::Purchases
{
using PurchaseCallback = std::function<void(PurchaseResult)>;

class IPurchaser
{
public:
    virtual ~IPurchaser() = default;
    virtual bool IsCanPurchase() const = 0;
    // Calls back exactly once, at once or later. The callback may be empty. The caller has to hand over the
    // goods.
    virtual void Purchase(PurchaseCallback callback) = 0;
};

// Carries out one kind of purchase for PurchasesModel. Subclasses may implement interfaces that tell more about it.
class PurchaserBase : public Component, public IPurchaser
{
};

class IPurchaseCoinInfo
{
public:
    virtual ~IPurchaseCoinInfo() = default;
    virtual int CoinCost() const = 0; // at this moment
};

class ICoinRewardInfo
{
public:
    virtual ~ICoinRewardInfo() = default;
    virtual int CoinsAdd() const = 0;
};

// The store's texts for a product, in the player's language.
class IPurchaseStoreInfo
{
public:
    virtual ~IPurchaseStoreInfo() = default;
    virtual std::string PriceString() const = 0;
    virtual std::string Title() const = 0;
    virtual std::string Description() const = 0;
    virtual std::optional<double> Price() const = 0;
};

// A purchase that is paid by watching an advert, which must be loaded first.
class IWatchPurchase
{
public:
    virtual ~IWatchPurchase() = default;
    virtual bool IsCanPurchase() const = 0;
    virtual void Prepare() = 0;
    virtual void Cancel() = 0;
    Event<bool> OnReady;
};
} // namespace Game::Purchases
