/*
 * Shows the attack panel while a session runs, and hides it when the session is cleared or the
 * controller is disabled. Start and the revival events go through IsCanShow, the session events
 * call ShowView and HideView directly, and buying or losing a shelter leads to a check one frame
 * later. ShowView sets _view, and OnHideView empties it when the view reports that it was hidden,
 * so that the next ShowView can open a new one.
 */
#include "base/attacks/AttackViews.h"
#include "base/attacks/SkeletonSpawnManager.h"
#include "base/shelter/SheltersModel.h"
#include "core/controllers/IController.h"
#include "core/ids/ViewConfigID.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"

namespace Game::Controllers
{
using namespace Models;

// Keeps the panel of a night's attack shown. In the game NightSigns does this; this controller is for scenes that have an
// attack without NightSigns, and no list of controllers contains it.
class ObjectiveAttackProcessController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        using Self = ObjectiveAttackProcessController;
        Listen(_playerDeathModel->OnRevival, &Self::UpdateViewVisible);
        Listen(_playerDeathModel->OnRevivalPrelim, &Self::UpdateViewVisible);
        // ShowView is called without IsCanShow because the manager raises OnSessionStarted before
        // it sets its flag: the check would still find no session and hide the panel.
        Listen(_skeletonSpawnManager->OnSessionStarted, &Self::ShowView);
        Listen(_skeletonSpawnManager->OnSessionCleared, &Self::HideView);
        Listen(_skeletonSpawnManager->OnEnableSpawn, &Self::UpdateLater);
        Listen(_skeletonSpawnManager->OnDisableSpawn, &Self::UpdateLater);
    }
    void Start() override { UpdateViewVisible(); }
    void Disable() override
    {
        _sheltersModel->StopRoutine(std::exchange(_update, 0));
        HideView();
    }

    void UpdateViewVisible() { IsCanShow() ? ShowView() : HideView(); }
    void ShowView()
    {
        // Keeps to one panel and one OnHide subscription, as revivals and session starts may both
        // ask for the panel.
        if (_view)
            return;
        _view = _viewsSystem->Show<Views::ObjectiveAttackProcessView>(ViewConfigID::ObjectiveAttackProcess);
        if (_view)
            _view->OnHide.Add(this, &ObjectiveAttackProcessController::OnHideView);
    }
    void HideView()
    {
        if (_view)
            _viewsSystem->Hide(_view);
    }

private:
    bool IsCanShow() const
    {
        return !_playerHealthModel->IsDead() && _sheltersModel->ShelterActive() != ShelterModelID::None &&
               _skeletonSpawnManager->IsSessionStarted();
    }
    void OnHideView(Ref<Views::IView>)
    {
        _view->OnHide.Remove(this, &ObjectiveAttackProcessController::OnHideView);
        _view = nullptr;
    }
    void UpdateLater()
    {
        // Replaces a check that is still waiting, so several shelter events in one frame lead to a
        // single check.
        _sheltersModel->StopRoutine(_update);
        _update = _sheltersModel->StartRoutine(UpdateNextFrame());
    }
    Routine UpdateNextFrame()
    {
        co_await NextFrame();
        UpdateViewVisible();
    }

    Injected<PlayerHealthModel> _playerHealthModel;
    Injected<PlayerDeathModel> _playerDeathModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Injected<SheltersModel> _sheltersModel;
    Injected<SkeletonSpawnManager, Again> _skeletonSpawnManager;
    Ref<Views::ObjectiveAttackProcessView> _view;
    RoutineId _update = 0;
};
REGISTER_TYPE(ObjectiveAttackProcessController)
} // namespace Game::Controllers
