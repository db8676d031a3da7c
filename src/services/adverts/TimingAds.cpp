/*
 * Runs a timed advert from the first wait to the record that it was shown. StartWaiting starts a
 * coroutine that sets the model's can-show flag when the time is up, and listens for two windows
 * to close. The first allowed closing after that buys the advert's purchase, whose result handler
 * stores HasShown. The flag lives only in memory, so an unfinished wait starts from zero the next
 * time.
 */
#include "services/adverts/TimingAds.h"

#include "core/ids/ViewConfigID.h"
#include "core/Order.h"
#include "core/update/CoroutineModel.h"
#include "services/purchases/PurchasesModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Models
{
REGISTER_TYPE(TimingAdsModel, Order::Model)
REGISTER_TYPE_AS("TimingAdsModel.Data", TimingAdsModel::Data)
REGISTER_TYPE(AndroidTimingAdsModel, Order::Model)
REGISTER_TYPE_AS("AndroidTimingAdsModel.Data", AndroidTimingAdsModel::Data)

void TimedAdvertModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("HasShown", HasShown);
}

void TimedAdvertModel::ShowAds()
{
    _data->WriteData([&] { _data->HasShown = true; });
}

void TimedAdvertModel::Describe(Fields& fields)
{
    fields("_waitTime", _waitTime);
    fields("_loadAdsGapTime", _loadAdsGapTime);
    fields("_data", _data);
}
} // namespace Game::Models

namespace Game::Controllers
{
REGISTER_TYPE(TimingAdsController)
REGISTER_TYPE(AndroidTimingAdsController)

void TimedAdvertController::StartWaiting()
{
    Listen(_viewsSystem->OnEndHide, ViewConfigID::InventoryPlayer, &TimedAdvertController::OnWindowClosed);
    Listen(_viewsSystem->OnEndHide, ViewConfigID::Craft, &TimedAdvertController::OnWindowClosed);
    waitForCanShowAds = _coroutineModel->InitCoroutine(WaitForCanShow());
}

void TimedAdvertController::Disable()
{
    // The handle goes back to -1, its value before a wait, so a second call can't pass on the old
    // one.
    _coroutineModel->BreakeCoroutine(std::exchange(waitForCanShowAds, -1));
    Model().SetCanShow(false);
}

Routine TimedAdvertController::WaitForCanShow()
{
    // The wait is split so that the advert is prepared ahead of time: with 180 and 20 seconds,
    // Prepare runs at 160 and the flag is set at 180.
    co_await RealSeconds(Model().WaitTime() - Model().LoadAdsGapTime());
    if (const auto advert = _purchasesModel->GetInfo<Purchases::IWatchPurchase>(PurchaseID()))
        advert->Prepare();
    co_await RealSeconds(Model().LoadAdsGapTime());
    Model().SetCanShow(true);
}

void TimedAdvertController::OnWindowClosed()
{
    // A closing that isn't allowed leaves the flag set, so the next one tries again.
    if (!Model().IsCanShow() || !IsAllowed())
        return;
    // Cleared before the purchase, so that another window closed in the meantime doesn't start a
    // second advert.
    Model().SetCanShow(false);
    _purchasesModel->Purchase(
        PurchaseID(),
        [self = Ref(this)](PurchaseResult) // a failed attempt counts, too
        {
            // The controller may be gone when the result arrives; then nothing is recorded.
            if (self)
                self->Model().ShowAds();
        });
}

void TimingAdsController::Enable()
{
    if (!_timingAdsModel->HasShown())
        StartWaiting();
}

bool TimingAdsController::IsAllowed() const
{
    return !_tutorialModel->IsTutorialNow();
}
} // namespace Game::Controllers
