/*
 * Shows a card in place of a store or advert screen and tells the caller, through a callback,
 * whether the player went through with it. ShowStandInCard wraps the card in view data and opens
 * the view; the controller then takes the advert form if the card has no product and the store
 * form otherwise. The button or the end of the advert marks success, and closing in any other way
 * leaves it unmarked. Both ways end in Hide, which passes the result on.
 */
#include "services/standins/StandInCard.h"

#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/CoroutineModel.h"
#include "engine/device/ServiceStandIns.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/Image.h"
#include "ui/audio/AudioSystem.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/popups/PopupViews.h"
#include "ui/views/ViewsSystem.h"
#include "ui/views/WindowViewControllerBase.h"

namespace Game
{
namespace Views
{
class StandInCardView : public QuestionPopupView
{
public:
    void SetIsAdvert(bool isAdvert) const
    {
        _advert->SetActive(isAdvert);
        _buttons->SetActive(!isAdvert);
    }
    void SetProgress(float progress) const { _progress->SetFillAmount(progress); }
    void Describe(Fields& fields) override
    {
        QuestionPopupView::Describe(fields);
        fields("_advert", _advert);
        fields("_buttons", _buttons);
        fields("_progress", _progress);
    }

private:
    Ref<GameObject> _advert;
    Ref<GameObject> _buttons;
    Ref<Image> _progress;
};
REGISTER_TYPE(StandInCardView)

struct StandInCardData : IDataViewController
{
    explicit StandInCardData(StandInCard value) : card(std::move(value)) {}
    StandInCard card;
};

class StandInCardViewController : public WindowViewControllerBase<StandInCardView, StandInCardData>
{
public:
    void Update() override
    {
        // Hide empties _answer, so an update that comes after the card has closed counts nothing
        // and can't apply it again.
        if (!_isAdvert || !_answer)
            return;
        _watched += Time::CappedUnscaledDeltaTime();
        // The bar fills in proportion to the time watched: after 2 of the 5 seconds it stands at
        // 0.4.
        View()->SetProgress(_watched / advertSeconds);
        if (_watched >= advertSeconds)
            Apply();
    }

protected:
    void Show() override
    {
        WindowViewControllerBase::Show();
        _audioSystem->PlayCollected(AudioID::WindowOpen); // the button may have played it
        Listen(View()->OnApply, &StandInCardViewController::Apply);
        Listen(View()->OnClose, &StandInCardViewController::Close);
        const StandInCard& card = Data()->card;
        const auto text = [&](LocalizationKeyID key) { return _localizationModel->GetString(key); };
        _answer = card.answer;
        _isAdvert = !card.product;
        // The time is reset at each showing, so a second advert doesn't begin with the seconds of
        // the first. _isApplied needs no reset here, since Hide clears it.
        _watched = 0;
        View()->SetIsAdvert(_isAdvert);
        View()->SetProgress(0);
        View()->SetTextTitle(
            text(_isAdvert ? LocalizationKeyID::StandIn_AdvertTitle : LocalizationKeyID::GameStore_Title));
        View()->SetTextDescription(
            text(_isAdvert ? LocalizationKeyID::StandIn_AdvertText : LocalizationKeyID::StandIn_StoreText));
        View()->SetTextOkButton(text(LocalizationKeyID::ShelterBuyMenu_BuyBtn));
        View()->SetTextBackButton(text(LocalizationKeyID::NotEnoughSpacePopUp_BackBtn));
    }
    // Also called when all views are closed. The answer may open others, so it comes a frame after this one has gone.
    void Hide() override
    {
        WindowViewControllerBase::Hide();
        // The exchanges empty both members while handing their values to the coroutine. A card
        // that opens before the answer is given can therefore neither change that answer nor
        // inherit it.
        _coroutineModel->InitCoroutine(Answer(std::exchange(_answer, {}), std::exchange(_isApplied, false)));
    }

private:
    static constexpr float advertSeconds = 5; // real time; the text StandIn_AdvertTime tells it

    void Apply()
    {
        // Set before Close, because Hide reads the flag to tell success from a dismissal.
        _isApplied = true;
        Close();
    }
    void Close() { _viewsSystem->Hide(View()); }
    // The parameters are taken by value, so the coroutine's frame owns them across the wait.
    // References would dangle by the time it resumes.
    Routine Answer(std::function<void(bool)> answer, bool isApplied)
    {
        co_await NextFrame();
        answer(isApplied);
    }

    Injected<Models::LocalizationModel> _localizationModel;
    Injected<Models::CoroutineModel> _coroutineModel;
    std::function<void(bool)> _answer;
    bool _isApplied = false;
    bool _isAdvert = false;
    float _watched = 0;
};
REGISTER_TYPE(StandInCardViewController)
} // namespace Views

void ShowStandInCard(StandInCard card)
{
    const Ref<Views::ViewsSystem> views = Views::ViewsSystem::Instance();
    // Copied before the card is moved into the view data, since it is still needed if the view
    // can't be shown. In that case the caller gets false at once, within this call and not a frame
    // later.
    const auto answer = card.answer;
    if (!views || !views->Show(ViewConfigID::StandInCard, Share<Views::StandInCardData>(std::move(card))))
        answer(false);
}
} // namespace Game
