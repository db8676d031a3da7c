/*
 * Connects the button and the window of the activities log to their data. The button's view
 * controller copies the counter and the pulse state from its view model to the view and passes
 * clicks back. The window's view controller draws the rows of the data object it is given, and
 * sends the wish to close to that object. The controllers in Game::Controllers decide by the flags
 * of their view models whether a view can be shown.
 */
#include "ui/hud/ActivitiesLogController.h"

#include "core/ids/ViewConfigID.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Views
{
class ActivitiesLogButtonViewController : public ViewControllerBase<ActivitiesLogButtonView>
{
protected:
    void Show() override
    {
        Listen(View()->OnClick, &ActivitiesLogButtonViewController::ClickHandler);
        Listen(_viewModel->OnCounterChanged, &ActivitiesLogButtonViewController::UpdateView);
        Listen(_viewModel->OnIsPulseAnimationChanged, &ActivitiesLogButtonViewController::UpdateView);
        // The events report only later changes, so the present values are drawn once by hand.
        UpdateView();
    }

private:
    void ClickHandler() { _viewModel->Click(); }
    // Redraws all three values whichever of them changed, so one handler serves both events.
    void UpdateView()
    {
        View()->SetCounter(std::to_string(_viewModel->Counter()));
        View()->ShowCounter(_viewModel->ShowCounter());
        View()->SetPlayPulseAnimation(_viewModel->IsPulseAnimation());
    }

    Injected<Models::ActivitiesLogButtonViewModel> _viewModel;
};
REGISTER_TYPE(ActivitiesLogButtonViewController)

class ActivitiesLogViewController : public ViewControllerBase<ActivitiesLogView, ActivitiesViewData>
{
protected:
    void Show() override
    {
        // Subscribed before Fetch, so that a change raised during the fetch already reaches
        // PresentData.
        Listen(Data()->OnDataChanged, &ActivitiesLogViewController::PresentData);
        Listen(View()->OnCloseClick, &ActivitiesLogViewController::Close);
        Data()->Fetch();
        View()->ShowContentAnimation();
    }

private:
    void PresentData() { View()->SetEnterences(Data()->ViewDatas()); }
    void Close() { Data()->CloseViewRequest(); }
};
REGISTER_TYPE(ActivitiesLogViewController)
} // namespace Game::Views

namespace Game::Controllers
{
using namespace Models;
using namespace Views;

// Never shows the button, as the window isn't used yet either.
class ActivateActivitiesLogButtonViewController : public ViewEnableController<ActivitiesLogButtonView>
{
public:
    // Switches the model of the log, while IsCanShow below asks the model of the button.
    void ClickHandler() { _logViewModel->SwitchShow(); }

protected:
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::ActivitiesLogButtonConfig; }
    bool IsCanShow() const override { return _viewModel->IsShow(); }

private:
    Injected<ActivitiesLogButtonViewModel> _viewModel;
    Injected<ActivitiesLogViewModel> _logViewModel;
};
REGISTER_TYPE(ActivateActivitiesLogButtonViewController)

REGISTER_TYPE(ActivateActivitiesLogViewController)
} // namespace Game::Controllers
