#pragma once

#include "core/controllers/IController.h"
#include "engine/device/Adverts.h"
#include "engine/object/Injected.h"
#include "services/adverts/AdvertisementsModel.h"

namespace Game::Models
{
class CoroutineModel;
}

namespace Game::Controllers
{
// Connects an advert network with AdvertisementsModel: keeps an interstitial and a rewarded advert loaded, shows them,
// and reports how each show ends. Neither network has banners.
class AdServiceController : public Core::Controllers::Controller, public Models::IAdService
{
public:
    static constexpr float AD_LOAD_DELAY_IN_SECONDS = 30; // before a failed load is repeated

    void Start() override;
    void Disable() override;

    bool IsInterstitialReady() const override { return IsReady(AdvertKind::Interstitial); }
    bool IsRewardedAdReady() const override { return IsReady(AdvertKind::Rewarded); }
    void BannerShow() override {}
    void BannerHide() override {}
    void InterstitialShow(int show) override { Show(AdvertKind::Interstitial, show); }
    void RewardedAdShow(int show) override { Show(AdvertKind::Rewarded, show); }

protected:
    virtual AdvertNetwork& Network() const = 0;
    virtual std::string ApplicationKey() const = 0;
    virtual std::string UnitId(AdvertKind kind) const = 0;
    virtual bool IsReady(AdvertKind kind) const { return Network().IsReady(kind, UnitId(kind)); }
    virtual void LogInitializationError(const ServiceError& error) const = 0;
    virtual void LogLoadError(AdvertKind kind, const ServiceError& error) const = 0;
    virtual void LogShowError(AdvertKind kind, const ServiceError& error) const = 0;
    virtual void OnStage(AdvertKind kind, int show, AdvertStage stage) = 0;

    void SendAdResult(int show, VideoResult result) const { _advertisementsModel->ResultVideo(show, result); }

    Injected<Models::AdvertisementsModel> _advertisementsModel;
    Injected<Models::CoroutineModel> _coroutineModel;

private:
    void OnInitialized(const ServiceError& error);
    void OnLoaded(AdvertKind kind, const std::string& unitId, const ServiceError& error);
    void Load(AdvertKind kind);
    Routine LoadLater(AdvertKind kind);
    void Show(AdvertKind kind, int show);
    void OnShowing(AdvertKind kind, int show, AdvertStage stage, const ServiceError& error);

    bool _isStarted = false;
    int _show = 0;                           // the number of the latest show
    std::map<AdvertKind, int> _delayedLoads; // the routines that will repeat a failed load
};
} // namespace Game::Controllers
