/*
 * Runs the waiting window. Showing it hides the close button, starts a routine that reveals the
 * button after a delay, and stops the game's time; hiding it restores the time and ends the
 * routine. A click on the button raises the view's OnClose, on which the controller asks for a new
 * connection check and hides the view.
 */
#include "services/online/LoadingCircle.h"

#include "core/ids/AudioID.h"
#include "core/Order.h"
#include "engine/scene/GameObject.h"
#include "engine/time/Time.h"
#include "services/online/NetworkModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"
#include "world/time/GameTimeModel.h"

namespace Game::Models
{
REGISTER_TYPE(LoadingCircleViewModel, Order::Model)
}

namespace Game::Views
{
REGISTER_TYPE(LoadingCircleView)

void LoadingCircleView::SetVisibleCloseButton(bool isVisible)
{
    _closeButton->SetActive(isVisible);
}

void LoadingCircleView::Update()
{
    // Uses unscaled time, because the game's time stands still while this is visible. At 0.8 turns
    // a second the circle moves 288 degrees a second.
    _circle->Rotate({0, 0, 1}, -360 * _turnsPerSecond * Time::CappedUnscaledDeltaTime());
}

void LoadingCircleView::Describe(Fields& fields)
{
    fields("_closeButton", _closeButton);
    fields("_circle", _circle);
    fields("_turnsPerSecond", _turnsPerSecond);
}

void LoadingCircleView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("Close", &LoadingCircleView::OnClose);
}

class LoadingCircleViewController : public ViewControllerBase<LoadingCircleView>
{
protected:
    void Show() override
    {
        Listen(View()->OnClose, &LoadingCircleViewController::OnCloseHandler);
        // The button may still be visible from the last showing.
        View()->SetVisibleCloseButton(false);
        _showProcess = StartRoutine(ShowCloseButton());
        // Saved before the stop, so that Hide brings back the earlier scale and not the stopped
        // one.
        _gameTimeModel->ScaleSave();
        _gameTimeModel->ScaleStop(0);
    }
    void Hide() override
    {
        _gameTimeModel->ScaleRestore(0);
        // A routine left running would reveal the button too early in the next showing: with a
        // delay of 5 seconds, hiding after 2 and showing again at once would leave only 3.
        StopRoutine(std::exchange(_showProcess, 0));
    }

private:
    Routine ShowCloseButton()
    {
        const float seconds = _loadingCircleViewModel->ButtonAppearTime();
        co_await RealSeconds(seconds);
        View()->SetVisibleCloseButton(true);
    }
    void OnCloseHandler()
    {
        _networkModel->UpdateInternetConnectionStatus();
        _audioSystem->PlayOnce(AudioID::Button);
        _viewsSystem->Hide(View());
    }

    Injected<AudioSystem> _audioSystem;
    Injected<ViewsSystem> _viewsSystem;
    Injected<Models::LoadingCircleViewModel> _loadingCircleViewModel;
    Injected<Models::NetworkModel> _networkModel;
    Injected<Models::GameTimeModel> _gameTimeModel;
    RoutineId _showProcess = 0;
};
REGISTER_TYPE(LoadingCircleViewController)
} // namespace Game::Views
