#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "engine/object/Injected.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Slider.h"
#include "story/quests/notifications/QuestNotificationsModel.h"
#include "ui/messages/ObjectiveProcessView.h"
#include "ui/messages/TopColumn.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Views
{
using Models::QuestNotificationsModel;

// The line at the top of the screen that shows the current task of the story. News stand below it.
class QuestObjectiveView : public ObjectiveProcessView
{
public:
    void ShowNews(std::string_view text, std::string_view icon)
    {
        _newsText->SetText(text);
        _newsIcon->SetSprite(icon);
        SetShown(_news, true);
    }
    void HideNews() { SetShown(_news, false); }
    void Update() override // other notices stand right below the line
    {
        constexpr float gap = 8, noticeHeight = 130;
        _news->GetComponent<RectTransform>()->SetAnchoredPosition(
            {0, IsNoticeBelowTask() ? -gap - noticeHeight : -gap});
    }
    void Describe(Fields& fields) override
    {
        ObjectiveProcessView::Describe(fields);
        fields("_news", _news);
        fields("_newsIcon", _newsIcon);
        fields("_newsText", _newsText);
    }

    void ShowTimeText(bool show) { SetShown(TimeText(), show); }
    void ShowFill(bool show) { SetShown(AmountImage(), show); }
    void ShowSlider(bool show) { SetShown(Slider(), show); }

private:
    Ref<Transform> _news;
    Ref<Image> _newsIcon;
    Ref<Label> _newsText;
};
REGISTER_TYPE(QuestObjectiveView)

class QuestObjectiveViewController : public ViewControllerBase<QuestObjectiveView>
{
protected:
    void Show() override
    {
        using Self = QuestObjectiveViewController;
        Listen(_model->OnShow, &Self::ShowMessage);
        Listen(_model->OnChange, &Self::RefreshView);
        Listen(_model->OnHide, &Self::HideMessage);
        Listen(_model->OnHideNews, &Self::HideNews);
        Listen(_model->OnSetTargetEnemyHealth, &Self::AttachHealth);
        Listen(_model->OnSetTargetItemsCount, &Self::RefreshView);
        Listen(_model->OnClearTargetEnemyHealth, &Self::DetachHealth);
        View()->HideNews();
    }
    void Hide() override
    {
        DetachHealth();
        isMessageDisplayed = _isTask = false;
    }

private:
    using State = QuestNotificationsModel::State;

    // News leave the task where it is. They take the line itself if that shows none.
    void ShowMessage()
    {
        if (_model->IsNews() && _isTask)
            return View()->ShowNews(_model->Message(), _model->Icon());
        View()->HideNews();
        const bool isSame = _isTask && _message == _model->Message();
        _isTask = !_model->IsNews();
        _message = _model->Message();
        RefreshView();
        if (!isSame)
            View()->PlayShowTop();
        isMessageDisplayed = true;
    }
    void HideNews()
    {
        if (_isTask)
            View()->HideNews();
        else
            HideMessage();
    }
    void HideMessage()
    {
        View()->HideNews();
        _isTask = false;
        if (std::exchange(isMessageDisplayed, false))
            View()->PlayHideTop();
        else
            View()->PlayHidden();
    }

    void RefreshView()
    {
        if (!_model->IsNews() || !_isTask)
        {
            View()->SetObjecvtiveIcon(_model->Icon());
            View()->SetDescriptionText(_model->Message());
        }
        const State type = _model->NotificationType();
        const bool hasCounts = type == State::ItemsCount && _isTask;
        ShowParts(type == State::ItemsCount && !hasCounts ? State::Default : type);
        if (type == State::TargetHealth)
            RefreshHealth();
        else if (hasCounts)
            ShowCounts();
    }
    void ShowParts(State type)
    {
        View()->ShowFill(type != State::Default);
        View()->ShowSlider(type != State::Default);
        View()->ShowTimeText(type == State::ItemsCount);
    }
    void ShowCounts()
    {
        std::string text;
        for (const auto& [have, target] : _model->ItemsCounts())
            text += Text::Format(text.empty() ? "{0}/{1}" : "\n{0}/{1}", have, target);
        ShowAmount(_model->HaveItemsCount(), _model->TargetItemsCount(), text);
    }
    template <class Number>
    void ShowAmount(Number have, Number target, const std::string& text)
    {
        View()->SetSliderValue(target > 0 ? static_cast<float>(have) / static_cast<float>(target) : 0);
        View()->SetTimeText(text);
    }

    void AttachHealth()
    {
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
            ShowAmount(
                _health->Health(), _health->HealthMax(),
                Text::Format("{0}/{1}", _health->Health(), _health->HealthMax()));
    }
    void DetachHealth()
    {
        _health.Remove(&IHealth::OnChangeHealth, this, &QuestObjectiveViewController::RefreshHealth);
        _health.Remove(&IHealth::OnDeath, this, &QuestObjectiveViewController::DetachHealth);
        if (std::exchange(_health, nullptr))
            ShowParts(State::Default);
    }

    Injected<QuestNotificationsModel> _model;
    Ref<IHealth> _health; // the health that the bar shows
    bool isMessageDisplayed = false;
    bool _isTask = false; // and not news
    std::string _message; // that was shown last
};
REGISTER_TYPE(QuestObjectiveViewController)
} // namespace Game::Views
