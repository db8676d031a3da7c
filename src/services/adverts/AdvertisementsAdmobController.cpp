/*
 * Supplies one network's ids, messages and rules for results to AdServiceController. OnStage()
 * turns the stages of a show into a VideoResult. A rewarded advert that closes isn't failed at
 * once: WaitForReward() leaves time for a late reward, and the model accepts whichever result
 * comes first. This works only because the model ignores a second result for the same show.
 */
#include "core/update/CoroutineModel.h"
#include "engine/device/Services.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "services/adverts/AdServiceController.h"

namespace Game::Controllers
{
// The network that is asked first. It may report a reward up to a second after the advert was closed.
class AdvertisementsAdmobController : public AdServiceController
{
public:
    std::string ServiceName() const override { return Models::AdvertisementsModel::ADMOB; }
    int ShowPriority() const override { return 0; }

    void Disable() override
    {
        // The pending wait is stopped here, and the base class then fails a show that is still
        // open without waiting.
        _coroutineModel->BreakeCoroutine(std::exchange(_rewardedAdWaitForRewardCoroutineId, 0));
        AdServiceController::Disable();
    }

protected:
    AdvertNetwork& Network() const override { return *Services::Current().advertsA; }
    std::string ApplicationKey() const override { return _advertisementsModel->AdmobApplicationKey(); }
    std::string UnitId(AdvertKind kind) const override
    {
        return kind == AdvertKind::Rewarded ? _advertisementsModel->AdmobRewardedId()
                                            : _advertisementsModel->AdmobInterstitialId();
    }

    void LogInitializationError(const ServiceError& error) const override
    {
        Log::Error("Adverts can't be initialized: " + error.message);
    }
    void LogLoadError(AdvertKind kind, const ServiceError& error) const override
    {
        Log::Error(Text::Format(
            kind == AdvertKind::Rewarded ? "Rewarded ad failed to load an ad with error : {0}"
                                         : "interstitial ad failed to load an ad with error : {0}",
            error.message));
    }
    void LogShowError(AdvertKind kind, const ServiceError& error) const override
    {
        Log::Error(Text::Format(
            kind == AdvertKind::Rewarded ? "Rewarded ad failed to open full screen content with error : {0}"
                                         : "Interstitial ad failed to open full screen content with error : {0}",
            error.message));
    }

    void OnStage(AdvertKind kind, int show, AdvertStage stage) override
    {
        // An interstitial has no reward to wait for, so each stage except Failed counts as its
        // proper end.
        const bool isInterstitialOver = kind == AdvertKind::Interstitial && stage != AdvertStage::Failed;
        if (stage == AdvertStage::RewardEarned || isInterstitialOver)
            SendAdResult(show, VideoResult::Ended);
        else if (stage == AdvertStage::Failed)
            SendAdResult(show, VideoResult::Failed);
        else
        {
            // Only a rewarded advert that has closed gets here, whether or not its reward has
            // already come. An older wait is replaced, so one id is enough.
            _coroutineModel->BreakeCoroutine(_rewardedAdWaitForRewardCoroutineId);
            _rewardedAdWaitForRewardCoroutineId = _coroutineModel->InitCoroutine(WaitForReward(show));
        }
    }

private:
    // Sends Failed even if the reward was earned in the meantime. Say show 7 closes and its reward
    // comes after 0.4 seconds: Ended goes out at once, and the Failed that follows at 1 second
    // finds the show over and changes nothing. The number is the routine's own copy, so it can't
    // fail show 8 either.
    Routine WaitForReward(int show)
    {
        co_await RealSeconds(1); // game time may stand still
        SendAdResult(show, VideoResult::Failed);
    }

    int _rewardedAdWaitForRewardCoroutineId = 0;
};
REGISTER_TYPE(AdvertisementsAdmobController)
} // namespace Game::Controllers
