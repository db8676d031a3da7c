#pragma once

#include "services/adverts/AdvertisementsModel.h"
#include "services/online/LoadingCircle.h"
#include "services/purchases/Purchaser.h"

namespace Game::Purchases
{
// A purchase that is paid by watching an advert.
class WatchPurchaseBase : public PurchaserBase, public IWatchPurchase
{
public:
    bool IsCanPurchase() const override = 0;
};

// Shows an advert. It handles one purchase at a time: a second one fails, even if it comes through another wrapper.
class PurchaseAdvert : public WatchPurchaseBase
{
public:
    explicit PurchaseAdvert(float secondsToWait) : _secondsToWait(secondsToWait) {}

    void Purchase(PurchaseCallback callback) override;
    void Prepare() override {} // the services keep adverts loaded
    void Cancel() override { End(PurchaseResult::Failure); }
    void OnEnable() override;
    void OnDisable() override { Cancel(); }
    void Describe(Fields& fields) override { fields("_secondsToWait", _secondsToWait); }

protected:
    virtual void Show(Models::AdvertisementsModel::Callback callback) = 0;

    Ref<Models::AdvertisementsModel> _advertisementsModel;

private:
    void OnAdvertReady();
    Routine GiveUp();
    void Watch();
    void End(PurchaseResult result);

    float _secondsToWait; // real seconds to wait for an advert that isn't ready
    PurchaseCallback _purchaseCallback;
    bool _isUnderWay = false;
    int _number = 0; // the number of the purchase
    RoutineId _waiting = 0;
};

class PurchaseRewardedVideo : public PurchaseAdvert
{
public:
    PurchaseRewardedVideo() : PurchaseAdvert(15) {}
    bool IsCanPurchase() const override { return _advertisementsModel->IsReadyRewardedAd(); }

protected:
    void Show(Models::AdvertisementsModel::Callback callback) override;
};

// Shows an interstitial. It doesn't wait for one to load, because a late advert would interrupt the game.
class PurchaseVideo : public PurchaseAdvert
{
public:
    PurchaseVideo() : PurchaseAdvert(0) {}
    bool IsCanPurchase() const override { return _advertisementsModel->IsReadyInterstitial(); }

protected:
    void Show(Models::AdvertisementsModel::Callback callback) override;
};

// Passes all calls on to another purchase.
class WatchPurchaseWrapper : public WatchPurchaseBase
{
public:
    bool IsCanPurchase() const override { return _watchPurchaseBase->IsCanPurchase(); }
    void Prepare() override { _watchPurchaseBase->Prepare(); }
    void Cancel() override { _watchPurchaseBase->Cancel(); }
    void Describe(Fields& fields) override { fields("_watchPurchaseBase", _watchPurchaseBase); }

protected:
    Ref<WatchPurchaseBase> _watchPurchaseBase;
};

// Shows the loading circle until the advert starts, and lets the player give up.
class PurchaseVideoLoader : public WatchPurchaseWrapper
{
public:
    void Purchase(PurchaseCallback callback) override;
    const Ref<Views::LoadingCircleView>& LoadingView() const { return _loadingView; }
    void OnEnable() override;
    void OnDisable() override { HideCircle(); }

private:
    void OnInnerReady(bool isReady) { OnReady(isReady); }
    void HideCircle();
    void OnCircleHidden(Ref<Views::IView>);
    void OnCircleClosed();

    Ref<Views::LoadingCircleView> _loadingView;
};

// Gives coins for watching an advert.
class GoldenPackWatch : public WatchPurchaseWrapper, public ICoinRewardInfo
{
public:
    void Purchase(PurchaseCallback callback) override;
    int CoinsAdd() const override { return _coinsAdd; }
    void Describe(Fields& fields) override;

private:
    int _coinsAdd = 0;
};
} // namespace Game::Purchases
