/*
 * Runs purchases that are paid with an advert and reports the result through a callback. An
 * accepted purchase shows its advert at once, waits for the adverts model to announce one, or
 * fails, and each of these ways finishes in End, which clears the state before it calls back. The
 * wrappers hand the purchase to an inner one and put their own work, a loading circle or a reward
 * in coins, around its callback.
 */
#include "services/purchases/WatchPurchases.h"

#include "core/ids/ViewConfigID.h"
#include "core/ModelsSystem.h"
#include "items/service/Currencies.h"
#include "ui/hud/ActionsLogModel.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Purchases
{
using Models::AdvertisementsModel;
using Views::ViewsSystem;

REGISTER_TYPE(WatchPurchaseBase)
REGISTER_TYPE(PurchaseRewardedVideo)
REGISTER_TYPE(PurchaseVideo)
REGISTER_TYPE(PurchaseVideoLoader)
REGISTER_TYPE(GoldenPackWatch)

void PurchaseAdvert::OnEnable()
{
    // IsCanPurchase of the subclasses reads this model, so the purchase must be enabled before it
    // is asked.
    _advertisementsModel = Core::Model<AdvertisementsModel>();
    Listen(_advertisementsModel->OnReady, &PurchaseAdvert::OnAdvertReady);
}

void PurchaseAdvert::Purchase(PurchaseCallback callback)
{
    if (_isUnderWay)
    {
        if (callback)
            callback(PurchaseResult::Failure);
        return;
    }
    _isUnderWay = true;
    // Makes results of earlier adverts stale: if purchase 1 is cancelled and purchase 2 starts, a
    // late result of advert 1 still carries number 1, and Watch's callback ignores it.
    ++_number;
    _purchaseCallback = std::move(callback);
    if (IsCanPurchase())
        Watch();
    else if (_secondsToWait > 0)
        _waiting = StartRoutine(GiveUp());
    else
        End(PurchaseResult::Failure);
}

void PurchaseAdvert::OnAdvertReady()
{
    if (!IsCanPurchase())
        return;
    // _waiting is set only while GiveUp counts down. Without a waiting purchase the advert is just
    // announced.
    if (_waiting)
        Watch();
    OnReady(true);
}

Routine PurchaseAdvert::GiveUp()
{
    co_await RealSeconds(_secondsToWait);
    // Cleared first, so that End doesn't stop the routine it is called from.
    _waiting = 0;
    End(PurchaseResult::Failure);
}

void PurchaseAdvert::Watch()
{
    // Ends the wait, or GiveUp could fail the purchase while its advert plays.
    StopRoutine(std::exchange(_waiting, 0));
    Show(
        [self = Ref(this), number = _number](VideoResult result)
        {
            if (self && self->_number == number)
                self->End(result == VideoResult::Ended ? PurchaseResult::Successfully : PurchaseResult::Failure);
        });
}

void PurchaseAdvert::End(PurchaseResult result)
{
    StopRoutine(std::exchange(_waiting, 0));
    _isUnderWay = false;
    // The callback is taken out after _isUnderWay is reset, so it may start the next purchase
    // itself. A repeated End finds no callback and reports nothing, which lets OnDisable cancel
    // even when no purchase runs.
    if (const PurchaseCallback callback = std::exchange(_purchaseCallback, {}))
        callback(result);
}

void PurchaseRewardedVideo::Show(AdvertisementsModel::Callback callback)
{
    _advertisementsModel->ShowRewardedVideo(std::move(callback));
}

void PurchaseVideo::Show(AdvertisementsModel::Callback callback)
{
    _advertisementsModel->ShowVideo(std::move(callback));
}

void PurchaseVideoLoader::OnEnable()
{
    Listen(_watchPurchaseBase->OnReady, &PurchaseVideoLoader::OnInnerReady);
}

void PurchaseVideoLoader::Purchase(PurchaseCallback callback)
{
    // The circle doubles as the mark of a running purchase until OnCircleHidden clears it.
    if (_loadingView)
    {
        if (callback)
            callback(PurchaseResult::Failure);
        return;
    }
    _loadingView = ViewsSystem::Instance()->Show<Views::LoadingCircleView>(ViewConfigID::LoadingCircle);
    if (_loadingView)
    {
        _loadingView->OnClose.Add(this, &PurchaseVideoLoader::OnCircleClosed);
        _loadingView->OnHide.Add(this, &PurchaseVideoLoader::OnCircleHidden);
    }
    _watchPurchaseBase->Purchase(
        [self = Ref(this), callback = std::move(callback)](PurchaseResult result)
        {
            if (callback)
                callback(result);
            if (self)
                self->HideCircle();
        });
}

void PurchaseVideoLoader::HideCircle()
{
    if (_loadingView)
        ViewsSystem::Instance()->Hide(_loadingView);
}

void PurchaseVideoLoader::OnCircleHidden(Ref<Views::IView>)
{
    _loadingView->OnClose.Remove(this, &PurchaseVideoLoader::OnCircleClosed);
    _loadingView->OnHide.Remove(this, &PurchaseVideoLoader::OnCircleHidden);
    _loadingView = nullptr;
}

// Doesn't hide the circle, as it hides itself.
void PurchaseVideoLoader::OnCircleClosed()
{
    Cancel();
}

void GoldenPackWatch::Purchase(PurchaseCallback callback)
{
    // The reward is read when the purchase starts, so the callback doesn't need this object later.
    _watchPurchaseBase->Purchase(
        [coins = CoinsAdd(), callback = std::move(callback)](PurchaseResult result)
        {
            if (callback)
                callback(result);
            if (result != PurchaseResult::Successfully)
                return;
            Core::Model<Models::CoinsModel>()->Adjust(coins);
            Core::Model<Models::ActionsLogModel>()->SendMessage(MessageAppendCoinData{coins});
        });
}

void GoldenPackWatch::Describe(Fields& fields)
{
    WatchPurchaseWrapper::Describe(fields);
    fields("_coinsAdd", _coinsAdd);
}
} // namespace Game::Purchases
