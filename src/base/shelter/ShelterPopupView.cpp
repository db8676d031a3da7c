/*
 * Passes finished texts and flags on to the widgets of the shelter's window and decides nothing
 * itself. ShelterPopupViewController supplies the values and listens to the events that the
 * window's actions send back.
 */
#include "base/shelter/ShelterPopupView.h"

#include "engine/scene/GameObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"

namespace Game::Views
{
REGISTER_TYPE(ShelterPopupView)

void ShelterPopupView::SetIsVisibleSkeletonAttackPanel(bool isVisible)
{
    _skeletonsAttackObject->SetActive(isVisible);
}
void ShelterPopupView::SetCanBuy(bool canBuy)
{
    // Only the alpha changes here. A press on the pale button still counts, and the controller's
    // Buy then tells what is missing.
    _buyButtonObject->SetAlpha(canBuy ? 1 : 0.45f);
}
void ShelterPopupView::SetIsVisibleBuyPanel(bool isVisible)
{
    _buyPanelObject->SetActive(isVisible);
}
void ShelterPopupView::SetIsVisiableSelectedResourceDescription(bool isVisible)
{
    // This switches the label's whole object. Its text has a separate setter, which the controller
    // calls even while the label is hidden.
    _selectedResourceDescription->GetGameObject().SetActive(isVisible);
}
void ShelterPopupView::SetShipLevelText(std::string_view text)
{
    _shipLevelText->SetText(text);
}
void ShelterPopupView::SetTextBuildButton(std::string_view text)
{
    _buildButtonText->SetText(text);
}
void ShelterPopupView::SetTextDescriptionName(std::string_view text)
{
    _descriptionNameText->SetText(text);
}
void ShelterPopupView::SetTextDescription(std::string_view text)
{
    _descriptionText->SetText(text);
}
void ShelterPopupView::SetAttackWarningText(std::string_view text)
{
    _attackWarningText->SetText(text);
}
void ShelterPopupView::SetSelectedResourceDescription(std::string_view text)
{
    _selectedResourceDescription->SetText(text);
}

void ShelterPopupView::Describe(Fields& fields)
{
    fields("_buyPanelObject", _buyPanelObject);
    fields("_skeletonsAttackObject", _skeletonsAttackObject);
    fields("_buyButtonObject", _buyButtonObject);
    fields("_shipLevelText", _shipLevelText);
    fields("_descriptionNameText", _descriptionNameText);
    fields("_descriptionText", _descriptionText);
    fields("_attackWarningText", _attackWarningText);
    fields("_buildButtonText", _buildButtonText);
    fields("_resourceCells", _resourceCells);
    fields("_questItemCells", _questItemCells);
    fields("_selectedResourceDescription", _selectedResourceDescription);
}

void ShelterPopupView::Methods(MethodList& list)
{
    // This static method hides the one of ViewBase, so the base's entries have to be added
    // explicitly.
    ViewBase::Methods(list);
    list("ActionBuy", &ShelterPopupView::ActionBuy);
    // Back isn't listed, as it is reached through IBackView; it sends the same OnClose.
    list("ActionClose", &ShelterPopupView::ActionClose);
}
} // namespace Game::Views
