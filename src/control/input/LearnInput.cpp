/*
 * Shows the lessons page by page while IsShow is set. One controller shows or hides the view when
 * OnShowChanged fires; the other counts the pages and answers clicks, which raise Step and so
 * redraw the pages, or fire OnFinish on the last one. Finishing doesn't clear IsShow, so the view
 * stays until SetShow(false) is called.
 */
#include "control/input/LearnInput.h"

#include "core/ids/ViewConfigID.h"
#include "core/Order.h"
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

void LearnInputView::Describe(Fields& fields)
{
    fields("steps", _steps);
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
        // Steps count from 1, so the page is raised before it is compared: Step 2 activates the
        // second page alone.
        for (const Ref<GameObject>& step : View()->Steps())
            step->SetActive(++page == _viewModel->Step);
    }
    void Advance()
    {
        // With three pages, two clicks lead to page 3 and the third one finishes. Without pages
        // the first click finishes, as 1 >= 0.
        if (_viewModel->IsLastStep())
            _viewModel->SetFinish();
        else
            _viewModel->SetStep(_viewModel->Step + 1);
    }

    Injected<Models::LearnInputViewModel> _viewModel;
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
        // The event tells only of later changes, so a value that was set before Enable has to be
        // applied here.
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
