#include "base/building/BuildingModeModel.h"
#include "control/cameras/CameraSettings.h"
#include "control/cursors/ThingCursor.h"
#include "control/input/PlayerInput.h"
#include "control/look/AimRay.h"
#include "control/look/UsableThings.h"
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
#include "creatures/Target.h"
#include "engine/math/Math.h"
#include "engine/object/Injected.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "engine/text/Utf8.h"
#include "engine/time/Time.h"
#include "items/world/ItemPickup.h"
#include "items/world/LootObject.h"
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
    return IsEarnedInThisScene() && Math::Distance(place, _data->EarnedAt) < far;
}

bool TeleporHomeModel::IsEarnedInThisScene() const
{
    return Core::Model<PlayerScenesModel>()->PlayerOnLocation(_data->EarnedIn);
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
        _shownAt = Time::UnscaledNow();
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
        if (IsTooEarly())
            return;
        OnClose();
        GoHome();
    }
    void OnClose()
    {
        if (IsTooEarly())
            return;
        _teleporHomeModel->SetOwed(false);
        _viewsSystem->Hide(View());
    }
    // Such a press was meant for something else, as the window opens by itself.
    bool IsTooEarly() const
    {
        constexpr double surprise = 0.5; // seconds
        return Time::UnscaledNow() - _shownAt < surprise;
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
    double _shownAt = 0;
};
REGISTER_TYPE(TeleporHomeViewController)
} // namespace Views

namespace Controllers
{
// Asks the player as soon as he has read the news of what he came for, his hands are free and nobody is after him. What
// lies about the find and foes that haven't noticed him only put it off for a while. Nobody is asked who has gone on
// his way or gathered anything else since, has been home or has begun a new life. A player who has left a dungeon by
// then is asked on the island; one who has ended the game, in the next one.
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
        Stop();
        corIndex = _coroutineModel->InitCoroutine(ShowSoon());
    }
    void Stop()
    {
        _coroutineModel->BreakeCoroutine(corIndex);
        _isDue = false;
    }
    Routine ShowSoon()
    {
        constexpr double aWhile = 20; // seconds
        co_await Seconds(_teleporHomeModel->ShowDelay());
        const Vector3 arrival = _player->GetTransform().Position();
        double calmSince = Time::Now();
        while (!HasGoneOn(arrival) && !IsFree(Time::Now() - calmSince > aWhile))
        {
            _isDue = !IsHeldUp(false);
            if (IsHeldUp(true))
                calmSince = Time::Now();
            co_await Seconds(0.1f);
        }
        _isDue = false;
        if (HasGoneOn(arrival))
            _teleporHomeModel->SetOwed(false);
        else if (_playerScenesModel->PlayerIsOnMainLocation() || _teleporHomeModel->IsEarnedHere())
            _view = _viewsSystem->Show(ViewConfigID::TeleporHomeConfig);
    }
    void Process() override
    {
        if (!_teleporHomeModel->IsOwed() || _playerScenesModel->SceneLoading())
            return;
        if (IsBusy())
            _busyAt = Time::Now();
        if (Time::Now() < _nextLook)
            return;
        _nextLook = Time::Now() + 1;
        if (IsAtHome())
            Forget();
    }
    void Forget()
    {
        Stop();
        _teleporHomeModel->SetOwed(false);
    }
    // By the news, or by a foe that is after him. Until it has been calm for a while, also by loot and by other foes,
    // as he may be running at them.
    bool IsHeldUp(bool isLongCalm) const
    {
        const Target& player = *_player->GetComponent<Target>();
        return _viewsSystem->IsShow(ViewConfigID::RecivedQuestItemConfig) ||
               (isLongCalm ? IsPursued(player) : IsLootNear() || IsThreatened(player));
    }
    bool IsLootNear() const
    {
        constexpr float near = 18, allRound = 180; // metres, degrees; across a hall
        const auto isLoot = [](GameObject& thing)
        { return (thing.GetComponent<ItemPickup>() || thing.GetComponent<LootObject>()) && OffersItself(thing); };
        const Transform& player = _player->GetTransform();
        return bool(
            UsableThings(isLoot).FindAhead(player, AimRay(player), near, allRound, Layers::MaskOf({"Default"})));
    }
    // Between two blows he isn't free yet.
    bool IsFree(bool isLongCalm) const
    {
        constexpr float rest = 1.5f; // seconds
        return Time::Now() - _busyAt > rest && !IsHeldUp(isLongCalm);
    }
    // Only on the island: in a dungeon he may have to pass other rooms first.
    bool HasGoneOn(const Vector3& arrival) const
    {
        constexpr float far = 35; // metres
        const Vector3 place = _teleporHomeModel->IsEarnedInThisScene() ? _teleporHomeModel->EarnedAt() : arrival;
        return _playerScenesModel->PlayerIsOnMainLocation() &&
               Math::Distance(_player->GetTransform().Position(), place) > far;
    }
    // Whoever fells or mines has gone on, too. In a dungeon he is still asked.
    void OnGathered(const MessageInventoryGatheredData&)
    {
        if (_isDue && _playerScenesModel->PlayerIsOnMainLocation())
            Forget();
    }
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
    bool _isDue = false;     // only his hands hold it up
    double _nextLook = 0;    // for whether the player is home
    double _busyAt = -100;   // when he last was
    Ref<Views::IView> _view; // or none
};
REGISTER_TYPE(TeleporHomeController)
} // namespace Controllers
} // namespace Game
