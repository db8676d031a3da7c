/*
 * Greets a player who isn't known yet and leads him into the tutorial. GameSparksController waits
 * for the environment to load, checks IsKnown() and shows the view. The view turns its calls into
 * events, and GameSparksStartViewController handles them by changing the profile and account
 * models. Confirming sets the flag that makes the player known, starts the tutorial and hides the
 * view after a short delay, which lets go of the controller's reference to it.
 */
#include "control/input/PlayerInput.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "core/EditorGameSettings.h"
#include "core/ids/AudioID.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/CoroutineModel.h"
#include "engine/device/Device.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/InputField.h"
#include "services/account/GameSparksModel.h"
#include "services/analytics/AnalyticEventID.h"
#include "services/analytics/AnalyticsModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/views/ViewBase.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/PlayerProfileModel.h"

// Asks a new player for a name and a figure. The screen's button, or Enter, begins the tutorial.
namespace Game::Views
{
// Decides nothing itself: the methods for the buttons and the field only raise events, and the
// controller calls back to change what is shown.
class GameSparksStartView : public ViewBase
{
public:
    Event<> OnStart;
    Event<> OnEditName;
    Event<bool> OnSelectGender; // true: male
    Event<> OnPrivacyPolicyButtonDown;
    void Confirm() { OnStart(); }
    void EditName() { OnEditName(); }
    void SelectGender(bool isMale) { OnSelectGender(isMale); }
    void PrivacyPolicyButtonDown() { OnPrivacyPolicyButtonDown(); }

    const std::string& UserName() const { return _userName->GetText(); }
    void SetUserName(std::string_view name) { _userName->SetText(name); }
    void BeginTyping() { _userName->BeginEdit(); }
    // Keeps one object of each pair active. For true these are _maleActive and _femaleInactive,
    // for false _maleInactive and _femaleActive.
    void ShowGender(bool isMale)
    {
        _maleActive->SetActive(isMale);
        _maleInactive->SetActive(!isMale);
        _femaleActive->SetActive(!isMale);
        _femaleInactive->SetActive(isMale);
    }
    const std::string& UrlPrivacyPolicy() const { return _urlPrivacyPolicy; }
    void ShowPrivacyButton(bool isShown) { _privacyButton->SetActive(isShown); }
    float CloseLoginWindowDelay() const { return _closeLoginWindowDelay; } // seconds

    void Describe(Fields& fields) override
    {
        fields("_userName", _userName);
        fields("_maleActive", _maleActive);
        fields("_maleInactive", _maleInactive);
        fields("_femaleActive", _femaleActive);
        fields("_femaleInactive", _femaleInactive);
        fields("_urlPrivacyPolicy", _urlPrivacyPolicy);
        fields("_privacyButton", _privacyButton);
        fields("_closeLoginWindowDelay", _closeLoginWindowDelay);
    }
    // The strings are separate from the C++ names, so renaming a method doesn't rename its entry
    // here.
    static void Methods(MethodList& list)
    {
        ViewBase::Methods(list);
        list("Confirm", &GameSparksStartView::Confirm);
        list("EditName", &GameSparksStartView::EditName);
        list("SelectGender", &GameSparksStartView::SelectGender);
        list("PrivacyPolicyButtonDown", &GameSparksStartView::PrivacyPolicyButtonDown);
    }

private:
    Ref<InputField> _userName;
    Ref<GameObject> _maleActive, _maleInactive, _femaleActive, _femaleInactive;
    std::string _urlPrivacyPolicy;
    Ref<GameObject> _privacyButton; // hidden if there is no privacy page
    float _closeLoginWindowDelay = 0.25f;
};
REGISTER_TYPE(GameSparksStartView)

class GameSparksStartViewController : public ViewControllerBase<GameSparksStartView>
{
    using Self = GameSparksStartViewController;

    void Show() override
    {
        _audioSystem->PlayOnce(AudioID::WindowOpen);
        Listen(View()->OnStart, &Self::OnStart);
        Listen(View()->OnEditName, &Self::ReplaceNoName);
        Listen(View()->OnSelectGender, &Self::PickFigure);
        Listen(View()->OnPrivacyPolicyButtonDown, &Self::OpenPrivacyPolicy);
        View()->ShowPrivacyButton(!View()->UrlPrivacyPolicy().empty());
        // OnStart leaves this true, so without the reset a controller that is shown again would
        // ignore every press.
        _isLeaving = false;
        // A known player gets his stored name and figure back. For a new one a name is generated
        // and the male figure is preselected, which also writes that choice to the profile, so
        // there is a valid figure even if he never picks one.
        if (_gameSparksModel->IsKnown())
        {
            View()->SetUserName(_gameSparksModel->UserName());
            View()->ShowGender(_playerProfileModel->PlayerGender());
        }
        else
        {
            _playerProfileModel->GenerateNextName();
            View()->SetUserName(_playerProfileModel->PlayerName());
            SelectGender(true);
        }
        LetType();
    }
    void LetType()
    {
        if (!PlayerInput::Instance()->IsMobileInput()) // an on-screen keyboard would cover the figures
            View()->BeginTyping();
    }
    void PickFigure(bool isMale)
    {
        SelectGender(isMale);
        LetType(); // the press took him out of the line
    }
    // Treats an empty name and one made only of spaces alike, since the search finds no other
    // character in either. Three spaces become the profile's name, while " Ann" stays as typed,
    // with its space. The profile's name is the generated one until OnStart overwrites it.
    void ReplaceNoName()
    {
        if (View()->UserName().find_first_not_of(' ') == std::string::npos)
            View()->SetUserName(_playerProfileModel->PlayerName());
    }
    // Writes the choice to the profile at once, which is why OnStart stores the name but no
    // figure.
    void SelectGender(bool isMale)
    {
        _audioSystem->PlayOnce(AudioID::Button);
        _playerProfileModel->SetPlayerGender(isMale);
        View()->ShowGender(isMale);
    }
    void OpenPrivacyPolicy() { Device::Current().OpenLink(View()->UrlPrivacyPolicy()); }
    void OnStart()
    {
        // The view stays open for a moment after the first press, so a second one can still
        // arrive. std::exchange returns the old value: false for the first press, which goes on,
        // and true for later ones, which stop here. Otherwise the event would be sent and the
        // tutorial started twice.
        if (std::exchange(_isLeaving, true))
            return;
        _analyticsModel->Send(AnalyticEventID::PressButtonStart);
        _playerProfileModel->SetPlayerName(View()->UserName());
        // The account keeps its own copy of the name, and Show() fills the field from that copy
        // for a known player.
        _gameSparksModel->SetUserName(View()->UserName());
        _playerProfileModel->GenerateNextAvatarIndex();
        // From here on IsKnown() is true, so a later OnLoaded takes the branch for known players
        // instead of opening this screen.
        _gameSparksModel->SetIsHasUserDeviceLogined(true);
        _tutorialModel->StartTutorial();
        _coroutineModel->InitCoroutine(HideLater());
    }
    Routine HideLater()
    {
        // Real seconds pass even if the game's time stands still, so the window closes in any
        // case. The wait is 0.25 seconds unless the view's data sets another.
        co_await RealSeconds(View()->CloseLoginWindowDelay());
        _viewsSystem->Hide(View());
    }

    Injected<AudioSystem> _audioSystem;
    Injected<ViewsSystem> _viewsSystem;
    Injected<Models::GameSparksModel> _gameSparksModel;
    Injected<Models::PlayerProfileModel> _playerProfileModel;
    Injected<Models::AnalyticsModel> _analyticsModel;
    Injected<Models::TutorialModel> _tutorialModel;
    Injected<Models::CoroutineModel> _coroutineModel;
    bool _isLeaving = false;
};
REGISTER_TYPE(GameSparksStartViewController)
} // namespace Game::Views

namespace Game::Controllers
{
// Opens the start screen once, when a new player first stands in the world.
class GameSparksController : public Core::Controllers::Controller
{
public:
    void Enable() override { Listen(_playerScenesModel->OnEnvironmentLoaded, &GameSparksController::OnLoaded); }
    void Disable() override
    {
        // _view is set only while the screen opened by this controller is up, because OnHide
        // clears it.
        if (_view)
            _viewsSystem->Hide(_view);
    }

private:
    void OnLoaded()
    {
        // The first loaded environment decides. Later ones don't reach this method until Enable()
        // listens again.
        StopListening();
        if (EditorGameSettings::Instance()->skipsTutorial)
            return;
        // The start screen sets the flag just before it starts the tutorial, so a known player is
        // expected to have a tutorial that is running or complete. If it is neither, it begins
        // here without the screen.
        if (_gameSparksModel->IsKnown())
        {
            if (!_tutorialModel->IsStart() && !_tutorialModel->IsComplete())
                _tutorialModel->StartTutorial(); // its record was lost
            return;
        }
        _view = _viewsSystem->Show(ViewConfigID::GameSparksStart);
        // The screen closes through its own controller, so this listener is how _view gets
        // cleared.
        if (_view)
            _view->OnHide.Add(this, &GameSparksController::OnHide);
    }
    void OnHide(Ref<Views::IView>)
    {
        // The reference is needed to reach the event, so it is cleared last.
        _view->OnHide.Remove(this, &GameSparksController::OnHide);
        _view = nullptr;
    }

    Injected<Models::PlayerScenesModel> _playerScenesModel;
    Injected<Models::GameSparksModel> _gameSparksModel;
    Injected<Models::TutorialModel> _tutorialModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Ref<Views::IView> _view;
};
REGISTER_TYPE(GameSparksController)
} // namespace Game::Controllers
