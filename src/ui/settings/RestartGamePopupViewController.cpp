/*
 * Puts localized texts into a popup and renews them when the language changes. Show runs the base
 * class first, then subscribes and sets the texts once itself, because the language event only
 * covers later changes.
 */
#include "core/ids/LocalizationKeyID.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/popups/PopupViews.h"
#include "ui/views/WindowViewControllerBase.h"

namespace Game::Views
{
// Sets the texts. The code that opens the popup listens to the answer.
class RestartGamePopupViewController : public WindowViewControllerBase<RestartGamePopupView>
{
protected:
    void Show() override
    {
        WindowViewControllerBase::Show();
        Listen(_localizationModel->OnChangeLanguage, &RestartGamePopupViewController::SetTexts);
        SetTexts();
    }
    void Hide() override { WindowViewControllerBase::Hide(); }

private:
    void SetTexts()
    {
        const auto text = [&](LocalizationKeyID key) { return _localizationModel->GetString(key); };
        View()->SetTextTitle(text(LocalizationKeyID::ResetWarning_Title));
        View()->SetTextDescription(text(LocalizationKeyID::ResetWarning_Description));
        // The keys of both buttons are also used by LowPerformanceViewController, so a new wording
        // for either appears in both popups.
        View()->SetTextOkButton(text(LocalizationKeyID::ResetWarning_OkBtn));
        View()->SetTextBackButton(text(LocalizationKeyID::NotEnoughSpacePopUp_BackBtn));
    }

    Injected<Models::LocalizationModel> _localizationModel;
};
REGISTER_TYPE(RestartGamePopupViewController)
} // namespace Game::Views
