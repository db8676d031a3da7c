/*
 * Connects the network behind advertsB to the advert flow of AdServiceController by overriding its
 * hooks. The overrides supply the network, the application key and the placement ids, and take in
 * the errors and the stages of a show. Errors are wrapped in exception types that are logged here,
 * not thrown. Each stage but RewardEarned is turned into a result and sent on.
 */
#include "engine/device/Device.h"
#include "engine/device/Services.h"
#include "engine/log/Log.h"
#include "services/adverts/AdServiceController.h"

namespace Game::Controllers
{
namespace
{
// The names of the network's placements, which serve as their ids.
NAMED_ENUM(AdvertisementID, none, video, rewardedVideo, banner)

struct AdsInitializationException : std::runtime_error
{
    explicit AdsInitializationException(const std::string& message)
        : std::runtime_error("Adverts initialization error: " + message + ".")
    {
    }
    explicit AdsInitializationException(const ServiceError& error)
        : AdsInitializationException(error.kind + "\nError message: " + error.message)
    {
    }
};

struct AdsShowException : std::runtime_error
{
    explicit AdsShowException(const ServiceError& error)
        : std::runtime_error(error.kind + "\nError message: " + error.message + ".")
    {
    }
};
} // namespace

// The network that is asked when the first has no advert.
class AdvertisementsUAdsController : public AdServiceController
{
public:
    static constexpr const char* SERVICE_NAME = "UAds";
    std::string ServiceName() const override { return SERVICE_NAME; }
    int ShowPriority() const override { return 1; }

protected:
    AdvertNetwork& Network() const override { return *Services::Current().advertsB; }
    std::string ApplicationKey() const override { return _advertisementsModel->UAdsApplicationKey(); }
    std::string UnitId(AdvertKind kind) const override
    {
        // Each kind but Rewarded uses the video placement. The enumerator's name is the id itself,
        // so renaming it would ask for another placement.
        return std::string(
            NameOf(kind == AdvertKind::Rewarded ? AdvertisementID::rewardedVideo : AdvertisementID::video));
    }
    bool IsReady(AdvertKind kind) const override
    {
        // In the editor each kind counts as ready, and the base class isn't asked.
        return Device::Current().isEditor || AdServiceController::IsReady(kind);
    }

    void LogInitializationError(const ServiceError& error) const override
    {
        Log::Exception("", AdsInitializationException(error));
    }
    void LogLoadError(AdvertKind kind, const ServiceError& error) const override
    {
        const std::string what = kind == AdvertKind::Rewarded ? "rewarded video" : "interstitial";
        // The exception adds its own prefix, so a message "no fill" reads "Adverts initialization
        // error: Failed to load interstitial - no fill." The error's kind is left out.
        Log::Exception("", AdsInitializationException("Failed to load " + what + " - " + error.message));
    }
    void LogShowError(AdvertKind, const ServiceError& error) const override
    {
        Log::Exception("", AdsShowException(error));
    }

    void OnStage(AdvertKind, int show, AdvertStage stage) override
    {
        // Seen gives Ended and each remaining stage gives Failed, while RewardEarned sends
        // nothing.
        if (stage != AdvertStage::RewardEarned) // the reward counts only once the advert was seen to its end
            SendAdResult(show, stage == AdvertStage::Seen ? VideoResult::Ended : VideoResult::Failed);
    }
};
REGISTER_TYPE(AdvertisementsUAdsController)
} // namespace Game::Controllers
