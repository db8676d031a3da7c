/*
 * Brings the player to the window of tasks after a start from an objective notification. The
 * request is noted on enabling or when the event arrives, and it starts a routine that checks at
 * intervals whether the window can be shown. Two flags steer this: one says that the window was
 * asked for, the other that it has been shown, which ends the matter.
 */
#include "core/ids/ViewConfigID.h"
#include "core/update/CoroutineModel.h"
#include "quests/objectives/window/ObjectivesView.h"
#include "services/notifications/LocalNotificationsModel.h"
#include "story/objectives/ObjectivesViewModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewEnableController.h"

namespace Game::Controllers
{
using namespace Models;

// Opens the window of tasks, once, if a notification about them started the game. It waits until nothing is in the way.
class ActivateObjectivesViewController : public ViewEnableController<Views::ObjectivesView>
{
public:
    void Enable() override
    {
        Listen(_localNotificationsModel->OnGameStartedFromNotification, &Self::OnGameStartedFromNotification);
        // The notification may have been recorded before this controller was enabled, so it is
        // also checked directly.
        HandleGameStartedFromNotification();
    }
    void Disable() override
    {
        // Stops the wait first, otherwise it could show the window after this controller is
        // disabled.
        _coroutineModel->BreakeCoroutine(_routine);
        Hide();
    }

protected:
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::Objectives; }
    bool IsCanShow() const override
    {
        // If the window is already open for another reason, the request stays and the wait goes
        // on.
        return _redirectRequest && !_redirected && !_viewsSystem->IsShow(ViewConfigID::Objectives) &&
               !_viewsStateModel->WindowOrPopupOpened() && !_cinematicModel->CinematicStarted() &&
               _tutorialModel->IsPostTutorialCompleted();
    }
    void OnShow() override
    {
        _redirected = true;
        _objectivesViewModel->RedirectedFromPushNotification();
    }

private:
    using Self = ActivateObjectivesViewController;
    static constexpr float k_canShowCheckTime = 2;

    void OnGameStartedFromNotification(LocalNotificationID)
    {
        // Prevents a second wait beside the first. Enable doesn't make this check, so a wait that
        // Disable broke off starts again there.
        if (!_redirectRequest)
            HandleGameStartedFromNotification();
    }
    void HandleGameStartedFromNotification()
    {
        if (_redirected || _localNotificationsModel->GameOpenedWithNotification != LocalNotificationID::Objective)
            return;
        _redirectRequest = true;
        _routine = _coroutineModel->InitCoroutine(WaitAndShow());
    }
    Routine WaitAndShow()
    {
        // Waits before it checks, so the window opens after 2 seconds at the earliest.
        do
            co_await Seconds(k_canShowCheckTime);
        while (!IsCanShow());
        UpdateViewVisible();
    }

    Injected<ObjectivesViewModel> _objectivesViewModel;
    Injected<LocalNotificationsModel> _localNotificationsModel;
    Injected<ViewsStateModel> _viewsStateModel;
    Injected<CinematicModel> _cinematicModel;
    Injected<CoroutineModel> _coroutineModel;
    Injected<TutorialModel> _tutorialModel;
    // Stays -1 until a wait has been started.
    int _routine = -1;
    bool _redirectRequest = false;
    bool _redirected = false;
};
REGISTER_TYPE(ActivateObjectivesViewController)
} // namespace Game::Controllers
