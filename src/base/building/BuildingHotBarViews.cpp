/*
 * Puts the data handed over by the controllers into images, labels and scene objects, and passes
 * input back as events. The views hold no rules of the game: they don't know the models, and a
 * cell is known by the ids that SetData stores in it. Describe and Methods list fields and
 * handlers under names written as strings, which don't follow when a member is renamed.
 */
#include "base/building/BuildingHotBarViews.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Game::Views
{
REGISTER_TYPE(BuildingCellOptionView)
REGISTER_TYPE(BuildingCellView)
REGISTER_TYPE(BuildingHotBarView)
REGISTER_TYPE(BuildingSwitchButtonView)

void BuildingCellBase::SetData(const BuildingCellData& data)
{
    CellID = data.CellID;
    CategoryCellID = data.CategoryCellID;
    SetItemIcon(data.Icon);
    // IsActive is false by default, so data that leaves it out hides the cell.
    SetIsVisible(data.IsActive);
    SetIsVisibleSelectionBorder(data.IsSelected);
}

void BuildingCellBase::SetItemIcon(std::string_view icon)
{
    _itemIcon->SetSprite(icon);
}

void BuildingCellBase::Describe(Fields& fields)
{
    fields("_itemIcon", _itemIcon);
    fields("_selectionBorderObject", _selectionBorderObject);
}

void BuildingCellOptionView::Methods(MethodList& list)
{
    Component::Methods(list);
    list("Click", &BuildingCellOptionView::Click);
}

void BuildingCellView::SetInteractable(bool isInteractable)
{
    // A disabled cell stays visible at half opacity. The interactable flag matters beyond the
    // pointer, since the hot bar's controller checks it before it accepts a key.
    _canvasGroup->SetAlpha(isInteractable ? 1 : 0.5f);
    _canvasGroup->SetInteractable(isInteractable);
    _canvasGroup->SetBlocksRaycasts(isInteractable);
}

void BuildingCellView::Describe(Fields& fields)
{
    // Without the call to the base, the icon and the selection border would be missing from the
    // described fields.
    BuildingCellBase::Describe(fields);
    fields("_cellsHolder", _cellsHolder);
    fields("_canvasGroup", _canvasGroup);
}

void BuildingCellView::Methods(MethodList& list)
{
    Component::Methods(list);
    list("OnHold", &BuildingCellView::OnHold);
}

void BuildingHotBarView::SetNameText(std::string_view name)
{
    _nameText->SetText(name);
}

void BuildingHotBarView::SetSourceText(std::string_view text)
{
    // An empty text switches off the whole object, so a caller clears the line by passing nothing.
    _sourceText->GetGameObject().SetActive(!text.empty());
    _sourceText->SetText(text);
}

void BuildingHotBarView::SetHintText(std::string_view text)
{
    _hintText->SetText(text);
}

void BuildingHotBarView::Describe(Fields& fields)
{
    fields("_hintText", _hintText);
    fields("_sourceText", _sourceText);
    fields("_cells", _cells);
    fields("_optionTemplate", _optionTemplate);
    fields("_costs", _costs);
    fields("_nameObject", _nameObject);
    fields("_nameText", _nameText);
}

// The view doesn't remember the mode, so the caller must pass it after each change.
void BuildingSwitchButtonView::SetBuildingEnabled(bool isEnabled)
{
    _buttonImage->SetSprite(isEnabled ? _buildingEnableSprite : _buildingDisableSprite);
    _closeImage->SetActive(isEnabled);
}

void BuildingSwitchButtonView::Describe(Fields& fields)
{
    fields("_buildingEnableSprite", _buildingEnableSprite);
    fields("_buildingDisableSprite", _buildingDisableSprite);
    fields("_buttonImage", _buttonImage);
    fields("_closeImage", _closeImage);
}

void BuildingSwitchButtonView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("Click", &BuildingSwitchButtonView::Click);
}
} // namespace Game::Views
