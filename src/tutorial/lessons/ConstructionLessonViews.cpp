/*
 * Holds the views of the building lesson and the controllers of its introductory popup. The popup
 * goes through fixed stages: a wait for reading, then OK, then the building button, which starts
 * building mode and closes the view. OpenConstructionViewController reuses these stages but goes
 * straight to the last one. The views themselves only switch objects and buttons; the order of the
 * stages is kept by the controllers.
 */
#include "tutorial/lessons/ConstructionLessonViews.h"

#include "base/building/BuildingModeModel.h"
#include "control/player/PlayerMovementModel.h"
#include "core/controllers/IController.h"
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/update/CoroutineModel.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/Selectable.h"
#include "ui/audio/AudioSystem.h"
#include "ui/hud/CommonViews.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Views
{
REGISTER_TYPE(ConstructionInfoPopupView)
REGISTER_TYPE(ConstructionTutorialView)

void ConstructionInfoPopupView::SetIsVisiblePopup(bool isVisible)
{
    // Affects only the _popup object. The view stays open, which Accept needs because the building
    // button comes next.
    _popup->SetActive(isVisible);
}

void ConstructionInfoPopupView::SetOkButtonInteractable(bool isInteractable)
{
    // The OK button gets a reason for refusing, whereas the building button below is simply made
    // non-interactive. An empty MaybeRefusal takes the reason away.
    _okButton->SetRefusal(isInteractable ? MaybeRefusal() : Refusal{"info", LocalizationKeyID::Why_ReadFirst});
}

void ConstructionInfoPopupView::SetBuildingButtonInteractable(bool isInteractable)
{
    _buildingButton->SetInteractable(isInteractable);
}

void ConstructionInfoPopupView::Describe(Fields& fields)
{
    fields("_okButton", _okButton);
    fields("_buildingButton", _buildingButton);
    fields("_popup", _popup);
}

void ConstructionInfoPopupView::Methods(MethodList& list)
{
    // Keeps the methods of the base class in the list, which this override would otherwise leave
    // out.
    ViewBase::Methods(list);
    list("ActionOK", &ConstructionInfoPopupView::ActionOK);
    list("ActionBuilding", &ConstructionInfoPopupView::ActionBuilding);
}

// Goes through all the markers, so the one shown before is hidden without having to be remembered.
// A marker that is in neither list would leave them all hidden.
void ConstructionTutorialView::ShowOnly(const Ref<GameObject>& marker)
{
    for (const Ref<GameObject>& other : {_foundationStep, _wallsStep, _roofStep})
        other->SetActive(other == marker);
    for (const Ref<GameObject>& other : _doorSteps)
        other->SetActive(other == marker);
}

void ConstructionTutorialView::Describe(Fields& fields)
{
    ViewAnimateBase::Describe(fields);
    fields("_foundationStep", _foundationStep);
    fields("_wallsStep", _wallsStep);
    fields("_roofStep", _roofStep);
    fields("_doorSteps", _doorSteps);
}

void ConstructionTutorialView::Methods(MethodList& list)
{
    ViewAnimateBase::Methods(list);
    list("Click", &ConstructionTutorialView::Click);
    list("Hold", &ConstructionTutorialView::Hold);
}

// Introduces building. After some seconds for reading, OK becomes available, and then the button that begins building.
class ConstructionInfoPopupViewController : public ViewControllerBase<ConstructionInfoPopupView>
{
protected:
    void Show() override
    {
        Listen(View()->OnOkButton, &ConstructionInfoPopupViewController::Accept);
        Listen(View()->OnBuildingButton, &ConstructionInfoPopupViewController::Build);
        View()->SetIsVisiblePopup(true);
        View()->SetOkButtonInteractable(false);
        View()->SetBuildingButtonInteractable(false);
        // Started after both buttons are locked. The number is kept so that Hide can stop the
        // wait; otherwise it could unlock OK on a view that is already hidden.
        _reading = _coroutineModel->InitCoroutine(WaitForReading());
    }
    void Hide() override { _coroutineModel->BreakeCoroutine(_reading); }

    // Also called by OpenConstructionViewController without a tap, so the sound plays there as
    // well.
    void Accept()
    {
        _audioSystem->PlayOnce(AudioID::PickUp);
        View()->SetIsVisiblePopup(false);
        View()->SetBuildingButtonInteractable(true);
    }

private:
    Routine WaitForReading()
    {
        // OK stays locked for five seconds after each showing.
        co_await RealSeconds(5);
        View()->SetOkButtonInteractable(true);
    }
    void Build()
    {
        _audioSystem->PlayOnce(AudioID::PickUp);
        _buildingModeModel->SetBuildingActive(true);
        _buildingModeModel->HighlightPlaceButton(true);
        // Brings back the usual button, which OpenConstructionTutorialController hides while it is
        // enabled.
        _buildingModeModel->SetHideSwitchButton(false);
        _viewsSystem->Hide(View());
    }

    Injected<Models::BuildingModeModel> _buildingModeModel;
    Injected<Models::CoroutineModel> _coroutineModel;
    Injected<AudioSystem> _audioSystem;
    Injected<ViewsSystem> _viewsSystem;
    int _reading = 0;
};
REGISTER_TYPE(ConstructionInfoPopupViewController)

// Starts with the button, as there is nothing to read. The player stands still until it is pressed.
class OpenConstructionViewController : public ConstructionInfoPopupViewController
{
protected:
    void Show() override
    {
        ConstructionInfoPopupViewController::Show();
        // Has to follow the base class's Show, which opens the popup and locks the building
        // button; in the other order it would undo this call. The wait for reading still runs, but
        // it only unlocks OK in the hidden popup.
        Accept();
        _playerMovementModel->SetBlockPlayerMovement(this, true);
    }
    void Hide() override
    {
        _playerMovementModel->SetBlockPlayerMovement(this, false);
        // Still needed here, as the base class started the wait and stops it in its own Hide.
        ConstructionInfoPopupViewController::Hide();
    }

private:
    Injected<Models::PlayerMovementModel> _playerMovementModel;
};
REGISTER_TYPE(OpenConstructionViewController)
} // namespace Game::Views

namespace Game::Controllers
{
// Meant to introduce building outside of the tutorial. The game doesn't do so yet.
class ConstructionInfoController : public Core::Controllers::Controller
{
};
REGISTER_TYPE(ConstructionInfoController)
} // namespace Game::Controllers
