/*
 * Gets the player's id from the first analytics service and shows it in a popup. The two
 * controllers never call each other: they share AnaliticsUserIDModel, whose OnShowPopup event asks
 * for the popup and whose record supplies the id. The first controller fills the record when it is
 * enabled; the second writes the id into the view and answers its two buttons.
 */
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "engine/device/Analytics.h"
#include "engine/device/Services.h"
#include "engine/log/Log.h"
#include "engine/object/Injected.h"
#include "persistence/StorageModel.h"
#include "services/analytics/AnaliticsUserIDModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/popups/PopupViews.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewEnableController.h"

namespace Game
{
using Models::AnaliticsUserIDModel;

namespace Controllers
{
// Fetches the id from the service, and shows it on request.
class AnaliticsUserIDController : public ViewEnableController<Views::QuestionPopupView>
{
public:
    void Enable() override
    {
        Listen(_model->OnShowPopup, &AnaliticsUserIDController::UpdateViewVisible);
        // The storage gets the record before the id is set, so the service's id is the one that
        // remains, whatever the storage put there.
        _storageModel->TryProcessing(_model->GetData());
        _model->SetID(Services::Current().analyticsA->UserId());
    }

protected:
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::UserIDQuestionPopupConfig; }
    bool IsCanShow() const override { return true; }

private:
    Injected<AnaliticsUserIDModel> _model;
    Injected<Core::Storage::StorageModel> _storageModel;
};
REGISTER_TYPE(AnaliticsUserIDController)
} // namespace Controllers

namespace Views
{
// Offers to mail the id to the support, or to copy it.
class UserIDQuestionPopupViewController : public ViewControllerBase<QuestionPopupView>
{
protected:
    void Show() override
    {
        const auto text = [&](LocalizationKeyID key) { return _localizationModel->GetString(key); };
        View()->SetTextTitle(text(LocalizationKeyID::UserID_Title));
        // The id is read each time the popup is shown, and stands on a line of its own below the
        // description.
        View()->SetTextDescription(text(LocalizationKeyID::UserID_Description) + "\n" + _model->ID() + "\n");
        View()->SetTextOkButton(text(LocalizationKeyID::UserID_SendBtn));
        View()->SetTextBackButton(text(LocalizationKeyID::UserID_CopyBtn));
        Listen(View()->OnApply, &UserIDQuestionPopupViewController::OnSend);
        // The back button carries the copy label, so OnClose is no plain cancel: whenever the view
        // raises it, the id replaces what was on the clipboard.
        Listen(View()->OnClose, &UserIDQuestionPopupViewController::OnCopy);
    }

private:
    void OnSend()
    {
        // Copied first, so that the player can still paste the id if no mail can be opened.
        _model->CopyIDToClipboard();
        // A failure to open the mail is only logged, so that the popup is still hidden below.
        try
        {
            _model->SendDataWithEmail();
        }
        catch (const std::exception&)
        {
            Log::Error("Can`t send code");
        }
        _viewsSystem->Hide(View());
    }
    void OnCopy()
    {
        _model->CopyIDToClipboard();
        _viewsSystem->Hide(View());
    }

    Injected<AnaliticsUserIDModel> _model;
    Injected<Models::LocalizationModel> _localizationModel;
    Injected<ViewsSystem> _viewsSystem;
};
REGISTER_TYPE(UserIDQuestionPopupViewController)
} // namespace Views
} // namespace Game
