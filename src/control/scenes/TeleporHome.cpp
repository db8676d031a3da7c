#include "base/building/BuildingModeModel.h"
#include "control/cameras/CameraSettings.h"
#include "control/input/PlayerInput.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerRespawnPoints.h"
#include "control/player/TeleportActionGeneric.h"
#include "control/scenes/PlayerScenesModel.h"
#include "control/scenes/TeleporHomeModel.h"
#include "core/controllers/ProcessController.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "core/update/CoroutineModel.h"
#include "creatures/enemies/Dangers.h"
#include "engine/math/Math.h"
#include "engine/object/Injected.h"
#include "engine/scene/Scene.h"
#include "engine/text/Utf8.h"
#include "engine/time/Time.h"
#include "story/quests/QuestsModel.h"
#include "ui/hud/ActionsLogModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/popups/PopupViews.h"
#include "ui/views/state/ViewsStateModel.h"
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
    SetOwed(true);
    OnShowPopup();
}

void TeleporHomeModel::SetOwed(bool isOwed)
{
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
        View()->SetTextDescription(
            DoneTask() + _localizationModel->GetString(LocalizationKeyID::TeleportHome_Description));
    }

private:
    // "Shipwright's tools received. ", or nothing if the task brought nothing for the ship.
    std::string DoneTask() const
    {
        const auto item = _questsModel->UpgradeStage() ? _questsModel->QuestItemData() : nullptr;
        return item
                   ? _localizationModel->GetString(item->LocalizationKeyID()) + " " +
                         Text::ToLower(_localizationModel->GetString(LocalizationKeyID::Quest_ReceivedQuestItem)) + ". "
                   : std::string();
    }
    void OnApply()
    {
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
        if (!_playerScenesModel->PlayerIsOnMainLocation())
            return _playerScenesModel->TransitionToEnvironment(_playerScenesModel->DefaultSceneID(), true);
        const Ref<Transform> home = Home();
        DebugActions::TeleportActionGeneric("InitPlace", home->Position(), home->EulerAngles()).DoAction();
        _cameraSettings->LookAhead();
    }

    Injected<ViewsSystem> _viewsSystem;
    Injected<Models::LocalizationModel> _localizationModel;
    Injected<Models::QuestsModel> _questsModel;
    Injected<Models::TeleporHomeModel> _teleporHomeModel;
    Injected<Vantor3D::CameraSettings> _cameraSettings;
    Injected<Models::PlayerScenesModel> _playerScenesModel;
};
REGISTER_TYPE(TeleporHomeViewController)
} // namespace Views

namespace Controllers
{
// Asks the player some time after the latest request, once he has finished what he is at: when he rests after that, or
// sets out for home. Any other question in mid-run would stop him. A player who has left the place by then is asked on
// the island; one who has ended the game, in the next one. Nobody is asked who has been home since, or has begun a new
// life.
class TeleporHomeController : public Core::Controllers::ProcessController
{
public:
    void Enable() override
    {
        SetProcessing(true);
        Listen(_playerScenesModel->OnEnvironmentLoaded, &TeleporHomeController::AskIfOwed);
        Listen(_teleporHomeModel->OnShowPopup, &TeleporHomeController::OnShowPopup);
        Listen(_playerDeathModel->OnRevival, &TeleporHomeController::Forget);
        _actionsLogModel->AddListener(this, &TeleporHomeController::OnGathered);
        AskIfOwed();
    }
    void Disable() override
    {
        SetProcessing(false);
        _actionsLogModel->RemoveListener(this, &TeleporHomeController::OnGathered);
        _coroutineModel->BreakeCoroutine(corIndex);
        _viewsSystem->Hide(std::exchange(_view, nullptr));
    }

private:
    void AskIfOwed()
    {
        if (_teleporHomeModel->IsOwed())
            OnShowPopup();
    }
    void OnShowPopup()
    {
        _coroutineModel->BreakeCoroutine(corIndex);
        corIndex = _coroutineModel->InitCoroutine(ShowSoon());
    }
    Routine ShowSoon()
    {
        co_await Seconds(_teleporHomeModel->ShowDelay());
        while (!IsFree() || IsAnEnemyNear(_player->GetTransform().Position()))
            co_await Seconds(0.5f);
        if (_playerScenesModel->PlayerIsOnMainLocation() || _teleporHomeModel->IsEarnedHere())
            _view = _viewsSystem->Show(ViewConfigID::TeleporHomeConfig);
    }
    void Process() override
    {
        if (!_teleporHomeModel->IsOwed() || _playerScenesModel->SceneLoading())
            return;
        if (IsBusy())
            _busyAt = Time::Now();
        if (const auto hands = PlayerInput::Instance(); hands && hands->MoveInput() != Vector2(0, 0))
            _walkedAt = Time::Now();
        if (Time::Now() < _nextLook)
            return;
        _nextLook = Time::Now() + 1;
        if (!IsWalkingHome())
            _elsewhereAt = Time::Now();
        if (IsAtHome())
            Forget();
    }
    void Forget()
    {
        _coroutineModel->BreakeCoroutine(corIndex);
        _teleporHomeModel->SetOwed(false);
    }
    // Between two blows or finds he isn't free yet.
    bool IsFree() const
    {
        constexpr float work = 8, rest = 2, wayHome = 3; // seconds
        const double now = Time::Now();
        return now - _busyAt > work && (now - _walkedAt > rest || now - _elsewhereAt > wayHome);
    }
    bool IsWalkingHome() const
    {
        constexpr float straight = 0.85f; // cosine
        const Transform& player = _player->GetTransform();
        const auto hands = PlayerInput::Instance();
        return hands && hands->MoveInput().y > 0 && _playerScenesModel->PlayerIsOnMainLocation() &&
               glm::dot(player.Forward(), glm::normalize(Home()->Position() - player.Position())) > straight;
    }
    void OnGathered(const MessageInventoryGatheredData&) { _busyAt = Time::Now(); }
    // A window that opened now would take what he does out of his hands.
    bool IsBusy() const
    {
        const auto hands = PlayerInput::Instance();
        return _viewsStateModel->WindowOrPopupOpened() || _buildingModeModel->BuildingActive() ||
               (hands && (hands->AttackHeld() || hands->AttackTap() || hands->AimInput() || hands->JumpInput()));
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
    Injected<Models::PlayerDeathModel> _playerDeathModel;
    Injected<Sundrift::PlayerEventHandler> _player;
    Injected<Models::ViewsStateModel> _viewsStateModel;
    Injected<Models::BuildingModeModel> _buildingModeModel;
    Injected<Models::ActionsLogModel> _actionsLogModel;
    int corIndex = -1;
    double _nextLook = 0;                    // for whether the player is home, or on his way
    double _busyAt = -100, _walkedAt = -100; // when he last was busy or walking
    double _elsewhereAt = 0;                 // when he last wasn't on his way home
    Ref<Views::IView> _view;                 // or none
};
REGISTER_TYPE(TeleporHomeController)
} // namespace Controllers
} // namespace Game
