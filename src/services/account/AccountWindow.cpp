/*
 * Shows a window in which the player types a name and password on one of two tabs, and reports a
 * password that breaks the rules. Controls call the view's listed methods, which merely raise
 * events; the controller subscribes to these in Show and answers by calling the view's Show and
 * Reset methods. The starting names and password come from GameSparksModel, and the captions from
 * LocalizationModel, again after each change of language. Hide clears the result messages, so that
 * the next opening starts without them.
 */
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/update/CoroutineModel.h"
#include "engine/object/Injected.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "services/account/GameSparksModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewBase.h"
#include "ui/views/ViewsSystem.h"
#include "ui/views/WindowViewControllerBase.h"
#include "vitals/death/PlayerProfileModel.h"

namespace Game::Views
{
// The account window: one tab to log in, one to register.
class GameSparksAccountView : public ViewBase
{
public:
    // The controls of one tab.
    struct Tab
    {
        Ref<GameObject> object, passVisibility, rememberPassActive, rememberPassInactive;
        Ref<InputField> userName, userPass;
        Ref<Image> nameIcon, passIcon;
        Ref<GameObject> errorMessage, incorrectPassMessage, successMessage; // incorrectPassMessage: only to register
        void Describe(Fields& fields)
        {
            fields("object", object);
            fields("passVisibility", passVisibility);
            fields("rememberPassActive", rememberPassActive);
            fields("rememberPassInactive", rememberPassInactive);
            fields("userName", userName);
            fields("userPass", userPass);
            fields("nameIcon", nameIcon);
            fields("passIcon", passIcon);
            fields("errorMessage", errorMessage);
            fields("incorrectPassMessage", incorrectPassMessage);
            fields("successMessage", successMessage);
        }
    };

    Event<> OnLogin, OnLoginDevice, OnAuthSuccess, OnClose, OnSelectRegisterTab, OnSelectLoginTab;
    Event<bool> OnChangeLoginPasswordVisibility, OnChangeRegisterPasswordVisibility, OnChangeRememberPass;

    // The const reference fixes which controls make up the tab, not their state: the controller
    // still writes texts into them through their Refs.
    const Tab& LoginTab() const { return _login; }
    const Tab& RegisterTab() const { return _register; }
    void ShowTab(bool isRegister)
    {
        // One flag drives both objects in opposite directions, so the two tabs are never switched
        // on together by this method.
        _register.object->SetActive(isRegister);
        _login.object->SetActive(!isRegister);
    }
    void ShowLoginError() { ShowResult(_login, _login.errorMessage, _errorColor); }
    void ShowRegisterError() { ShowResult(_register, _register.errorMessage, _errorColor); }
    void ShowRegisterIncorrectPassError() { ShowResult(_register, _register.incorrectPassMessage, _errorColor); }
    void ShowLoginSuccess() { ShowResult(_login, _login.successMessage, _successColor); }
    void ShowRegisterSuccess() { ShowResult(_register, _register.successMessage, _successColor); }
    // With no message to show, ShowResult hides the ones the tab has.
    void ResetLoginResult() { ShowResult(_login, nullptr, _successColor); }
    void ResetRegisterResult() { ShowResult(_register, nullptr, _successColor); }
    static void ShowPassVisibility(const Tab& tab, bool isVisible)
    {
        tab.passVisibility->SetActive(isVisible);
        // The field's content type hides or reveals the characters. The text itself isn't touched,
        // so GetText gives the same password either way.
        tab.userPass->SetContent(isVisible ? InputField::Content::Standard : InputField::Content::Password);
    }
    void ShowRememberPass(bool isRemembered)
    {
        // Both tabs get the same state, so the mark doesn't seem to change when the player
        // switches tabs.
        for (const Tab* const tab : {&_login, &_register})
        {
            tab->rememberPassActive->SetActive(isRemembered);
            tab->rememberPassInactive->SetActive(!isRemembered);
        }
    }
    bool IsRememberPass() const { return _login.rememberPassActive->IsActiveSelf(); }
    float CloseLoginWindowDelay() const { return _closeLoginWindowDelay; } // seconds

    // Sets the texts of _texts, in the same order.
    static constexpr int textsCount = 14;
    void SetTexts(const std::array<std::string, textsCount>& texts)
    {
        // The position alone links a text to its label. If _texts holds fewer than 14 labels, at()
        // throws at the first one that is absent; labels beyond the 14th keep their text.
        for (std::size_t i = 0; i < texts.size(); ++i)
            _texts.at(i)->SetText(texts[i]);
    }

    // The names passed here are separate from the member names: _login goes by "login", yet
    // _errorColor keeps its underscore. Renaming a member therefore doesn't rename its field.
    void Describe(Fields& fields) override
    {
        fields("login", _login);
        fields("register", _register);
        fields("texts", _texts);
        fields("_successColor", _successColor);
        fields("_errorColor", _errorColor);
        fields("_passiveColor", _passiveColor);
        fields("_closeLoginWindowDelay", _closeLoginWindowDelay);
    }
    static void Methods(MethodList& list)
    {
        using Self = GameSparksAccountView;
        ViewBase::Methods(list);
        list("Login", &Self::Login);
        list("LoginDevice", &Self::LoginDevice);
        list("Register", &Self::Register);
        list("CloseView", &Self::CloseView);
        list("SelectRegisterTab", &Self::SelectRegisterTab);
        list("SelectLoginTab", &Self::SelectLoginTab);
        list("ChangeLoginPasswordVisibility", &Self::ChangeLoginPasswordVisibility);
        list("ChangeRegisterPasswordVisibility", &Self::ChangeRegisterPasswordVisibility);
        list("ChangeRememberPass", &Self::ChangeRememberPass);
    }
    void Login() { OnLogin(); }
    void LoginDevice() { OnLoginDevice(); }
    // Despite its name, the event marks the press of the button. The controller checks the
    // password only when it receives it.
    void Register() { OnAuthSuccess(); }
    void CloseView() { OnClose(); }
    void SelectRegisterTab() { OnSelectRegisterTab(); }
    void SelectLoginTab() { OnSelectLoginTab(); }
    void ChangeLoginPasswordVisibility(bool isVisible) { OnChangeLoginPasswordVisibility(isVisible); }
    void ChangeRegisterPasswordVisibility(bool isVisible) { OnChangeRegisterPasswordVisibility(isVisible); }
    void ChangeRememberPass(bool isRemembered) { OnChangeRememberPass(isRemembered); }

private:
    // Shows one message of the tab and hides the others. The caller passes one of the tab's own
    // messages, or null for none.
    static void ShowResult(const Tab& tab, const Ref<GameObject>& shown, const Color& color)
    {
        // The login tab has no incorrectPassMessage, hence the test for null. It also means that a
        // null "shown" matches no message, so all of them are hidden.
        for (const Ref<GameObject>& message : {tab.errorMessage, tab.incorrectPassMessage, tab.successMessage})
            if (message)
                message->SetActive(message == shown);
        tab.nameIcon->SetColor(color);
        tab.passIcon->SetColor(color);
    }

    Tab _login, _register;
    std::vector<Ref<Label>> _texts;
    Color _successColor, _errorColor, _passiveColor;
    float _closeLoginWindowDelay = 1;
};
REGISTER_TYPE(GameSparksAccountView)

// There is no service behind it: logging in does nothing, and registering only checks the password.
class GameSparksAccountViewController : public WindowViewControllerBase<GameSparksAccountView>
{
    using Self = GameSparksAccountViewController;

    void Show() override
    {
        WindowViewControllerBase::Show();
        _audioSystem->PlayOnce(AudioID::WindowOpen);
        View()->RegisterTab().userName->SetText(_gameSparksModel->UserName());
        View()->LoginTab().userName->SetText(_gameSparksModel->UserName());
        // The stored password goes to the login tab only; for registration just the name is filled
        // in.
        View()->LoginTab().userPass->SetText(_gameSparksModel->UserPass());
        View()->ShowTab(false); // the view may still show the tab of last time
        // Sets the marks and the fields' content types together, so both passwords start out
        // masked whatever was chosen at the last opening.
        ShowLoginPassVisibility(false);
        ShowRegisterPassVisibility(false);
        ShowRememberPass(false);
        Listen(View()->OnLogin, &Self::Login);
        Listen(View()->OnAuthSuccess, &Self::Register);
        Listen(View()->OnClose, &Self::CloseNow);
        Listen(View()->OnSelectRegisterTab, &Self::SelectRegisterTab);
        Listen(View()->OnSelectLoginTab, &Self::SelectLoginTab);
        Listen(View()->OnChangeLoginPasswordVisibility, &Self::ShowLoginPassVisibility);
        Listen(View()->OnChangeRegisterPasswordVisibility, &Self::ShowRegisterPassVisibility);
        Listen(View()->OnChangeRememberPass, &Self::ShowRememberPass);
        Listen(_localizationModel->OnChangeLanguage, &Self::SetTexts);
        // The event above reports later changes of language, so the first texts have to be set
        // here.
        SetTexts();
    }
    void Hide() override
    {
        _audioSystem->PlayOnce(AudioID::Button);
        View()->ResetLoginResult();
        View()->ResetRegisterResult();
    }
    void SetTexts()
    {
        using enum LocalizationKeyID;
        // The order must be that of the view's _texts: the key at index 9,
        // CharacterPopup_Warning_01, fills _texts[9]. Entries in the wrong order still compile and
        // put captions on the wrong labels.
        static constexpr LocalizationKeyID keys[] = {
            AccountPopup_Title,
            CharacterPopup_Registration, // both captions appear on each tab
            CharacterPopup_Registration,
            CharacterPopup_Login,
            CharacterPopup_Login,
            CharacterPopup_RememberPassChk,
            CharacterPopup_RememberPassChk,
            AccountPopup_RegistrationBtn,
            CharacterPopup_LoginBtn,
            CharacterPopup_Warning_01,
            CharacterPopup_Warning_02,
            CharacterPopup_Warning_04,
            CharacterPopup_Success,
            CharacterPopup_Success,
        };
        // Compares the counts, not the order. With more keys than texts, the transform below would
        // write past the end of the array; with fewer, the last labels would become empty.
        static_assert(std::size(keys) == GameSparksAccountView::textsCount);
        std::array<std::string, GameSparksAccountView::textsCount> texts;
        std::ranges::transform(
            keys, texts.begin(), [this](LocalizationKeyID key) { return _localizationModel->GetString(key); });
        View()->SetTexts(texts);
    }

    // Accepts a password that has no space and at least MinPassLength() characters. Other white
    // space, such as a tab, isn't rejected, and an empty password has length 0.
    bool CheckUserPass(const std::string& password) const
    {
        // In UTF-8, the second and later bytes of a character have the form 10xxxxxx, and these
        // are left out of the count. "né" has the bytes 6E C3 A9: the first two count and A9
        // doesn't, which gives a length of 2 instead of 3.
        const auto length = std::ranges::count_if(password, [](char c) { return (c & 0xc0) != 0x80; }); // not bytes
        return password.find(' ') == password.npos && length >= _gameSparksModel->MinPassLength();
    }
    void Login() { PlayButton(); }
    void Register()
    {
        PlayButton();
        // Clears the error of an earlier try first. A password that now passes leaves the tab
        // without a message.
        View()->ResetRegisterResult();
        if (!CheckUserPass(View()->RegisterTab().userPass->GetText()))
            View()->ShowRegisterIncorrectPassError();
    }
    // Stores the data of a successful login or registration. For a service that answers.
    void SaveUserData(const std::string& name, const std::string& password)
    {
        _gameSparksModel->SetUserName(name);
        _gameSparksModel->SetUserPass(password);
        _playerProfileModel->SetPlayerName(name);
    }
    void SelectRegisterTab()
    {
        PlayButton();
        // Only the visible tab changes. Result messages stay as they are until a new result, a
        // reset or Hide.
        View()->ShowTab(true);
    }
    void SelectLoginTab()
    {
        PlayButton();
        View()->ShowTab(false);
    }
    void ShowLoginPassVisibility(bool isVisible) { View()->ShowPassVisibility(View()->LoginTab(), isVisible); }
    void ShowRegisterPassVisibility(bool isVisible) { View()->ShowPassVisibility(View()->RegisterTab(), isVisible); }
    void ShowRememberPass(bool isRemembered) { View()->ShowRememberPass(isRemembered); }
    void PlayButton() { _audioSystem->PlayOnce(AudioID::Button); }
    // Serves as the handler for OnClose, which passes no argument, while Close needs one.
    void CloseNow() { Close(true); }
    void Close(bool immediately)
    {
        if (immediately)
            _viewsSystem->Hide(View());
        else
            _coroutineModel->InitCoroutine(CloseLater());
    }
    Routine CloseLater()
    {
        co_await RealSeconds(View()->CloseLoginWindowDelay());
        _viewsSystem->Hide(View());
    }

    // View(), _audioSystem and _viewsSystem aren't declared here, as they are inherited through
    // the base class.
    Injected<Models::GameSparksModel> _gameSparksModel;
    Injected<Models::PlayerProfileModel> _playerProfileModel;
    Injected<Models::LocalizationModel> _localizationModel;
    Injected<Models::CoroutineModel> _coroutineModel;
};
REGISTER_TYPE(GameSparksAccountViewController)
} // namespace Game::Views
