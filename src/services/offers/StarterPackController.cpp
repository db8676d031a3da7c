/*
 * Runs the starter pack offer from its opening to its end. MainLogic clears what ran before, waits
 * for the tutorial if need be, then connects the events; OnTimeReady turns the server's time into
 * the remaining seconds, and OnUpdate counts them down. Most popups go through WaitForShowView,
 * which holds one waiting coroutine at a time, while the repeat on a later day is shown when the
 * inventory closes. The second controller shows or hides the icon as the offer and the player's
 * life change.
 */
#include "services/offers/StarterPackController.h"

#include "core/EditorGameSettings.h"
#include "core/ids/LayerID.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/CoroutineModel.h"
#include "core/update/UpdateModels.h"
#include "services/online/RealTimeModel.h"
#include "services/store/PurchasersStoreModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/cinematic/CinematicModel.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/time/GameTimeModel.h"

namespace Game::Controllers
{
using enum Models::StarterPackModel::OfferStatus;

REGISTER_TYPE(StarterPackController)

void StarterPackController::MainLogic()
{
    // Clearing first lets MainLogic run again, as it does when the tutorial completes, without
    // doubled listeners or coroutines.
    Disable();
    StopListening();
    if (_tutorialModel->IsTutorialNow())
        return Listen(_tutorialModel->OnComplete, &StarterPackController::MainLogic);
    if (!_starterPackModel->IsPackAvailable())
        return;
    Listen(_realTimeModel->OnTimeReady, &StarterPackController::OnTimeReady);
    Listen(_realTimeModel->OnTimeError, &StarterPackController::OnTimeError);
    Listen(_gameUpdateModel->OnUpdate, &StarterPackController::OnUpdate);
    Listen(_starterPackModel->OnPackBought, &StarterPackController::End);
    Listen(_starterPackModel->OnOfferEnded, &StarterPackController::End);
    if (!_starterPackModel->HasRepeatedShown())
    {
        Listen(_gameTimeModel->OnChangeDay, &StarterPackController::OnChangeDay);
        Listen(_viewsSystem->OnEndHide, ViewConfigID::InventoryPlayer, &StarterPackController::OnInventoryClosed);
    }
    // An offer that hasn't opened yet needs the server's time for its end, so the rest waits for
    // OnTimeReady. The popup meant for later sessions is skipped in this case.
    _isOpening = _starterPackModel->CurrentOfferStatus() == WaitForAvailable;
    if (_isOpening)
        return _realTimeModel->DropTime();
    if (!_starterPackModel->NextSessionShown())
        WaitForShowView(&Models::StarterPackModel::ShowStarterPackPopupNextSession);
    // The time may have arrived before the listener above was connected, so the handler is called
    // by hand.
    if (_realTimeModel->IsReady())
        OnTimeReady();
    _warning = _coroutineModel->InitCoroutine(WarnBeforeEnd());
}

void StarterPackController::Disable()
{
    // Listeners are not touched here; MainLogic and End drop them separately. The ids are reset to
    // none as they are handed over, so a second call doesn't break the same coroutine twice.
    _isCounting = _isRepeatDue = false;
    _coroutineModel->BreakeCoroutine(std::exchange(waitForShowViewCoroutineID, none));
    _coroutineModel->BreakeCoroutine(std::exchange(_warning, none));
}

void StarterPackController::End()
{
    // Also stops the count. Otherwise UpdateTime, with the time at or below zero, would end the
    // offer again at every update.
    Disable();
    StopListening();
}

void StarterPackController::OnTimeReady()
{
    const std::int64_t now = _realTimeModel->Now().ticks;
    // The exchange lets the offer open once, even if the time arrives again after an error; later
    // calls just recompute the remaining seconds from the saved end. The end must be set before
    // that: a duration of 3600 then gives 3600 seconds. If the end passed while the game was
    // closed, the result is negative and the next OnUpdate ends the offer.
    if (std::exchange(_isOpening, false))
    {
        WaitForShowView(&Models::StarterPackModel::ShowStarterPackPopupFirstTime);
        _starterPackModel->SetEndOfferTime(now + TimeSpan::FromSeconds(_starterPackModel->OfferDuration()).ticks);
    }
    const TimeSpan remaining{_starterPackModel->EndOfferTime() - now};
    _starterPackModel->SetRemainOfferTime(static_cast<float>(remaining.TotalSeconds()));
    _isCounting = true;
}

void StarterPackController::OnUpdate()
{
    if (_isCounting)
        _starterPackModel->UpdateTime(Time::UnscaledDeltaTime());
}

void StarterPackController::WaitForShowView(Shown onShown)
{
    // A popup still waiting is dropped together with its onShown call, so two never wait at once.
    _coroutineModel->BreakeCoroutine(waitForShowViewCoroutineID);
    waitForShowViewCoroutineID = _coroutineModel->InitCoroutine(ShowView(onShown));
}

Routine StarterPackController::ShowView(Shown onShown)
{
    // Waits two seconds even when nothing is in the way, then tries again every two seconds.
    do
        co_await Seconds(2);
    while (IsBlocked());
    if (!_starterPackModel->IsPackAvailable())
        co_return;
    _viewsSystem->Show(ViewConfigID::StarterPackPopupView);
    // Called after the popup is requested, so an offer whose popup never came up isn't marked as
    // shown. The warning passes a null pointer and marks nothing.
    if (onShown)
        ((*_starterPackModel).*onShown)();
}

bool StarterPackController::IsBlocked() const
{
    if (!_purchasersStoreModel->IsReady()) // without the store there is nothing to buy
        return true;
    if (_cinematicModel->CinematicStarted() || EditorGameSettings::Instance()->BlockPopupsOnStart())
        return true;
    for (const auto& [id, views] : _viewsSystem->ActiveViews())
        for (const auto& view : views)
        {
            const Views::ViewConfigData& config = _viewsSystem->Config(view);
            // Views on other layers don't hold the popup back, nor do windows and popups listed in
            // CanShowOverViews.
            if ((config.LayerID == LayerID::Window || config.LayerID == LayerID::Popup) &&
                std::ranges::count(_starterPackModel->CanShowOverViews(), config.ViewID) == 0)
                return true;
        }
    return false;
}

// Gives no warning if the player starts the game only shortly before it is due.
Routine StarterPackController::WarnBeforeEnd()
{
    const auto before = static_cast<float>(_starterPackModel->BeforeEndTimeSec());
    // Until OnTimeReady has set it, the remaining time is 0, and the check below would end the
    // routine.
    co_await Seconds(1);
    // With the default of 300, an offer with 350 seconds left gets no warning, as 350 is below
    // 360. With 1000 left, the loop checks every five seconds until 300 or less remain.
    if (_starterPackModel->RemainOfferTime() < before + 60)
        co_return;
    while (_starterPackModel->RemainOfferTime() > before)
        co_await Seconds(5);
    WaitForShowView({});
}

void StarterPackController::OnChangeDay()
{
    // With RepeatedOfferDay at 3, a DayLast of 2 is enough, since 2 + 1 reaches 3. Once due, it
    // stays due until the inventory closes.
    _isRepeatDue |= static_cast<int>(_gameTimeModel->DayLast()) + 1 >= _starterPackModel->RepeatedOfferDay();
}

void StarterPackController::OnInventoryClosed()
{
    // Closing the inventory uses up the flag. HasRepeatedShown is asked again because the
    // listeners stay connected after the repeat was shown.
    if (!std::exchange(_isRepeatDue, false) || _starterPackModel->HasRepeatedShown())
        return;
    _starterPackModel->ShowStarterPackPopupSecondTime();
    _viewsSystem->Show(ViewConfigID::StarterPackPopupView);
}

REGISTER_TYPE(StarterPackOpenController)

void StarterPackOpenController::Open()
{
    // The model changes its status before it raises these events, so IsCanShow already sees the
    // new one.
    Listen(_starterPackModel->OnShowStarterPackPopupFirstTime, &StarterPackOpenController::UpdateIcon);
    Listen(_starterPackModel->OnPackBought, &StarterPackOpenController::UpdateIcon);
    Listen(_starterPackModel->OnOfferEnded, &StarterPackOpenController::UpdateIcon);
    Listen(_playerDeathModel->OnRevival, &StarterPackOpenController::UpdateIcon);
    Listen(_playerDeathModel->OnRevivalPrelim, &StarterPackOpenController::UpdateIcon);
}

bool StarterPackOpenController::IsCanShow() const
{
    return !_playerHealthModel->IsDead() && _starterPackModel->IsPackAvailable();
}
} // namespace Game::Controllers
