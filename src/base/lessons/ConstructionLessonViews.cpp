/*
 * Shows the texts and markers of the building lesson and passes taps on as events. The popup only
 * holds labels and a button event; its controller fills in the texts, keeps the player still while
 * it is shown, and switches building mode on when the button is pressed. The tutorial view shows
 * one marker at a time and leaves it to whoever listens to its events to choose the next.
 */
#include "base/lessons/ConstructionLessonViews.h"

#include "base/building/BuildingModeModel.h"
#include "control/player/PlayerMovementModel.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/Label.h"
#include "ui/audio/AudioSystem.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Views
{
REGISTER_TYPE(ConstructionInfoPopupView)
REGISTER_TYPE(ConstructionTutorialView)

void ConstructionInfoPopupView::SetTextBuilding(std::string_view text)
{
    _buildingText->SetText(text);
}

void ConstructionInfoPopupView::SetTextDescription(std::string_view text)
{
    _descriptionText->SetText(text);
}

void ConstructionInfoPopupView::Describe(Fields& fields)
{
    fields("_buildingText", _buildingText);
    fields("_descriptionText", _descriptionText);
}

// Lists the button's handler by name beside those of the base. The handler raises
// OnBuildingButton, to which the controller listens.
void ConstructionInfoPopupView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("ActionBuilding", &ConstructionInfoPopupView::ActionBuilding);
}

// Sets all markers each time, so it needn't know which was shown before. The marker must be one of
// these objects, or none stays visible.
void ConstructionTutorialView::ShowOnly(const Ref<GameObject>& marker)
{
    for (const Ref<GameObject>& other : {_foundationStep, _wallsStep, _roofStep})
        other->SetActive(other == marker);
    // The list may hold any number of door markers, while there are labels for just two.
    for (const Ref<GameObject>& other : _doorSteps)
        other->SetActive(other == marker);
}

void ConstructionTutorialView::SetTextFoundation(std::string_view text)
{
    _foundationText->SetText(text);
}
void ConstructionTutorialView::SetTextWalls(std::string_view text)
{
    _wallsText->SetText(text);
}
void ConstructionTutorialView::SetTextRoof(std::string_view text)
{
    _roofText->SetText(text);
}
void ConstructionTutorialView::SetTextDoor1(std::string_view text)
{
    _doorText1->SetText(text);
}
void ConstructionTutorialView::SetTextDoor2(std::string_view text)
{
    _doorText2->SetText(text);
}

// The base describes its own fields first; leaving out that call would drop them from this view.
void ConstructionTutorialView::Describe(Fields& fields)
{
    ViewAnimateBase::Describe(fields);
    fields("_foundationStep", _foundationStep);
    fields("_wallsStep", _wallsStep);
    fields("_roofStep", _roofStep);
    fields("_doorSteps", _doorSteps);
    fields("_foundationText", _foundationText);
    fields("_wallsText", _wallsText);
    fields("_roofText", _roofText);
    fields("_doorText1", _doorText1);
    fields("_doorText2", _doorText2);
}

void ConstructionTutorialView::Methods(MethodList& list)
{
    ViewAnimateBase::Methods(list);
    list("Click", &ConstructionTutorialView::Click);
    list("Hold", &ConstructionTutorialView::Hold);
}

// Its button begins building. The player stands still until then.
class OpenConstructionViewController : public ViewControllerBase<ConstructionInfoPopupView>
{
protected:
    // SetTexts is called once by hand, as the event only tells of later changes of language.
    void Show() override
    {
        Listen(_localizationModel->OnChangeLanguage, &OpenConstructionViewController::SetTexts);
        Listen(View()->OnBuildingButton, &OpenConstructionViewController::Build);
        SetTexts();
        _playerMovementModel->SetBlockPlayerMovement(true);
    }
    // Undoes the block from Show. Without this the player couldn't walk after the popup has gone.
    void Hide() override { _playerMovementModel->SetBlockPlayerMovement(false); }

private:
    void SetTexts()
    {
        View()->SetTextBuilding(_localizationModel->GetString(LocalizationKeyID::Tutorial_UI_ConstructionButton));
        View()->SetTextDescription(_localizationModel->GetString(LocalizationKeyID::Tutorial_UI_UseConstruction));
    }
    // Doesn't free the player itself: that is left to Hide, so that closing the view is the one
    // place where it happens.
    void Build()
    {
        _audioSystem->PlayOnce(AudioID::PickUp);
        _buildingModeModel->SetBuildingActive(true);
        _buildingModeModel->HighlightPlaceButton(true);
        _buildingModeModel->SetHideSwitchButton(false);
        _viewsSystem->Hide(View());
    }

    Injected<Models::LocalizationModel> _localizationModel;
    Injected<Models::PlayerMovementModel> _playerMovementModel;
    Injected<Models::BuildingModeModel> _buildingModeModel;
    Injected<AudioSystem> _audioSystem;
    Injected<ViewsSystem> _viewsSystem;
};
REGISTER_TYPE(OpenConstructionViewController)
} // namespace Game::Views
