#include "control/player/PlayerMovementModel.h"
#include "core/ids/ViewConfigID.h"
#include "story/objectives/ObjectivesViewModel.h"
#include "story/tutorial/TutorialDarkScreenModels.h"
#include "tutorial/screens/DarkScreenViews.h"
#include "tutorial/screens/HintsViewController.h"
#include "ui/views/ViewEnableController.h"

// The lesson about the window of tasks. The game doesn't use it at present.
namespace Game::Views
{
// Points at the button that opens the window, then opens it and lets the player take the rewards that wait there.
class TutorialObjectivesDarkScreenViewController : public HintsViewController<TutorialObjectivesDarkScreenView>
{
    using Self = TutorialObjectivesDarkScreenViewController;

    void Show() override
    {
        Listen(_tutorialObjectivesDarkScreenModel->OnNextStep, &Self::OnNextStep);
        HintsViewController::Show();
        _playerMovementModel->SetBlockPlayerMovement(this, true);
    }
    void Hide() override { _playerMovementModel->SetBlockPlayerMovement(this, false); }

    void Advance() override { AdvanceHints(*_tutorialObjectivesDarkScreenModel); }

    void OnNextStep()
    {
        if (!std::exchange(_needToShow, false))
            return;
        _viewsSystem->Show(ViewConfigID::Objectives);
        View()->SetAsLast();
        _objectivesViewModel->ShowTutorialButtonsOnTop();
        Listen(_objectivesViewModel->OnPickUpAnyTutorialStep, &Self::OnPickUp);
    }
    void OnPickUp()
    {
        if (!_objectivesViewModel->IsHasAny())
            Advance();
    }

    Injected<Models::TutorialObjectivesDarkScreenModel> _tutorialObjectivesDarkScreenModel;
    Injected<Models::ObjectivesViewModel> _objectivesViewModel;
    Injected<Models::PlayerMovementModel> _playerMovementModel;
    bool _needToShow = true;
};
REGISTER_TYPE(TutorialObjectivesDarkScreenViewController)
} // namespace Game::Views

namespace Game::Controllers
{
// Opens the screen of the lesson, which closes itself.
class TutorialObjectivesDarkScreenController : public ViewEnableController<Views::TutorialObjectivesDarkScreenView>
{
public:
    void Enable() override { UpdateViewVisible(); }

protected:
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::TutorialObjectivesDarkScreenConfig; }
    bool IsCanShow() const override { return true; }
};
REGISTER_TYPE(TutorialObjectivesDarkScreenController)
} // namespace Game::Controllers
