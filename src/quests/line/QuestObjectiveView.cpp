/*
 * Draws the quest line from the state of QuestNotificationsModel. The controller listens to the
 * model's events and on each one reads the current icon, message and type again, so the view keeps
 * no copy of them. One bar serves two uses: the health of a target or a count of found items.
 * Health changes come from the target itself, so the controller subscribes to that object
 * separately and must let go of it when the target changes, dies or the view hides.
 */
#include "core/IHealth.h"
#include "engine/object/Injected.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "story/quests/notifications/QuestNotificationsModel.h"
#include "ui/messages/ObjectiveProcessView.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Views
{
using Models::QuestNotificationsModel;

// The line at the top of the screen that shows the current task of the story.
class QuestObjectiveView : public ObjectiveProcessView
{
public:
    void ShowTimeText(bool show) { SetShown(TimeText(), show); }
    void ShowFill(bool show) { SetShown(AmountImage(), show); }
    void ShowSlider(bool show) { SetShown(Slider(), show); }
};
REGISTER_TYPE(QuestObjectiveView)

class QuestObjectiveViewController : public ViewControllerBase<QuestObjectiveView>
{
protected:
    void Show() override
    {
        using Self = QuestObjectiveViewController;
        Listen(_model->OnShow, &Self::ShowMessage);
        // A changed text or count is redrawn in place, without playing the show animation again.
        Listen(_model->OnChange, &Self::RefreshView);
        Listen(_model->OnHide, &Self::HideMessage);
        Listen(_model->OnSetTargetEnemyHealth, &Self::AttachHealth);
        Listen(_model->OnSetTargetItemsCount, &Self::RefreshView);
        Listen(_model->OnClearTargetEnemyHealth, &Self::DetachHealth);
    }
    void Hide() override { DetachHealth(); }

private:
    using State = QuestNotificationsModel::State;

    void ShowMessage()
    {
        RefreshView();
        View()->PlayShowTop();
        isMessageDisplayed = true;
    }
    void HideMessage()
    {
        // Only the first hide after a message plays the closing animation; a further one, or one
        // before any message, goes to PlayHidden.
        if (std::exchange(isMessageDisplayed, false))
            View()->PlayHideTop();
        else
            View()->PlayHidden();
    }

    void RefreshView()
    {
        View()->SetObjecvtiveIcon(_model->Icon());
        View()->SetDescriptionText(_model->Message());
        ShowParts(_model->NotificationType());
        if (_model->NotificationType() == State::TargetHealth)
            RefreshHealth();
        else if (_model->NotificationType() == State::ItemsCount)
            ShowAmount(_model->HaveItemsCount(), _model->TargetItemsCount());
    }
    void ShowParts(State type)
    {
        View()->ShowFill(type != State::Default);
        View()->ShowSlider(type != State::Default);
        // ShowAmount writes the numbers for health too, but they are visible only for items.
        View()->ShowTimeText(type == State::ItemsCount);
    }
    template <class Number>
    void ShowAmount(Number have, Number target)
    {
        // 2 of 5 fills 0.4 of the bar and reads "2/5". The casts keep int counts from dividing to
        // 0, and a target of 0 gives an empty bar.
        View()->SetSliderValue(target > 0 ? static_cast<float>(have) / static_cast<float>(target) : 0);
        View()->SetTimeText(Text::Format("{0}/{1}", have, target));
    }

    void AttachHealth()
    {
        // Drops the former target first, so it can't move the bar any more.
        DetachHealth();
        _health = _model->TargetEnemyHealth();
        if (!_health)
            return;
        _health->OnChangeHealth.Add(this, &QuestObjectiveViewController::RefreshHealth);
        _health->OnDeath.Add(this, &QuestObjectiveViewController::DetachHealth);
        ShowParts(State::TargetHealth);
        RefreshHealth();
    }
    void RefreshHealth()
    {
        if (_health)
            ShowAmount(_health->Health(), _health->HealthMax());
    }
    void DetachHealth()
    {
        _health.Remove(&IHealth::OnChangeHealth, this, &QuestObjectiveViewController::RefreshHealth);
        _health.Remove(&IHealth::OnDeath, this, &QuestObjectiveViewController::DetachHealth);
        // Without a target the parts stay as they are, so an item count isn't hidden.
        if (std::exchange(_health, nullptr))
            ShowParts(State::Default);
    }

    Injected<QuestNotificationsModel> _model;
    Ref<IHealth> _health; // the health that the bar shows
    bool isMessageDisplayed = false;
};
REGISTER_TYPE(QuestObjectiveViewController)
} // namespace Game::Views
