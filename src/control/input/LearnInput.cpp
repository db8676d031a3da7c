#include "control/input/LearnInput.h"

#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "core/Order.h"
#include "engine/ui/Label.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewEnableController.h"

namespace Game::Models
{
REGISTER_TYPE(LearnInputViewModel, Order::Model)

void LearnInputViewModel::SetShow(bool value)
{
    IsShow = value;
    OnShowChanged();
}
void LearnInputViewModel::SetStep(int step)
{
    Step = step;
    OnStepChanged();
}
} // namespace Game::Models

namespace Game::Views
{
REGISTER_TYPE(LearnInputView)

void LearnInputView::SetJoystickText(std::string_view text)
{
    _joystickText->SetText(text);
}
void LearnInputView::SetAttackText(std::string_view text)
{
    _attackText->SetText(text);
}
void LearnInputView::SetJumpText(std::string_view text)
{
    _jumpText->SetText(text);
}
void LearnInputView::SetRunText(std::string_view text)
{
    _runText->SetText(text);
}
void LearnInputView::SetSwipeText(std::string_view text)
{
    _swipeText->SetText(text);
}
void LearnInputView::SetTapText(std::string_view text)
{
    _tapText->SetText(text);
}
void LearnInputView::SetTaskText(std::string_view text)
{
    _taskText->SetText(text);
}

void LearnInputView::Describe(Fields& fields)
{
    fields("steps", _steps);
    fields("joystickText", _joystickText);
    fields("attackText", _attackText);
    fields("jumpText", _jumpText);
    fields("runText", _runText);
    fields("swipeText", _swipeText);
    fields("tapText", _tapText);
    fields("taskText", _taskText);
}

void LearnInputView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("Click", &LearnInputView::OnClick);
}

class LearnInputViewController : public ViewControllerBase<LearnInputView>
{
protected:
    void Show() override
    {
        _viewModel->MaxStep = static_cast<int>(View()->Steps().size());
        Listen(_viewModel->OnStepChanged, &LearnInputViewController::Refresh);
        Listen(View()->OnClick, &LearnInputViewController::Advance);
        Refresh();
    }

private:
    void Refresh()
    {
        int page = 0;
        for (const Ref<GameObject>& step : View()->Steps())
            step->SetActive(++page == _viewModel->Step);
        using enum LocalizationKeyID;
        View()->SetJoystickText(_localizationModel->GetString(Tutorial_Move));
        View()->SetAttackText(_localizationModel->GetString(Tutorial_Attack));
        View()->SetJumpText(_localizationModel->GetString(Tutorial_Jump));
        View()->SetRunText(_localizationModel->GetString(Tutorial_Run));
        View()->SetSwipeText(_localizationModel->GetString(Tutorial_Swipe));
        View()->SetTapText(_localizationModel->GetString(Tutorial_Tap_Attack));
        View()->SetTaskText(_localizationModel->GetString(Tutorial_Missions));
    }
    void Advance()
    {
        if (_viewModel->IsLastStep())
            _viewModel->SetFinish();
        else
            _viewModel->SetStep(_viewModel->Step + 1);
    }

    Injected<Models::LearnInputViewModel> _viewModel;
    Injected<Models::LocalizationModel> _localizationModel;
};
REGISTER_TYPE(LearnInputViewController)
} // namespace Game::Views

namespace Game::Controllers
{
class ActivateLearnInputViewController : public ViewEnableController<Views::LearnInputView>
{
public:
    void Enable() override
    {
        UpdateViewVisible();
        Listen(_viewModel->OnShowChanged, &ActivateLearnInputViewController::UpdateViewVisible);
    }
    void Disable() override { Hide(); }

protected:
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::LearnInputConfig; }
    bool IsCanShow() const override { return _viewModel->IsShow; }

private:
    Injected<Models::LearnInputViewModel> _viewModel;
};
REGISTER_TYPE(ActivateLearnInputViewController)
} // namespace Game::Controllers
