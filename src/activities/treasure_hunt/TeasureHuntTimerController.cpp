/*
 * Moves a treasure hunt out of its waiting state when the wait is over. The end date is compared
 * with the clock on Enable and again at each OnTimeForCheckWait, and if it is still to come, an
 * alarm is set for the rest. The controller also starts the digging timeout and keeps the debug
 * view in line with the model's debug option.
 */
#include "activities/ShownView.h"
#include "activities/treasure_hunt/TreasureHuntModel.h"
#include "core/controllers/IController.h"
#include "core/ids/ViewConfigID.h"
#include "engine/object/Injected.h"
#include "vitals/death/PlayerDeathModel.h"

namespace Game::Controllers
{
using namespace Models;

// Starts a hunt when its time has come, even if that was while the game was closed.
class TeasureHuntTimerController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        using Self = TeasureHuntTimerController;
        Listen(_treasureHuntModel->OnTimeForCheckWait, &Self::CheckIsTimeToStart);
        Listen(_treasureHuntModel->OnBeginDigMode, &Self::OnBeginDig);
        Listen(_treasureHuntModel->OnDebugOptionChanged, &Self::UpdateDebugView);
        Listen(_playerDeathModel->OnRevival, &Self::UpdateDebugView);
        Listen(_playerDeathModel->OnRevivalPrelim, &Self::UpdateDebugView);
        // Catches a wait that ended before this controller was enabled.
        CheckIsTimeToStart();
        UpdateDebugView();
    }
    void Disable() override
    {
        // These are the two states for which this controller sets a time: the wait alarm and the
        // digging timeout.
        if (_treasureHuntModel->State() == TreasureHuntState::wait ||
            _treasureHuntModel->State() == TreasureHuntState::digging)
            _treasureHuntModel->ResetAlarm();
        _debugView.Hide(*_viewsSystem);
    }

private:
    void CheckIsTimeToStart()
    {
        if (_treasureHuntModel->State() != TreasureHuntState::wait)
            return;
        const DateTime now = _treasureHuntModel->Now();
        const DateTime end = _treasureHuntModel->GetEndOfWaitDate(now);
        // With the end at 12:00, a check at 11:45 sets an alarm for 15 minutes, and one at 12:01
        // starts the hunt. At exactly 12:00 the alarm has length zero.
        if (now > end)
            _treasureHuntModel->StartReciveBottleMode();
        else
            _treasureHuntModel->CreateWaitAlarm(end - now);
    }

    void OnBeginDig() { _treasureHuntModel->SetDiggingTimeout(_treasureHuntModel->Now()); }

    void UpdateDebugView()
    {
        _debugView.SetShown(*_viewsSystem, _treasureHuntModel->IsDebug());
        // The cast gives null both when the view is hidden and when it is of another type, and
        // then no model is set.
        if (auto* const view = dynamic_cast<ITreasureHuntDebugView*>(_debugView.View().Get()))
            view->SetModel(_treasureHuntModel);
    }

    Injected<TreasureHuntModel> _treasureHuntModel;
    Injected<PlayerDeathModel> _playerDeathModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Views::ShownView _debugView{ViewConfigID::HuntDebug};
};
REGISTER_TYPE(TeasureHuntTimerController)
} // namespace Game::Controllers
