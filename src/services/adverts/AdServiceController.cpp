/*
 * Runs the cycle of loading and showing that the advert networks share. Start() initializes the
 * network, which then loads both kinds; a failed load is repeated after a delay, and a show that
 * closes or fails loads the next advert. The model's number for a show travels with it through the
 * network's callback to OnStage(), where the derived class decides on the result.
 */
#include "services/adverts/AdServiceController.h"

#include "core/update/CoroutineModel.h"
#include "engine/log/Log.h"

namespace Game::Controllers
{
void AdServiceController::Start()
{
    _isStarted = true;
    // Listening begins before Initialize(), so that a reply given during that call isn't missed.
    Listen(Network().OnInitialized, &AdServiceController::OnInitialized);
    Listen(Network().OnLoaded, &AdServiceController::OnLoaded);
    Network().Initialize(ApplicationKey(), _advertisementsModel->IsTestingMode());
    _advertisementsModel->AddAdService(this);
}

void AdServiceController::Disable()
{
    _isStarted = false;
    for (const auto& [kind, routine] : std::exchange(_delayedLoads, {}))
        _coroutineModel->BreakeCoroutine(routine);
    _advertisementsModel->RemoveAdService(this);
    SendAdResult(_show, VideoResult::Failed); // does nothing if the show has ended
}

void AdServiceController::OnInitialized(const ServiceError& error)
{
    if (error)
        return LogInitializationError(error);
    Load(AdvertKind::Interstitial);
    Load(AdvertKind::Rewarded);
}

void AdServiceController::Load(AdvertKind kind)
{
    // A load that starts now makes the waiting one needless, so at most one repeat is pending for
    // each kind.
    _coroutineModel->BreakeCoroutine(std::exchange(_delayedLoads[kind], 0));
    Network().Load(kind, UnitId(kind));
}

void AdServiceController::OnLoaded(AdvertKind kind, const std::string&, const ServiceError& error)
{
    if (!error)
        return _advertisementsModel->OnReady();
    LogLoadError(kind, error);
    _coroutineModel->BreakeCoroutine(_delayedLoads[kind]);
    _delayedLoads[kind] = _coroutineModel->InitCoroutine(LoadLater(kind));
}

Routine AdServiceController::LoadLater(AdvertKind kind)
{
    co_await RealSeconds(AD_LOAD_DELAY_IN_SECONDS);
    // The routine removes its own entry first, because Load() stops the routine it finds there,
    // which would be the one that is calling it.
    _delayedLoads.erase(kind);
    Load(kind);
}

void AdServiceController::Show(AdvertKind kind, int show)
{
    _show = show;
    if (_advertisementsModel->EnableEditorFastMode())
        return SendAdResult(show, VideoResult::Ended);
    if (!IsReady(kind))
    {
        Log::Error(
            kind == AdvertKind::Rewarded ? "RewardedAd ad is not ready yet." : "Interstitial ad is not ready yet.");
        return SendAdResult(show, VideoResult::Failed);
    }
    Network().Show(
        kind, UnitId(kind),
        [self = Ref(this), kind, show](AdvertStage stage, const ServiceError& error)
        {
            // The network can hold this callback longer than the controller lives or stays
            // enabled. In both cases the stage is dropped; Disable() has already failed the show.
            if (self && self->_isStarted)
                self->OnShowing(kind, show, stage, error);
        });
}

void AdServiceController::OnShowing(AdvertKind kind, int show, AdvertStage stage, const ServiceError& error)
{
    if (stage == AdvertStage::Failed)
        LogShowError(kind, error);
    // A reward doesn't close the advert. Closing or failing comes as a stage of its own, and that
    // one loads the next advert.
    if (stage != AdvertStage::RewardEarned)
        Load(kind);
    OnStage(kind, show, stage);
}
} // namespace Game::Controllers
