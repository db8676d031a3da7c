/*
 * Draws the shelter's health bar, makes a shelter active on a pointer press, and asks before an
 * attack is started. The views hold only widgets and events; the controllers listen to them in
 * Show and pass the work to the models. The health bar polls on each game update, while the popup
 * reacts to its two buttons and to a change of language.
 */
#include "base/shelter/ShelterStateViews.h"

#include "base/shelter/ShelterAttackModeModel.h"
#include "base/shelter/SheltersModel.h"
#include "base/shelter/ShelterViews.h"
#include "control/cursors/TargetCursorController.h"
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "creatures/states/Targets.h"
#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "ui/audio/AudioSystem.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Views
{
using namespace Models;

REGISTER_TYPE(ShelterHealthBarView)
REGISTER_TYPE(ShelterCursorActivateView)
REGISTER_TYPE(ProtectShelterPopupView)

void ShelterHealthBarView::SetHealthAmount(float fraction)
{
    _healthImage->SetFillAmount(fraction);
}
void ShelterHealthBarView::PlayUp()
{
    GetAnimator()->SetTrigger("Up");
}
void ShelterHealthBarView::Describe(Fields& fields)
{
    ViewAnimateBase::Describe(fields);
    fields("_healthImage", _healthImage);
}

void ProtectShelterPopupView::SetTexts(std::string_view question, std::string_view yes, std::string_view no)
{
    _question->SetText(question);
    // The captions are found among the children of each button, so both buttons need a Label below
    // them: the result is used without a test.
    ok->GetGameObject().GetComponentInChildren<Label>()->SetText(yes);
    cancel->GetGameObject().GetComponentInChildren<Label>()->SetText(no);
}
void ProtectShelterPopupView::OnEnable()
{
    Listen(ok->OnClick, &ProtectShelterPopupView::Ok);
    // The cancel button calls Back, the method that IBackView also asks for, so either way out
    // raises OnCancel and the controller needs one handler.
    Listen(cancel->OnClick, &ProtectShelterPopupView::Back);
}
void ProtectShelterPopupView::Describe(Fields& fields)
{
    fields("ok", ok);
    fields("cancel", cancel);
    fields("_question", _question);
}

class ShelterHealthBarViewController : public ViewControllerBase<ShelterHealthBarView>
{
    void Show() override
    {
        Listen(_gameUpdateModel->OnUpdate, &ShelterHealthBarViewController::Refresh);
        Listen(_sheltersModel->OnUpgrade, &ShelterHealthBarViewController::OnUpgrade);
        // Fills the bar at once rather than leaving it with an old amount until the next update.
        Refresh();
    }
    // The shelter is another object after each upgrade and each fall, so its health is looked up anew.
    void Refresh()
    {
        const Ref<Target>& core = _targetsModel->Shelter();
        // The target is the core inside the shelter, while the health belongs to the core's own
        // object or one above it, hence the search through the parents.
        const Ref<IHealth> health = core ? core->GetGameObject().GetComponentInParent<IHealth>() : nullptr;
        // Full health gives 1. Without a core, without health or with a maximum of 0 the bar is
        // empty; testing the maximum first also avoids a division by zero.
        View()->SetHealthAmount(health && health->HealthMax() > 0 ? health->Health() / health->HealthMax() : 0);
    }
    // The shelter that comes with the event isn't needed: the animation is the same for each, and
    // the amount follows through Refresh.
    void OnUpgrade(Ref<ShelterModel>) { View()->PlayUp(); }

    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<SheltersModel> _sheltersModel;
    Injected<TargetsModel> _targetsModel;
};
REGISTER_TYPE(ShelterHealthBarViewController)

class ShelterCursorActivateViewController : public TargetCursorController<ShelterCursorActivateView>
{
    void Show() override { Listen(View()->OnDownPoint, &ShelterCursorActivateViewController::Activate); }
    void Activate()
    {
        // The table is looked up at each press, since the player may have turned to another one or
        // to none.
        const auto table = Find<TableUpgradeShelterView>();
        // Find gives nothing for the id None, so a table without a shelter is ignored just like a
        // missing table.
        if (const auto shelter = table ? _sheltersModel->Find(table->ShelterModelID()) : nullptr)
            shelter->Activate();
    }

    Injected<SheltersModel> _sheltersModel;
};
REGISTER_TYPE(ShelterCursorActivateViewController)

class ProtectShelterPopupViewController : public ViewControllerBase<ProtectShelterPopupView>
{
    void Show() override
    {
        SetTexts();
        // The labels hold finished strings, not keys, so a new language reaches them only if they
        // are set again.
        Listen(_localizationModel->OnChangeLanguage, &ProtectShelterPopupViewController::SetTexts);
        Listen(View()->OnOk, &ProtectShelterPopupViewController::Begin);
        Listen(View()->OnCancel, &ProtectShelterPopupViewController::Close);
    }
    void SetTexts()
    {
        // The captions come from ResetWarning_OkBtn and NotEnoughSpacePopUp_BackBtn, so a change
        // to either string shows here as well.
        View()->SetTexts(
            _localizationModel->GetString(LocalizationKeyID::ShelterUpgradeMenu_AttackWarningPopup),
            _localizationModel->GetString(LocalizationKeyID::ResetWarning_OkBtn),
            _localizationModel->GetString(LocalizationKeyID::NotEnoughSpacePopUp_BackBtn));
    }
    void Begin()
    {
        // Close is shared by both answers, so the button sound and the hiding are the same; here
        // the popup is told to hide before the attack starts.
        Close();
        _shelterAttackModeModel->StartAttackMode();
    }
    void Close()
    {
        _audioSystem->PlayOnce(AudioID::Button);
        _viewsSystem->Hide(View());
    }

    Injected<ShelterAttackModeModel> _shelterAttackModeModel;
    Injected<LocalizationModel> _localizationModel;
    Injected<AudioSystem> _audioSystem;
    Injected<ViewsSystem> _viewsSystem;
};
REGISTER_TYPE(ProtectShelterPopupViewController)
} // namespace Game::Views
