/*
 * Puts a localized notice about an attacked house into a label and keeps it in the current
 * language: the controller fetches the text from LocalizationModel and hands it to the view, once
 * when shown and again at each OnChangeLanguage.
 */
#include "core/ids/LocalizationKeyID.h"
#include "engine/object/Injected.h"
#include "engine/ui/Label.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewBase.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Views
{
// Says that a house is under attack. Nothing shows it, as the attacks have their own notices.
class HouseAttackedInfoView : public ViewBase
{
public:
    void SetText(std::string_view text) { _text->SetText(text); }
    void Describe(Fields& fields) override { fields("_text", _text); }

private:
    Ref<Label> _text;
};
REGISTER_TYPE(HouseAttackedInfoView)

class HouseAttackedInfoViewController : public ViewControllerBase<HouseAttackedInfoView>
{
protected:
    void Show() override
    {
        Listen(_localizationModel->OnChangeLanguage, &HouseAttackedInfoViewController::UpdateText);
        // The event tells only of later changes, so the first text must be set by hand.
        UpdateText();
    }

private:
    void UpdateText() { View()->SetText(_localizationModel->GetString(LocalizationKeyID::InGameNotif_ShelterAttack)); }

    Injected<Models::LocalizationModel> _localizationModel;
};
REGISTER_TYPE(HouseAttackedInfoViewController)
} // namespace Game::Views
