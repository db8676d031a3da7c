/*
 * Runs two popups whose button stays locked during a countdown. A shared controller template sets
 * the texts, sets them again when the language changes, and starts the countdown; the view counts
 * in Update and unlocks the button itself. A press travels from the event of the view to the
 * OnPress of the derived controller, which either hides the popup or quits the game.
 */
#include "ui/popups/NoSpacePopups.h"

#include "core/ids/LocalizationKeyID.h"
#include "engine/text/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"

#include <cmath>

namespace Game::Views
{
REGISTER_TYPE(NoSpacePopupView)
REGISTER_TYPE(NoSpaceForSavePopupView)
REGISTER_TYPE(NoSpaceForSaveExitPopupView)

void NoSpacePopupView::SetTextMessageText(std::string_view text)
{
    _messageText->SetText(text);
}
void NoSpacePopupView::SetTextButtonText(std::string_view text)
{
    _buttonText->SetText(text);
}

// Resets everything the countdown uses, so a popup that is shown again locks its button for the
// full time once more.
void NoSpacePopupView::StartCountdown()
{
    _button->SetInteractable(false);
    _timePassed = 0;
    _isCounting = true;
    _timerText->SetText(Text::ToString(_waitTime));
}

void NoSpacePopupView::Update()
{
    if (!_isCounting)
        return;
    _timePassed += Time::UnscaledDeltaTime();
    // The first frame past _waitTime still runs to the end of this method: it unlocks the button
    // and empties the timer. From the next frame on, the check at the top returns at once.
    _isCounting = _timePassed <= _waitTime;
    _button->SetInteractable(!_isCounting);
    // Rounded up, so that a second that has begun still counts: after 0.4 of 10 seconds, 9.6 are
    // left and "10" is shown; after 9.3 it is "1".
    _timerText->SetText(_isCounting ? Text::ToString(std::ceil(_waitTime - _timePassed)) : "");
}

void NoSpacePopupView::Describe(Fields& fields)
{
    fields("_messageText", _messageText);
    fields("_buttonText", _buttonText);
    fields("_timerText", _timerText);
    fields("_button", _button);
}

void NoSpacePopupView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("Press", &NoSpacePopupView::OnPress);
}

// The base of the controllers of both popups, for the running game.
template <class V>
class NoSpacePopupController : public ViewControllerBase<V>
{
protected:
    NoSpacePopupController(LocalizationKeyID message, LocalizationKeyID button) : _message(message), _button(button) {}

    virtual void OnPress() = 0;

    void Show() override
    {
        // A pointer to a virtual method calls the override, so the OnPress of the derived
        // controller runs.
        this->Listen(this->View()->OnPress, &NoSpacePopupController::OnPress);
        this->Listen(_localizationModel->OnChangeLanguage, &NoSpacePopupController::SetTexts);
        SetTexts();
        this->View()->StartCountdown();
    }

private:
    // Runs on showing and on each change of language. It leaves the countdown alone, so changing
    // the language doesn't lock the button again.
    void SetTexts()
    {
        this->View()->SetTextMessageText(_localizationModel->GetString(_message));
        this->View()->SetTextButtonText(_localizationModel->GetString(_button));
    }

    // The keys are kept rather than the finished texts, because SetTexts has to look them up again
    // in the new language.
    LocalizationKeyID _message;
    LocalizationKeyID _button;
    Injected<Models::LocalizationModel> _localizationModel;
};

class NoSpaceForSaveGamePopupViewController : public NoSpacePopupController<NoSpaceForSavePopupView>
{
public:
    NoSpaceForSaveGamePopupViewController()
        : NoSpacePopupController(
              LocalizationKeyID::NotEnoughStorageSpacePopUp_Text, LocalizationKeyID::ResetWarning_OkBtn)
    {
    }

private:
    void OnPress() override { _viewsSystem->Hide(View()); }

    Injected<ViewsSystem> _viewsSystem;
};
REGISTER_TYPE(NoSpaceForSaveGamePopupViewController)

class NoSpaceForSaveGameExitPopupViewController : public NoSpacePopupController<NoSpaceForSaveExitPopupView>
{
public:
    NoSpaceForSaveGameExitPopupViewController()
        : NoSpacePopupController(
              LocalizationKeyID::NotEnoughStorageSpaceCriticalPopUp_Text, LocalizationKeyID::Close_Game_Button)
    {
    }

private:
    void OnPress() override { Application::Current().Quit(); }
};
REGISTER_TYPE(NoSpaceForSaveGameExitPopupViewController)
} // namespace Game::Views
