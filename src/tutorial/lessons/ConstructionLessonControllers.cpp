/*
 * Controls the building lesson: two enable controllers decide when a view appears, and a view
 * controller guides the choice of the part. Arrival in a zone raises an event of a model, at which
 * the enable controller updates its view. ConstructionTutorialViewController reads the step from
 * TutorialModel, marks the matching part and, on advancing, selects a preset cell in
 * BuildingHotBarModel. Building mode and the block on movement are shared with the rest of the
 * game, so what is set here also has to be released here.
 */
#include "base/building/BuildingHotBarModel.h"
#include "base/building/BuildingModeModel.h"
#include "control/player/PlayerMovementModel.h"
#include "core/ids/ViewConfigID.h"
#include "story/tutorial/TutorialHouseModel.h"
#include "story/tutorial/TutorialModel.h"
#include "tutorial/lessons/ConstructionLessons.h"
#include "tutorial/lessons/ConstructionLessonViews.h"
#include "tutorial/screens/HintsViewController.h"
#include "ui/views/ViewEnableController.h"

// The lesson about building, which takes place beside the tutorial's own house.
namespace Game::Views
{
// Shows which part comes next, and selects it in the hot bar at a tap. A door takes two taps: its kind, then the door.
class ConstructionTutorialViewController : public HintsViewController<ConstructionTutorialView>
{
protected:
    void Show() override
    {
        _buildingModeModel->SetBuildingActive(true);
        HintsViewController::Show();
        Listen(View()->OnHold, &ConstructionTutorialViewController::OnClick);
        // Read once per showing. At a step other than these four no part is marked, though
        // building mode is on and the player is blocked all the same.
        const int step = _tutorialModel->Step();
        if (step == _tutorialModel->BuildFoundationStep())
            View()->SetActiveFoundationStep();
        else if (step == _tutorialModel->BuildWallsStep())
            View()->SetActiveWallsStep();
        else if (step == _tutorialModel->BuildRoofStep())
            View()->SetActiveRoofStep();
        else if (step == _tutorialModel->BuildDoorStep())
        {
            // ControlStep counts from 1, while the view's door markers start at 0. Setting it at
            // each showing makes a half-finished choice begin again with the kind of door.
            _constructionTutorialModel->ControlStep = 1;
            View()->SetActiveDoorStep(0);
        }
        _playerMovementModel->SetBlockPlayerMovement(this, true);
    }
    // Passes the same object as Show did, so that the block set there is the one lifted.
    void Hide() override { _playerMovementModel->SetBlockPlayerMovement(this, false); }

private:
    void Advance() override
    {
        const int step = _tutorialModel->Step();
        const Models::ConstructionTutorialModel& cells = *_constructionTutorialModel;
        if (step == _tutorialModel->BuildFoundationStep())
            Choose(cells.SellectedCellStepFoundation);
        else if (step == _tutorialModel->BuildWallsStep())
            Choose(cells.SellectedCellStepWalls);
        else if (step == _tutorialModel->BuildRoofStep())
            Choose(cells.SellectedCellStepRoof);
        else if (step == _tutorialModel->BuildDoorStep())
            AdvanceDoor();
    }
    void Choose(int cell)
    {
        // The cell is selected before the refresh, so building mode starts again with the new
        // choice in place.
        _buildingHotBarModel->SetSelectedCell(cell);
        RefreshHotBar();
        _viewsSystem->Hide(View());
    }
    // One call handles one tap. The first has ControlStep 1: it asks for door marker 1, after the
    // 0 from Show, and selects the cell. At ControlStep 2 the option within that cell is selected.
    // The view is hidden once the model says that the steps are over.
    void AdvanceDoor()
    {
        Models::ConstructionTutorialModel& door = *_constructionTutorialModel;
        if (door.CanShowSteps())
            View()->SetActiveDoorStep(door.ControlStep);
        if (door.ControlStep == 1)
            _buildingHotBarModel->SetSelectedCell(door.SellectedCellStepDoor);
        else if (door.ControlStep == 2)
            _buildingHotBarModel->SetSelectedOptionCell(door.SellectedCellStepDoor, door.SellectedOptionCellStepDoor);
        if (door.ControlStep <= 2)
            RefreshHotBar();
        // Comes after all the lines that need the number of the present tap.
        door.NextStep();
        DisableClicks();
        if (door.IsControlStepsOver())
            _viewsSystem->Hide(View());
    }
    // Switches building mode off and on again, so it is on afterwards whatever it was before.
    void RefreshHotBar()
    {
        _buildingModeModel->SetBuildingActive(false);
        _buildingModeModel->SetBuildingActive(true);
    }

    Injected<Models::ConstructionTutorialModel> _constructionTutorialModel;
    Injected<Models::BuildingModeModel> _buildingModeModel;
    Injected<Models::BuildingHotBarModel> _buildingHotBarModel;
    Injected<Models::TutorialModel> _tutorialModel;
    Injected<Models::PlayerMovementModel> _playerMovementModel;
};
REGISTER_TYPE(ConstructionTutorialViewController)
} // namespace Game::Views

namespace Game::Controllers
{
// Shows the view of this lesson when the player comes to the house.
class TutorialConstructionController : public ViewEnableController<Views::ConstructionTutorialView>
{
public:
    void Enable() override
    {
        Listen(_tutorialHouseModel->OnPlayerEnterConstructionZone, &TutorialConstructionController::OnEnter);
    }
    void Disable() override
    {
        // The view controller leaves building mode on when it hides its view, so it is ended here
        // with the lesson.
        _buildingModeModel->SetBuildingActive(false);
        Hide();
    }

protected:
    // The word enum is needed because the method has the same name as the type and hides it.
    // Before the :: only types and namespaces are looked up, so the value needs no such help.
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::ConstructionTutorialConfig; }
    bool IsCanShow() const override { return _canShow; }

private:
    void OnEnter()
    {
        // Must be set before the update, which asks IsCanShow(). It isn't cleared again here, so
        // the view may also be shown after the first arrival.
        _canShow = true;
        UpdateViewVisible();
    }

    bool _canShow = false;
    Injected<Models::TutorialHouseModel> _tutorialHouseModel;
    Injected<Models::BuildingModeModel> _buildingModeModel;
};
REGISTER_TYPE(TutorialConstructionController)

// Hides the usual button for building. At the place for the first house, a popup with its own button appears instead.
class OpenConstructionTutorialController : public ViewEnableController<Views::ConstructionInfoPopupView>
{
public:
    void Enable() override
    {
        // Applies from Enable on, before the player reaches the place. Disable gives the button
        // back even if the popup was never used.
        _buildingModeModel->SetHideSwitchButton(true);
        Listen(
            _openConstructionTutorialModel->OnPlayerEnterConstructionZone,
            &OpenConstructionTutorialController::UpdateViewVisible);
    }
    void Disable() override
    {
        _buildingModeModel->SetHideSwitchButton(false);
        Hide();
    }

protected:
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::OpenConstructionButtonConfig; }
    // No condition is needed, as this class asks for an update only when the player enters the
    // zone.
    bool IsCanShow() const override { return true; }

private:
    Injected<Models::OpenConstructionTutorialModel> _openConstructionTutorialModel;
    Injected<Models::BuildingModeModel> _buildingModeModel;
};
REGISTER_TYPE(OpenConstructionTutorialController)
} // namespace Game::Controllers
