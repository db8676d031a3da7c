#pragma once

#include "engine/object/Event.h"

#include <functional>
#include <string>

NAMED_ENUM(AdvertKind, Interstitial, Rewarded, Banner)

// The reason that a service gives when it fails; empty when it succeeds.
struct ServiceError
{
    std::string kind;
    std::string message;
    explicit operator bool() const { return !kind.empty() || !message.empty(); }
};

// What happens to an advert that is shown: it fails, or ends, seen or closed early. The reward may come before that.
NAMED_ENUM(AdvertStage, RewardEarned, Seen, ClosedEarly, Failed)
using AdvertListener = std::function<void(AdvertStage, const ServiceError&)>;

// An advert network. An advert is loaded by its unit id, shown once, and must then be loaded again.
class AdvertNetwork : public Object
{
public:
    virtual void Initialize(const std::string& applicationKey, bool isTesting) = 0;
    virtual void Load(AdvertKind kind, const std::string& unitId) = 0;
    virtual bool IsReady(AdvertKind kind, const std::string& unitId) const = 0;
    virtual void Show(AdvertKind kind, const std::string& unitId, AdvertListener listener) = 0;
    virtual void Drop(AdvertKind kind, const std::string& unitId) = 0; // discards a loaded advert

    Event<const ServiceError&> OnInitialized;
    Event<AdvertKind, const std::string&, const ServiceError&> OnLoaded;
};
