/*
 * Draws one task's state into its row and carries out the two things a player can do with it. Show
 * connects the events and paints once; after that, OnProgress repaints the whole row. A completed
 * task goes through GetReward, which pays, ends the slot and saves. An unfinished one can go
 * through Reroll, a question popup, Apply and, once the payment succeeds, Exchange. Reroll and
 * Apply both test CanReroll, because progress can arrive between them.
 */
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ResourceIDs.h"
#include "core/ids/ViewConfigID.h"
#include "core/providers/ResourceProviders.h"
#include "core/update/CoroutineModel.h"
#include "engine/text/Format.h"
#include "persistence/StorageModel.h"
#include "quests/objectives/actions/ActionKinds.h"
#include "quests/objectives/window/ObjectiveView.h"
#include "story/objectives/ObjectivesViewModel.h"
#include "story/objectives/ObjectivesWindowModel.h"
#include "story/objectives/PlayerObjectivesModel.h"
#include "ui/hud/CommonViews.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/popups/PopupViews.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Views
{
using namespace Models;
using Objectives::ObjectiveModel;

// Shows the progress of a task. The player takes the reward here when the task is complete; before that, they can pay
// coins to exchange it for another.
class ObjectiveViewController : public ViewControllerBase<ObjectiveView, ObjectiveViewControllerData>
{
protected:
    void Show() override
    {
        using Self = ObjectiveViewController;
        Listen(View()->OnGetReward, &Self::GetReward);
        Listen(View()->OnReroll, &Self::Reroll);
        Listen(Task().OnProgress, &Self::OnProgress);
        // Exchange sets this mark for the slot, so the row of the replacing task plays the
        // animation.
        if (_objectivesViewModel->GetAnimationMustPlay(Data()->Id))
        {
            _coroutineModel->DoActionAfterFrame([view = View()] { view->PlayFadeOutAnimation(); });
            // Cleared at once, or the next row shown for this slot, such as after a change of
            // language, would play it again.
            _objectivesViewModel->SetAnimationPlayed(Data()->Id);
        }
        Draw();
    }
    // A question left open would ask about a task that is no longer shown.
    void Hide() override { ClosePopup(); }

private:
    // Channels are written as parts of 255, so 41 becomes about 0.16. Grey serves twice: as the
    // background of an unfinished task and as the text colour on the green of a complete one.
    static constexpr Color Grey{41 / 255.0f, 42 / 255.0f, 46 / 255.0f, 1};
    static constexpr Color Green{143 / 255.0f, 184 / 255.0f, 49 / 255.0f, 1};
    static constexpr Color White{1, 236 / 255.0f, 197 / 255.0f, 1};

    ObjectiveModel& Task() const { return *Data()->ObjectiveModel; }
    std::string TextOf(LocalizationKeyID key) const { return _localizationModel->GetString(key); }
    // Shared by the button's state, the press and the popup's answer, so all three follow one
    // rule: the task is unfinished, allows an exchange and has another to take its place.
    bool CanReroll() const
    {
        return !Task().IsComplete() && Task().CanReroll() && _objectivesWindowModel->HasReplacement(Task());
    }

    void OnProgress(ObjectiveModel&) { Draw(); }
    void Draw()
    {
        // Read once, so that the colours, the reward button and the description agree within one
        // repaint.
        const bool isComplete = Task().IsComplete();
        const Color& textColor = isComplete ? Grey : White;
        View()->SetColorBackground(isComplete ? Green : Grey);
        ShowRewards();
        View()->RewardButton().SetRefusal(
            isComplete ? MaybeRefusal()
                       : Refusal{"clock", LocalizationKeyID::Why_TaskNotDone, LocalizationKeyID::Why_TaskNotDone_Help});
        View()->RewardButton().SetText(TextOf(LocalizationKeyID::LootBoxMenu_TakeBtn));
        View()->RerollButton().SetRefusal(
            CanReroll() ? MaybeRefusal() : Refusal{"swap", LocalizationKeyID::Why_NoOtherTask});
        View()->RerollButton().SetText(std::to_string(Data()->PurchasePrice));

        // Keeps the slider in range: 1.2 becomes 1, which fills it and hides the handle. At 0 the
        // handle is hidden too, and at 0.4 it shows.
        const float progress = std::clamp(Task().Progress(), 0.0f, 1.0f);
        View()->SetIsVisibleSliderHandle(progress > 0 && progress < 1);
        View()->SetFillAmountSlider(progress);
        // A goal of 0 leaves the counter empty instead of showing "0/0"; 3 of 5 gives "3/5".
        const int all = Task().GetAllInt();
        View()->SetTextObjectiveProgress(
            all == 0 ? std::string() : Text::Format("{0}/{1}", Task().GetCurrentInt(), all), textColor);
        const auto& data = Task().ObjectiveData();
        View()->SetTextObjectiveDescription(
            TextOf(isComplete ? data->DescriptionCompleteKeyID() : data->DescriptionKeyID()), textColor);
    }
    // Coins and blueprints.
    void ShowRewards()
    {
        // Badges are filled from the front and the rest hidden. With three badges and a task that
        // gives coins and blueprints, used ends at 2 and the third badge disappears.
        const auto& badges = View()->RewardViews();
        std::size_t used = 0;
        const auto add = [&](SpriteID sprite, int count)
        {
            // Without this, a task with more rewards than badges would index past the end; the
            // surplus is just not shown.
            if (used == badges.size())
                return;
            badges[used]->SetIsVisible(true);
            badges[used]->SetImageItem((*_spritesProvider)[sprite]);
            badges[used]->SetTextCountItems(std::to_string(count));
            ++used;
        };
        // Rewards of other kinds match neither cast and take no badge.
        for (const auto& reward : Task().ObjectiveData()->Rewards())
            if (const auto* gold = dynamic_cast<const Objectives::Actions::RewardGoldActionData*>(reward.Get()))
                add(SpriteID::CoinIcon, gold->Value());
            else if (
                const auto* prints = dynamic_cast<const Objectives::Actions::RewardBluePrintsActionData*>(reward.Get()))
                add(SpriteID::BluePrint, prints->Value());
        for (; used < badges.size(); ++used)
            badges[used]->SetIsVisible(false);
    }

    void GetReward()
    {
        // Tests the task itself and does not rely on the refusal set on the button.
        if (!Task().IsComplete())
            return;
        const auto data = Data(); // a copy, as the view disappears with its task
        // The slot is ended after the reward is paid and recorded, since the window hides this
        // view on OnPreEndTask.
        data->ObjectiveModel->Reward();
        _objectivesWindowModel->Complete(*data->ObjectiveModel);
        _playerObjectivesModel->End(data->Id);
        _storageModel->SaveChanged(); // saves the reward and the mark that it was taken
    }

    void Reroll()
    {
        if (!CanReroll())
            return;
        // Tested before asking, so a player who can't pay gets the purchases window and not a
        // question they can't act on.
        if (!Data()->Purchaser->IsCanPurchase())
        {
            _viewsSystem->Show(ViewConfigID::Purchases);
            return;
        }
        // Keeps it to one popup: a second press would otherwise overwrite _popup and leave the
        // first one open with its handlers.
        ClosePopup();
        _popup = _viewsSystem->Show<QuestionPopupView>(ViewConfigID::QuestionPopupConfig);
        Listen(_popup->OnClose, &ObjectiveViewController::ClosePopup);
        Listen(_popup->OnApply, &ObjectiveViewController::Apply);
        _popup->SetTextTitle(TextOf(LocalizationKeyID::RerollObjectivePopup_Title));
        _popup->SetTextDescription(TextOf(LocalizationKeyID::RerollObjectivePopup_RerollQuestion));
        _popup->SetTextOkButton(TextOf(LocalizationKeyID::ResetWarning_OkBtn));
        _popup->SetTextBackButton(TextOf(LocalizationKeyID::NotEnoughSpacePopUp_BackBtn));
    }
    void ClosePopup()
    {
        // Emptying the field first makes a nested call return at the test below. The handlers go
        // before Hide, so closing the popup can't call back into this controller.
        const Ref<QuestionPopupView> popup = std::exchange(_popup, nullptr);
        if (!popup)
            return;
        popup->OnClose.Remove(this, &ObjectiveViewController::ClosePopup);
        popup->OnApply.Remove(this, &ObjectiveViewController::Apply);
        _viewsSystem->Hide(popup);
    }
    void Apply()
    {
        if (CanReroll() && Data()->Purchaser->IsCanPurchase()) // the task may have been completed meanwhile
            Data()->Purchaser->Purchase(
                [self = Ref(this), data = Data()](PurchaseResult result)
                {
                    // The answer may come after this controller has gone, so self is tested. The
                    // captured data still names the slot and task that were paid for, whatever
                    // Data() gives by then.
                    if (self && result == PurchaseResult::Successfully)
                        self->Exchange(*data);
                });
        ClosePopup();
    }
    void Exchange(const ObjectiveViewControllerData& task)
    {
        // Marked before the slot changes, because the new row reads the mark in its Show, which
        // may run during RerollObjective.
        _objectivesViewModel->SetAnimationMustPlay(task.Id);
        // This can hide the row that asked; task stays valid because the lambda in Apply holds it.
        _playerObjectivesModel->End(task.Id);
        _playerObjectivesModel->RerollObjective(task.ObjectiveModel, task.Id);
        _storageModel->SaveChanged(); // saves the payment and the new task
    }

    Injected<ViewsSystem> _viewsSystem;
    Injected<LocalizationModel> _localizationModel;
    Injected<Providers::SpritesProvider> _spritesProvider;
    Injected<PlayerObjectivesModel> _playerObjectivesModel;
    Injected<ObjectivesWindowModel> _objectivesWindowModel;
    Injected<ObjectivesViewModel> _objectivesViewModel;
    Injected<CoroutineModel> _coroutineModel;
    Injected<Core::Storage::StorageModel> _storageModel;
    Ref<QuestionPopupView> _popup;
};
REGISTER_TYPE(ObjectiveViewController)
} // namespace Game::Views
