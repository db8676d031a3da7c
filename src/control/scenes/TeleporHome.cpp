/*
 * Keeps an offer to take the player home and asks about it in a popup when the moment suits. The
 * model stores whether the offer is owed and where it was earned, and raises an event when one is
 * made. The controller turns that event, a loaded environment or its own start into a delayed
 * coroutine that shows the popup, and drops the offer on revival or near home. The view controller
 * clears the debt on either answer and, on acceptance, moves the player by scene transition or by
 * teleport.
 */
#include "control/cameras/CameraSettings.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerRespawnPoints.h"
#include "control/player/TeleportActionGeneric.h"
#include "control/scenes/PlayerScenesModel.h"
#include "control/scenes/TeleporHomeModel.h"
#include "core/controllers/ProcessController.h"
#include "core/ids/ViewConfigID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "core/update/CoroutineModel.h"
#include "creatures/enemies/Dangers.h"
#include "creatures/Target.h"
#include "engine/math/Math.h"
#include "engine/object/Injected.h"
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"
#include "ui/popups/PopupViews.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/PlayerDeathModel.h"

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
REGISTER_TYPE_AS("TeleporHomeModel.Data", TeleporHomeModel::Data)

void TeleporHomeModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("IsOwed", IsOwed);
    fields("EarnedIn", EarnedIn);
    fields("EarnedAt", EarnedAt);
}

void TeleporHomeModel::ShowPopup()
{
    // The debt is stored before the event, so a listener finds IsOwed true. The event comes even
    // if an offer was already owed, which restarts the controller's delay.
    SetOwed(true);
    OnShowPopup();
}

void TeleporHomeModel::SetOwed(bool isOwed)
{
    // The exchange stores the new value and returns the old one, so a call that changes nothing
    // ends here. A second offer while one is owed thus keeps the first place.
    if (std::exchange(_data->IsOwed, isOwed) == isOwed)
        return;
    _data->EarnedIn = Core::Model<PlayerScenesModel>()->ActiveEnvironmentSceneID();
    _data->EarnedAt = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform().Position();
    _data->ChangeData();
}

bool TeleporHomeModel::IsEarnedHere() const
{
    constexpr float far = 100; // metres; other caves may be in the same scene
    const Vector3 place = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform().Position();
    // Both tests are needed, since positions in different scenes may coincide. If the offer was
    // earned at (0, 0, 0), a player at (60, 0, 80) is exactly 100 away and no longer counts as
    // there.
    return Core::Model<PlayerScenesModel>()->PlayerOnLocation(_data->EarnedIn) &&
           Math::Distance(place, _data->EarnedAt) < far;
}

void TeleporHomeModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("showDelay", showDelay);
}
} // namespace Models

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
        // Clears the debt before the move, so that loading the home scene does not raise the
        // question again.
        OnClose();
        GoHome();
    }
    void OnClose()
    {
        _teleporHomeModel->SetOwed(false);
        _viewsSystem->Hide(View());
    }

    void GoHome()
    {
        // From another location, home is reached by loading the default scene. The teleport below
        // stays within the current scene, where Home looks for its point.
        if (!_playerScenesModel->PlayerIsOnMainLocation())
            return _playerScenesModel->TransitionToEnvironment(_playerScenesModel->DefaultSceneID(), true);
        const Ref<Transform> home = Home();
        DebugActions::TeleportActionGeneric("InitPlace", home->Position(), home->EulerAngles()).DoAction();
        _cameraSettings->LookAhead();
    }

    Injected<ViewsSystem> _viewsSystem;
    Injected<Models::TeleporHomeModel> _teleporHomeModel;
    Injected<Vantor3D::CameraSettings> _cameraSettings;
    Injected<Models::PlayerScenesModel> _playerScenesModel;
};
REGISTER_TYPE(TeleporHomeViewController)
} // namespace Views

namespace Controllers
{
// Asks the player some time after the latest request, but not in a fight. A player who has left the place by then is
// asked on the island; one who has ended the game, in the next one. Nobody is asked who has been home since, or has
// begun a new life.
class TeleporHomeController : public Core::Controllers::ProcessController
{
public:
    void Enable() override
    {
        SetProcessing(true);
        Listen(_playerScenesModel->OnEnvironmentChange, &TeleporHomeController::Stop);
        Listen(_playerScenesModel->OnEnvironmentLoaded, &TeleporHomeController::AskIfOwed);
        Listen(_teleporHomeModel->OnShowPopup, &TeleporHomeController::OnShowPopup);
        Listen(_playerDeathModel->OnRevival, &TeleporHomeController::Forget);
        // Picks up an offer that is already owed at the start, such as one from a saved game, for
        // which no OnShowPopup comes.
        AskIfOwed();
    }
    void Disable() override
    {
        SetProcessing(false);
        Stop();
        // The exchange empties _view as it hands over the popup, so a later Disable does not hide
        // the old one again.
        _viewsSystem->Hide(std::exchange(_view, nullptr));
    }

private:
    void Stop() { _coroutineModel->BreakeCoroutine(corIndex); }
    void AskIfOwed()
    {
        if (_teleporHomeModel->IsOwed())
            OnShowPopup();
    }
    void OnShowPopup()
    {
        // Breaking the earlier coroutine leaves one question pending and starts the delay anew.
        // With a delay of 5 s, requests at 0 s and 3 s lead to one popup, at 8 s or later.
        Stop();
        corIndex = _coroutineModel->InitCoroutine(ShowSoon());
    }
    Routine ShowSoon()
    {
        co_await Seconds(_teleporHomeModel->ShowDelay());
        // Tested after the delay, so a fight that began in the meantime also holds the question
        // back.
        while (IsPursued(*_player->GetComponent<Target>()))
            co_await Seconds(1);
        // The place is tested last because the player may have moved on while waiting. If neither
        // test passes, the offer stays owed and the next OnEnvironmentLoaded leads to a new try.
        if (_playerScenesModel->PlayerIsOnMainLocation() || _teleporHomeModel->IsEarnedHere())
            _view = _viewsSystem->Show(ViewConfigID::TeleporHomeConfig);
    }
    void Process() override
    {
        // There is no look while a scene loads, since Home needs the respawn points of the current
        // scene.
        if (!_teleporHomeModel->IsOwed() || _playerScenesModel->SceneLoading() || Time::Now() < _nextLook)
            return;
        // Limits the scene search in Home to about one a second: after a look at 12 s, the next
        // comes at 13 s or later.
        _nextLook = Time::Now() + 1;
        if (IsAtHome())
            Forget();
    }
    void Forget()
    {
        // The coroutine must be stopped too, because ShowSoon does not check IsOwed before it
        // shows the popup.
        Stop();
        _teleporHomeModel->SetOwed(false);
    }
    bool IsAtHome() const
    {
        constexpr float near = 30; // metres
        // The location is tested first, so Home is not searched for in other scenes.
        return _playerScenesModel->PlayerIsOnMainLocation() &&
               Math::Distance(_player->GetTransform().Position(), Home()->Position()) < near;
    }

    Injected<Models::TeleporHomeModel> _teleporHomeModel;
    Injected<ViewsSystem> _viewsSystem;
    Injected<Models::CoroutineModel> _coroutineModel;
    Injected<Models::PlayerScenesModel> _playerScenesModel;
    Injected<Models::PlayerDeathModel> _playerDeathModel;
    Injected<Sundrift::PlayerEventHandler> _player;
    int corIndex = -1;
    double _nextLook = 0;    // for whether the player is home
    Ref<Views::IView> _view; // or none
};
REGISTER_TYPE(TeleporHomeController)
} // namespace Controllers
} // namespace Game
