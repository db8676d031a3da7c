#pragma once

#include "engine/object/Event.h"

#include <span>
#include <string>

struct StoreProduct
{
    std::string id;
    int type = 0; // by the store's own numbering
    std::string title;
    std::string description;
    std::string priceText; // as the player reads it
    double price = 0;
    std::string currency;      // ISO code
    std::string transactionId; // of the last purchase
};

// Sells for real money. A purchase is delivered at each start, without a request, until it is confirmed.
class Store : public Object
{
public:
    struct Offer
    {
        std::string id;
        int type = 0;
    };
    virtual void Initialize(std::span<const Offer> offers) = 0;
    virtual const StoreProduct* Find(const std::string& id) const = 0; // none before it is initialised
    virtual void Buy(const std::string& id) = 0;
    virtual void Confirm(const std::string& transactionId) = 0; // the buyer has the goods for good

    Event<const std::string&> OnInitialized; // the reason if it failed, else empty
    Event<const StoreProduct&> OnPurchased;
    Event<const StoreProduct&, const std::string&> OnPurchaseFailed;
};
