#include "activities/fishing/FishingModel.h"
#include "activities/fishing/FishingViews.h"
#include "activities/fishing/MiniGameStateModel.h"
#include "activities/ShownView.h"
#include "core/controllers/ProcessController.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "engine/math/Random.h"
#include "engine/time/Time.h"
#include "ui/messages/SpesialMessagesModel.h"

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
        float& time = _waitBiteTime > 0 ? _waitBiteTime : _biteTime;
        time -= Time::DeltaTime();
        if (time > 0)
            return;
        if (&time == &_biteTime)
        {
            _letGoAt = Time::Now();
            Tell(LocalizationKeyID::Why_FishLate);
            return StartWait();
        }
        _biteTime = _fishingModel->biteTime;
        _fishingModel->Biting(true);
    }

    void Hook()
    {
        constexpr double justNow = 2; // seconds
        const bool isHooked = _biteTime > 0;
        if (!isHooked)
            Tell(Time::Now() - _letGoAt < justNow ? LocalizationKeyID::Why_FishLate : LocalizationKeyID::Why_FishEarly);
        EndBite();
        _fishingModel->HookResult(isHooked);
        if (!isHooked)
            _miniGameStateModel->SetIsMinigame(false);
    }

    void Tell(LocalizationKeyID why) const
    {
        _messagesModel->Refuse("fish", why, LocalizationKeyID::Why_FishEarly_Help);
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
        if (isMinigame || _fishingModel->State() != FishingModel::FishingState::biting)
            return;
        EndBite();
        _fishingModel->HookResult(false);
    }

    Injected<FishingModel> _fishingModel;
    Injected<MiniGameStateModel> _miniGameStateModel;
    Injected<SpesialMessagesModel> _messagesModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Views::ShownView _view{ViewConfigID::FishingBiting};
    float _waitBiteTime = 0; // until a fish bites
    float _biteTime = 0;     // until it lets go
    double _letGoAt = -60;
};
REGISTER_TYPE(FishingBiteController)
} // namespace Game::Controllers
