/*
 * Asks for a rating in a popup and gives one gift of coins to a player who follows the link.
 * RateMeController starts the offer after story events, waits, and shows the popup if the moment
 * still suits. RateMeViewController then fills in the texts and handles the buttons. Both rely on
 * RateMeViewModel::IsCanShow, which turns false as soon as a gift is on its way and stays false
 * through the saved flag once it is given.
 */
#include "services/links/RateMe.h"

#include "core/EditorGameSettings.h"
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "core/Order.h"
#include "core/update/CoroutineModel.h"
#include "engine/device/Device.h"
#include "engine/ui/Label.h"
#include "services/purchases/PurchasesModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"

namespace Game::Models
{
REGISTER_TYPE(RateMeViewModel, Order::Model)
REGISTER_TYPE_AS("RateMeViewModel.Data", RateMeViewModel::Data)

void RateMeViewModel::Data::Describe(Fields& fields)
{
    // Adds the base class's own fields, which would otherwise be left out.
    DataBase::Describe(fields);
    fields("IsCanShow", IsCanShow);
}

void RateMeViewModel::SetIsCanShow(bool isCanShow)
{
    _data->IsCanShow = isCanShow;
    _data->ChangeData();
}

void RateMeViewModel::AlwaysHide()
{
    // The flag changes before the event is raised, so a listener that asks IsCanShow gets the new
    // answer.
    SetIsCanShow(false);
    OnChangeIsCanShow();
}

void RateMeViewModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_urlAndroid", _urlAndroid);
    fields("_urlITunes", _urlITunes);
    fields("_rateShowDeathCount", _rateShowDeathCount);
    fields("_delayBeforeGetCoins", _delayBeforeGetCoins);
    fields("_delayBeforeShowView", _delayBeforeShowView);
}
} // namespace Game::Models

namespace Game::Controllers
{
REGISTER_TYPE(RateMeController)

void RateMeController::OnQuestEvent(Models::QuestsLifecycleModel::QuestEvent event)
{
    using enum Models::QuestsLifecycleModel::QuestEvent;
    if (event == AfterScrollPickup || event == AfterWolfJump)
        Offer();
}

void RateMeController::OnSideQuestEvent(Models::QuestsLifecycleModel::SideQuestEvent)
{
    Offer(); // every side quest event is a good moment
}

void RateMeController::Offer()
{
    if (_rateMeViewModel->IsCanShow())
        _coroutineModel->InitCoroutine(ShowLater());
}

Routine RateMeController::ShowLater()
{
    co_await Seconds(_rateMeViewModel->DelayBeforeShowView());
    // Tested after the wait and not in Offer, because the player can die or a cinematic can start
    // during the delay, which is 3 seconds by default.
    if (!EditorGameSettings::Instance()->BlockPopupsOnStart() && !_playerHealthModel->IsDead() &&
        !_cinematicModel->CinematicStarted())
        _viewsSystem->Show(ViewConfigID::RatePopup);
}
} // namespace Game::Controllers

namespace Game::Views
{
REGISTER_TYPE(RateMeView)

void RateMeView::SetTexts(std::string_view title, std::string_view button) const
{
    _titleText->SetText(title);
    _rateButtonText->SetText(button);
}

void RateMeView::Describe(Fields& fields)
{
    fields("_titleText", _titleText);
    fields("_rateButtonText", _rateButtonText);
}

void RateMeView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("Close", &RateMeView::OnClose);
    list("ActionRateMe", &RateMeView::OnRatePressed);
}

class RateMeViewController : public ViewControllerBase<RateMeView>
{
protected:
    void Show() override
    {
        _audioSystem->PlayOnce(AudioID::WindowOpen);
        Listen(View()->OnClose, &RateMeViewController::OnClose);
        Listen(View()->OnRatePressed, &RateMeViewController::OnRatePressed);
        // A change of language while the popup is open writes both texts again.
        Listen(_localizationModel->OnChangeLanguage, &RateMeViewController::SetTexts);
        SetTexts();
    }

private:
    void SetTexts()
    {
        View()->SetTexts(
            _localizationModel->GetString(LocalizationKeyID::Rate_PopUp_Description),
            _localizationModel->GetString(LocalizationKeyID::Rate_PopUp_RateBtn));
    }
    void OnClose()
    {
        _audioSystem->PlayOnce(AudioID::Button);
        _viewsSystem->Hide(View());
    }
    // There is only one gift, however often the button is pressed.
    void OnRatePressed()
    {
        _audioSystem->PlayOnce(AudioID::Button);
        if (_rateMeViewModel->IsCanShow())
        {
            // Must be set before the wait begins. From here on IsCanShow is false, so a second
            // press during the delay only plays the sound and opens the link.
            _rateMeViewModel->IsGiftComing = true;
            _coroutineModel->InitCoroutine(GiveCoins());
        }
        // Outside the condition: the page opens on each press, whether or not a gift is due.
        Device::Current().OpenLink(_rateMeViewModel->URL());
    }
    Routine GiveCoins()
    {
        // With the default of 3, the coins come three seconds after the press, and the popup stays
        // open until then.
        co_await RealSeconds(_rateMeViewModel->DelayBeforeGetCoins());
        _rateMeViewModel->AlwaysHide(); // saved together with the coins
        // The popup is hidden below without waiting for the result, so the callback holds its own
        // reference to the audio system and doesn't use this controller.
        const Ref<AudioSystem> audio = _audioSystem;
        _purchasesModel->Purchase(
            PurchaseID::RateGameGiftGold,
            [audio](PurchaseResult result)
            {
                // Another result gives no sound, and the offer stays closed, as the flag was
                // cleared before the purchase.
                if (result == PurchaseResult::Successfully)
                    audio->PlayOnce(AudioID::PickUpCoin);
            });
        _viewsSystem->Hide(View());
    }

    Injected<AudioSystem> _audioSystem;
    Injected<Models::LocalizationModel> _localizationModel;
    Injected<Models::RateMeViewModel> _rateMeViewModel;
    Injected<Models::PurchasesModel> _purchasesModel;
    Injected<Models::CoroutineModel> _coroutineModel;
    Injected<ViewsSystem> _viewsSystem;
};
REGISTER_TYPE(RateMeViewController)
} // namespace Game::Views
