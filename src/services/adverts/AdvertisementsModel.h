#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

#include <functional>

// For a rewarded advert, Ended means that the reward was earned.
NAMED_ENUM(VideoResult, Ended, Failed)
using RewardedVideoResult = VideoResult;

namespace Game::Models
{
// A network that provides adverts. Each show has a number, with which the network reports its end to the model.
class IAdService
{
public:
    virtual ~IAdService() = default;
    virtual std::string ServiceName() const = 0;
    virtual int ShowPriority() const = 0; // the lowest is asked first
    virtual bool IsInterstitialReady() const = 0;
    virtual bool IsRewardedAdReady() const = 0;
    virtual void BannerShow() = 0;
    virtual void BannerHide() = 0;
    virtual void InterstitialShow(int show) = 0;
    virtual void RewardedAdShow(int show) = 0;
};

// Shows adverts to the player, from the first service that has one.
class AdvertisementsModel : public Component
{
public:
    static constexpr const char* ADMOB = "Admob";
    using Callback = std::function<void(VideoResult)>;

    bool IsReadyInterstitial() const;
    bool IsReadyRewardedAd() const;
    // Both call back exactly once, perhaps before they return, and then raise the event. If another show is still under
    // way, that one fails.
    void ShowVideo(Callback callback = {});
    void ShowRewardedVideo(Callback callback = {});
    bool IsVideoInProcess() const { return _isVideoInProcess; }
    void ShowBanner() const;
    void HideBanner() const;

    Event<VideoResult> OnResultVideo;
    Event<RewardedVideoResult> OnResultRewardedVideo;
    Event<> OnReady; // a service has loaded a new advert

    // For the services. Only the latest show counts; results of earlier ones are ignored.
    void AddAdService(Ref<IAdService> service);
    void RemoveAdService(const Ref<IAdService>& service) { std::erase(_adServices, service); }
    void ResultVideo(int show, VideoResult result) { End(show, result); }
    void ResultRewardedVideo(int show, RewardedVideoResult result) { End(show, result); }

    // The settings of the accounts with the networks.
    bool IsTestingMode() const { return _isTestingMode; }
    bool EnableEditorFastMode() const; // adverts end at once
    const std::string& AdmobApplicationKey() const { return Admob().applicationKey; }
    const std::string& AdmobBannerId() const { return Admob().bannerId; }
    const std::string& AdmobInterstitialId() const { return Admob().interstitialId; }
    const std::string& AdmobRewardedId() const { return Admob().rewardedId; }
    const std::string& UAdsApplicationKey() const;

    void Describe(Fields& fields) override;

private:
    struct Account
    {
        std::string applicationKey, bannerId, interstitialId, rewardedId;
    };
    const Account& Admob() const;
    Ref<IAdService> FirstReady(bool (IAdService::*isReady)() const) const;
    Ref<IAdService> BannerService() const;
    void Show(
        bool (IAdService::*isReady)() const, void (IAdService::*show)(int), Event<VideoResult>& event,
        Callback callback);
    void End(int show, VideoResult result);

    bool _isTestingMode = false;
    bool _enableEditorFastMode = false;
    Account _admobAndroid, _admobIos;
    std::string _uadsApplicationKeyAndroid, _uadsApplicationKeyIos;

    std::vector<Ref<IAdService>> _adServices; // by priority
    bool _isVideoInProcess = false;
    int _show = 0;      // the number of the latest show
    Callback _callback; // of the latest show
    Event<VideoResult>* _event = nullptr;
};
} // namespace Game::Models
