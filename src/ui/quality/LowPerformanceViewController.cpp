/*
 * Fills a question popup that offers lower graphics and acts on the answer. Show subscribes to the
 * popup's two answers and to changes of language, then sets the texts once itself, because the
 * language event only covers later changes. Accepting lowers the quality through QualityModel and
 * hides the popup, while closing only hides it.
 */
#include "core/ids/LocalizationKeyID.h"
#include "engine/object/Injected.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/popups/PopupViews.h"
#include "ui/quality/QualityModel.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Views
{
// Asks whether to lower the graphics.
class LowPerformanceViewController : public ViewControllerBase<QuestionPopupView>
{
protected:
    void Show() override
    {
        Listen(View()->OnApply, &LowPerformanceViewController::OnApply);
        Listen(View()->OnClose, &LowPerformanceViewController::OnClose);
        Listen(_localizationModel->OnChangeLanguage, &LowPerformanceViewController::SetTexts);
        SetTexts();
    }

private:
    void SetTexts()
    {
        const auto text = [&](LocalizationKeyID key) { return _localizationModel->GetString(key); };
        View()->SetTextTitle(text(LocalizationKeyID::LowPerformance_Title));
        View()->SetTextDescription(text(LocalizationKeyID::LowPerformance_Description));
        View()->SetTextOkButton(text(LocalizationKeyID::ResetWarning_OkBtn));
        View()->SetTextBackButton(text(LocalizationKeyID::NotEnoughSpacePopUp_BackBtn));
    }
    void OnApply()
    {
        // Goes down one level, for example from High to Medium. At Low the model changes nothing,
        // and the popup just closes.
        _qualityModel->DecreaseQuality();
        _viewsSystem->Hide(View());
    }
    void OnClose() { _viewsSystem->Hide(View()); }

    Injected<ViewsSystem> _viewsSystem;
    Injected<Models::QualityModel> _qualityModel;
    Injected<Models::LocalizationModel> _localizationModel;
};
REGISTER_TYPE(LowPerformanceViewController)
} // namespace Game::Views
