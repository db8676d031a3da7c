/*
 * Connects the chests on the shore to their popup and shows how long a chest still has to wait.
 * Opening the popup's chest is passed on to the model that all these chests share. The timer
 * cursor looks up its chest once when it is shown, then works out the wait anew from the real
 * clock at each game update and hands its view a share and a text.
 */
#include "core/ids/ViewConfigID.h"
#include "engine/log/Log.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "world/time/GameTimeModel.h"
#include "world/treasure/CoastChests.h"
#include "world/treasure/TreasureCursors.h"
#include "world/treasure/TreasureLootPopup.h"

namespace Game
{
namespace Views
{
using Models::CoastLootChestModel;

REGISTER_TYPE(OpenTreasureLootCursorView)
REGISTER_TYPE(TreasureLootTimerCursorView)

void TreasureLootTimerCursorView::SetFillAmount(float waiting)
{
    // The image fills up as the wait runs out: with 30 of 120 seconds left, waiting is 0.25 and
    // the image is 0.75 full.
    _amountImage->SetFillAmount(1 - waiting);
}

void TreasureLootTimerCursorView::SetTimerText(std::string_view text)
{
    _timerText->SetText(text);
}

void TreasureLootTimerCursorView::Describe(Fields& fields)
{
    fields("_amountImage", _amountImage);
    fields("_timerText", _timerText);
}

using OpenCoastLootCursorViewController = OpenTreasureCursorController<ViewConfigID::CoastLootPopup>;
REGISTER_TYPE(OpenCoastLootCursorViewController)

class CoastLootPopupViewController : public TreasureLootPopupViewController
{
private:
    void OnChestOpen() override { _coastLootChestModel->OnChestOpen(); }

    Injected<CoastLootChestModel> _coastLootChestModel;
};
REGISTER_TYPE(CoastLootPopupViewController)

class TreasureLootTimerCursorViewController : public TargetCursorController<TreasureLootTimerCursorView>
{
protected:
    void Show() override
    {
        _treasureLootObject = Find<TreasureLootObject>();
        if (!_treasureLootObject)
            return Log::Error("There is no TreasureLootObject component!");
        Listen(_gameUpdateModel->OnUpdate, &TreasureLootTimerCursorViewController::ShowTime);
        // Shows the time at once, so that the view doesn't keep old contents until the next
        // update.
        ShowTime();
    }

private:
    void ShowTime()
    {
        // TimeSpawnTicks is the real moment at which the wait ends. Once it has passed, the
        // difference is negative and counts as 0.
        const float remaining = std::max(
            Models::GameTimeModel::GetSecondsTotal(
                _treasureLootObject->TimeSpawnTicks() - _gameTimeModel->RealTimeNowTick()),
            0.0f);
        View()->SetFillAmount(remaining / _treasureLootObject->RespawnSec());
        View()->SetTimerText(MinutesAndSeconds(remaining));
    }

    Injected<Models::GameUpdateModel> _gameUpdateModel;
    Injected<Models::GameTimeModel> _gameTimeModel;
    Ref<TreasureLootObject> _treasureLootObject;
};
REGISTER_TYPE(TreasureLootTimerCursorViewController)
} // namespace Views
} // namespace Game
