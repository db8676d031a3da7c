/*
 * Shows the popup that asks the player to update, and opens the store's page when the button is
 * pressed. The controller fills in the texts and decides whether the button appears; the view only
 * holds the labels and passes the press on as an event.
 */
#include "core/ids/LocalizationKeyID.h"
#include "engine/device/Device.h"
#include "engine/object/Injected.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "services/version/VersionModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewBase.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Views
{
// Tells the player that this version is too old. The popup can't be closed.
class VersionControlPopupView : public ViewBase
{
public:
    Event<> OnUpdatePressed;
    void SetTexts(std::string_view newVersion, std::string_view message, std::string_view update) const
    {
        _newVersionText->SetText(newVersion);
        _messageText->SetText(message);
        _updateButtonText->SetText(update);
    }
    // Switches the button's whole object, so its label is hidden with it.
    void ShowUpdateButton(bool isShown) const { _updateButton->GetGameObject().SetActive(isShown); }
    void Describe(Fields& fields) override
    {
        fields("_updateButton", _updateButton);
        fields("_newVersionText", _newVersionText);
        fields("_messageText", _messageText);
        fields("_updateButtonText", _updateButtonText);
    }
    static void Methods(MethodList& list)
    {
        ViewBase::Methods(list);
        // Links the action's name to the event, so a press reaches the controller without a method
        // in between.
        list("PressUpdate", &VersionControlPopupView::OnUpdatePressed);
    }

private:
    Ref<Button> _updateButton;
    Ref<Label> _newVersionText;
    Ref<Label> _messageText;
    Ref<Label> _updateButtonText;
};
REGISTER_TYPE(VersionControlPopupView)

class VersionControlViewController : public ViewControllerBase<VersionControlPopupView>
{
protected:
    void Show() override
    {
        Listen(_localizationModel->OnChangeLanguage, &VersionControlViewController::SetTexts);
        Listen(View()->OnUpdatePressed, &VersionControlViewController::OnUpdatePressed);
        // The language event comes only on a change, so the first texts are set here.
        SetTexts();
        // Without a path to a store the button would have nothing to open, so only the message
        // remains.
        View()->ShowUpdateButton(!_versionModel->PathStore().empty());
    }

private:
    void SetTexts()
    {
        const auto text = [&](LocalizationKeyID key) { return _localizationModel->GetString(key); };
        // All three parameters have the same type, so a wrong order would compile. The first label
        // gets the menu's localized name, not a version number.
        View()->SetTexts(
            text(LocalizationKeyID::VersionControlMenu_Name), text(LocalizationKeyID::VersionControlMenu_Description),
            text(LocalizationKeyID::VersionControlMenu_UpdateBtn));
    }
    void OnUpdatePressed() { Device::Current().OpenLink(_versionModel->PathStore()); }

    Injected<Models::LocalizationModel> _localizationModel;
    Injected<Models::VersionModel> _versionModel;
};
REGISTER_TYPE(VersionControlViewController)
} // namespace Game::Views
