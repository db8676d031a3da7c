/*
 * Runs two countdowns in turn after a successful cast: a random wait, then a short bite, then
 * another wait. OnStartFishing switches processing on; a hook attempt, the end of the minigame or
 * Disable switches it off through EndBite. The model is told when a bite begins and ends. A
 * positive _biteTime is the sole sign that a fish can be hooked.
 */
#include "activities/fishing/FishingModel.h"
#include "activities/fishing/FishingViews.h"
#include "activities/fishing/MiniGameStateModel.h"
#include "activities/ShownView.h"
#include "core/controllers/ProcessController.h"
#include "core/ids/ViewConfigID.h"
#include "engine/math/Random.h"
#include "engine/time/Time.h"

namespace Game::Controllers
{
using namespace Models;

// Makes fish bite now and then, for a moment only, and decides whether the player hooks one.
class FishingBiteController : public Core::Controllers::ProcessController
{
public:
    void Enable() override
    {
        Listen(_fishingModel->OnStartFishing, &FishingBiteController::StartFishingHandler);
        Listen(_fishingModel->OnTryHook, &FishingBiteController::Hook);
        Listen(_miniGameStateModel->OnStateChange, &FishingBiteController::MinigameHandler);
    }
    void Disable() override { EndBite(); }

private:
    void StartFishingHandler(bool isOk)
    {
        if (!isOk)
            return;
        StartWait();
        SetProcessing(true);
        _view.Show(*_viewsSystem);
        _miniGameStateModel->SetIsMinigame(true);
    }

    void StartWait()
    {
        _waitBiteTime = Application::Current().GetRandom().Range(
            _fishingModel->biteMinimalWaitTime, _fishingModel->biteMaximalWaitTime);
        _fishingModel->Biting(false);
    }

    void Process() override
    {
        // The address taken here tells below which countdown has ended. A wait of 0.01 s less a
        // frame of 0.02 s leaves -0.01, so the bite starts and the next frame counts _biteTime
        // instead.
        float& time = _waitBiteTime > 0 ? _waitBiteTime : _biteTime;
        time -= Time::DeltaTime();
        if (time > 0)
            return;
        if (&time == &_biteTime)
            return StartWait();
        _biteTime = _fishingModel->biteTime;
        _fishingModel->Biting(true);
    }

    void Hook()
    {
        // Read before EndBite sets the time to 0.
        const bool isHooked = _biteTime > 0;
        EndBite();
        // Reported before the minigame ends: if MinigameHandler still found the state biting, it
        // would report a failure too.
        _fishingModel->HookResult(isHooked);
        if (!isHooked)
            _miniGameStateModel->SetIsMinigame(false);
    }

    void EndBite()
    {
        SetProcessing(false);
        _fishingModel->Biting(false);
        _waitBiteTime = _biteTime = 0;
        _view.Hide(*_viewsSystem);
    }

    void MinigameHandler(bool isMinigame)
    {
        // If the minigame is ended from elsewhere, such as by an interruption, a cast that still
        // waits for a hook counts as failed.
        if (isMinigame || _fishingModel->State() != FishingModel::FishingState::biting)
            return;
        EndBite();
        _fishingModel->HookResult(false);
    }

    Injected<FishingModel> _fishingModel;
    Injected<MiniGameStateModel> _miniGameStateModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Views::ShownView _view{ViewConfigID::FishingBiting};
    float _waitBiteTime = 0; // until a fish bites
    float _biteTime = 0;     // until it lets go
};
REGISTER_TYPE(FishingBiteController)
} // namespace Game::Controllers
