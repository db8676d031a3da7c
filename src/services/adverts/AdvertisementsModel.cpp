/*
 * Chooses a service for each show and sees to it that the caller gets one result. Services are
 * kept in order of priority; Show() gives the show a number, hands it to the first service that is
 * ready, and gets it back through ResultVideo() in End(). _show, _isVideoInProcess, _event and
 * _callback together describe the one current show, so they must change together. Apart from that,
 * the account settings are picked by platform and testing mode.
 */
#include "services/adverts/AdvertisementsModel.h"

#include "core/Order.h"
#include "engine/device/Device.h"

namespace Game::Models
{
REGISTER_TYPE(AdvertisementsModel, Order::Model)

bool AdvertisementsModel::IsReadyInterstitial() const
{
    return static_cast<bool>(FirstReady(&IAdService::IsInterstitialReady));
}

bool AdvertisementsModel::IsReadyRewardedAd() const
{
    return static_cast<bool>(FirstReady(&IAdService::IsRewardedAdReady));
}

// The check is passed as a pointer to a member, so both kinds of advert share this search. The
// result is empty if no service is ready.
Ref<IAdService> AdvertisementsModel::FirstReady(bool (IAdService::*isReady)() const) const
{
    for (const Ref<IAdService>& service : _adServices)
        if (service && (*service.*isReady)())
            return service;
    return {};
}

void AdvertisementsModel::ShowVideo(Callback callback)
{
    Show(&IAdService::IsInterstitialReady, &IAdService::InterstitialShow, OnResultVideo, std::move(callback));
}

void AdvertisementsModel::ShowRewardedVideo(Callback callback)
{
    Show(&IAdService::IsRewardedAdReady, &IAdService::RewardedAdShow, OnResultRewardedVideo, std::move(callback));
}

void AdvertisementsModel::Show(
    bool (IAdService::*isReady)() const, void (IAdService::*show)(int), Event<VideoResult>& event, Callback callback)
{
    // Must come before the fields below are overwritten, or the callback of a show still under way
    // would be lost. If none is, this does nothing.
    End(_show, VideoResult::Failed);
    const int number = ++_show;
    // All of the state is set before the service is called, because it may report the result
    // before its show method returns, as it does in the editor's fast mode. The local number still
    // names this show if a callback begins another one and raises _show.
    _isVideoInProcess = true;
    _event = &event;
    _callback = std::move(callback);
    const Ref<IAdService> service = FirstReady(isReady);
    if (!service)
        return End(number, VideoResult::Failed);
    try
    {
        (*service.*show)(number);
    }
    catch (...)
    {
        // If the service reported a result before it threw, this is ignored; otherwise the caller
        // still gets Failed before the exception goes on.
        End(number, VideoResult::Failed);
        throw;
    }
}

void AdvertisementsModel::End(int show, VideoResult result)
{
    // While show 5 is running, a late result for show 4 fails the first test. A second result for
    // show 5 fails the other one, as the first has cleared the flag.
    if (show != _show || !_isVideoInProcess)
        return;
    // Set before the callback and the event, because a listener may begin the next show.
    _isVideoInProcess = false;
    // Taken before the callback runs, since a show begun in there points _event at its own event.
    // For the same reason _callback is emptied before the call and not after it, which would wipe
    // out the new show's callback.
    const Event<VideoResult>& event = *_event;
    if (const Callback callback = std::exchange(_callback, {}))
        callback(result);
    event(result);
}

void AdvertisementsModel::AddAdService(Ref<IAdService> service)
{
    // A service that starts again is moved, not entered twice.
    RemoveAdService(service);
    const auto isLater = [](int priority, const Ref<IAdService>& other) { return priority < other->ShowPriority(); };
    const int priority = service->ShowPriority();
    // upper_bound puts the service behind those of equal priority: with 0 and 1 in the list,
    // another 0 goes between them. The priority was read beforehand because service is moved in
    // this same statement.
    _adServices.insert(std::upper_bound(_adServices.begin(), _adServices.end(), priority, isLater), std::move(service));
}

Ref<IAdService> AdvertisementsModel::BannerService() const
{
    // Banners go by name, not by priority or readiness, so without a service of this name
    // ShowBanner() and HideBanner() do nothing.
    const auto found =
        std::ranges::find(_adServices, ADMOB, [](const auto& service) { return service->ServiceName(); });
    return found == _adServices.end() ? Ref<IAdService>() : *found;
}

void AdvertisementsModel::ShowBanner() const
{
    if (const auto service = BannerService())
        service->BannerShow();
}

void AdvertisementsModel::HideBanner() const
{
    if (const auto service = BannerService())
        service->BannerHide();
}

bool AdvertisementsModel::EnableEditorFastMode() const
{
    // The setting alone isn't enough: outside the editor adverts run normally even if it is left
    // on.
    return _enableEditorFastMode && Device::Current().isEditor;
}

namespace
{
bool IsAndroid()
{
    return Device::Current().platform == Platform::Android;
}
} // namespace

// Testing mode takes the built-in accounts and ignores the configured ones. In either mode, each
// platform other than Android gets the iOS account.
const AdvertisementsModel::Account& AdvertisementsModel::Admob() const
{
    static const Account testAndroid{
        "test-android", "test-android-banner", "test-android-video", "test-android-reward"};
    static const Account testIos{"test-ios", "test-ios-banner", "test-ios-video", "test-ios-reward"};
    if (_isTestingMode)
        return IsAndroid() ? testAndroid : testIos;
    return IsAndroid() ? _admobAndroid : _admobIos;
}

const std::string& AdvertisementsModel::UAdsApplicationKey() const
{
    return IsAndroid() ? _uadsApplicationKeyAndroid : _uadsApplicationKeyIos;
}

void AdvertisementsModel::Describe(Fields& fields)
{
    fields("_isTestingMode", _isTestingMode);
    fields("_enableEditorFastMode", _enableEditorFastMode);
    fields("_admobApplicationKeyAndroid", _admobAndroid.applicationKey);
    fields("_admobApplicationKeyIOs", _admobIos.applicationKey);
    fields("_admobBannerIdAndroid", _admobAndroid.bannerId);
    fields("_admobBannerIdIos", _admobIos.bannerId);
    fields("_admobInterstitialIdAndroid", _admobAndroid.interstitialId);
    fields("_admobInterstitialIdIos", _admobIos.interstitialId);
    fields("_admobRewardedIdAndroid", _admobAndroid.rewardedId);
    fields("_admobRewardedIdIos", _admobIos.rewardedId);
    fields("_uadsApplicationKeyAndroid", _uadsApplicationKeyAndroid);
    fields("_uadsApplicationKeyIos", _uadsApplicationKeyIos);
}
} // namespace Game::Models
