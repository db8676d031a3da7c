#include "control/cameras/CameraSettings.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerRespawnPoints.h"
#include "control/player/TeleportActionGeneric.h"
#include "control/scenes/PlayerScenesModel.h"
#include "control/scenes/TeleporHomeModel.h"
#include "core/controllers/IController.h"
#include "core/ids/ViewConfigID.h"
#include "core/Order.h"
#include "core/update/CoroutineModel.h"
#include "engine/math/Math.h"
#include "engine/object/Injected.h"
#include "engine/scene/Scene.h"
#include "ui/popups/PopupViews.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"

namespace Game
{
using Views::ViewsSystem;

namespace
{
// Home is where a new game begins on the island.
Ref<Transform> Home()
{
    return SceneManager::Current().FindObjectOfType<Models::PlayerRespawnPoints>()->InitPlayerPoint();
}
} // namespace

namespace Models
{
REGISTER_TYPE(TeleporHomeModel, Order::Model)
}

namespace Views
{
class TeleporHomeView : public QuestionPopupView
{
};
REGISTER_TYPE(TeleporHomeView)

class TeleporHomeViewController : public ViewControllerBase<TeleporHomeView>
{
protected:
    void Show() override
    {
        Listen(View()->OnApply, &TeleporHomeViewController::OnApply);
        Listen(View()->OnClose, &TeleporHomeViewController::OnClose);
    }

private:
    void OnApply()
    {
        _viewsSystem->Hide(View());
        GoHome();
    }
    void OnClose() { _viewsSystem->Hide(View()); }

    void GoHome()
    {
        if (!_playerScenesModel->PlayerIsOnMainLocation())
            return _playerScenesModel->TransitionToEnvironment(_playerScenesModel->DefaultSceneID(), true);
        const Ref<Transform> home = Home();
        DebugActions::TeleportActionGeneric("InitPlace", home->Position(), home->EulerAngles()).DoAction();
        _cameraSettings->LookAhead();
    }

    Injected<ViewsSystem> _viewsSystem;
    Injected<Vantor3D::CameraSettings> _cameraSettings;
    Injected<Models::PlayerScenesModel> _playerScenesModel;
};
REGISTER_TYPE(TeleporHomeViewController)
} // namespace Views

namespace Controllers
{
// Asks the player some time after the latest request, unless the player is at home by then.
class TeleporHomeController : public Core::Controllers::Controller
{
public:
    void Enable() override { Listen(_teleporHomeModel->OnShowPopup, &TeleporHomeController::OnShowPopup); }
    void Disable() override
    {
        _coroutineModel->BreakeCoroutine(corIndex);
        _viewsSystem->Hide(std::exchange(_view, nullptr));
    }

private:
    void OnShowPopup()
    {
        _coroutineModel->BreakeCoroutine(corIndex);
        corIndex = _coroutineModel->InitCoroutine(ShowSoon());
    }
    Routine ShowSoon()
    {
        co_await Seconds(_teleporHomeModel->ShowDelay());
        if (!IsAtHome())
            _view = _viewsSystem->Show(ViewConfigID::TeleporHomeConfig);
    }
    bool IsAtHome() const
    {
        constexpr float near = 30; // metres
        return _playerScenesModel->PlayerIsOnMainLocation() &&
               Math::Distance(_player->GetTransform().Position(), Home()->Position()) < near;
    }

    Injected<Models::TeleporHomeModel> _teleporHomeModel;
    Injected<ViewsSystem> _viewsSystem;
    Injected<Models::CoroutineModel> _coroutineModel;
    Injected<Models::PlayerScenesModel> _playerScenesModel;
    Injected<Sundrift::PlayerEventHandler> _player;
    int corIndex = -1;
    Ref<Views::IView> _view; // or none
};
REGISTER_TYPE(TeleporHomeController)
} // namespace Controllers
} // namespace Game
