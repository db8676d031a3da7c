/*
 * Draws cells from plain data: the caller fills a CellData or HotBarCellData, and SetData turns it
 * into icons, bars, colors and visible objects. Both kinds of cells share ShowItem, which sets
 * every indicator anew, so a cell can be reused for another item without traces of the last one.
 * Background, rarity, station progress and drop marks belong to CellView alone. The selection
 * border is not part of ShowItem; SetData, Selection, Deselection and HideItem set it.
 */
#include "items/windows/CellViews.h"

#include "core/ids/ItemIDs.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Game::Views
{
REGISTER_TYPE(CellView)
REGISTER_TYPE(HotBarCellView)
REGISTER_TYPE(HotBarView)
REGISTER_TYPE(InventoryHotBarView)

void CellViewBase::SetCount(std::string_view text)
{
    _counter->SetText(text);
}
void CellViewBase::SetItemIcon(std::string_view sprite)
{
    _itemIcon->SetSprite(sprite);
}
void CellViewBase::SetItemIconColor(const Color& color)
{
    _itemIcon->SetColor(color);
}
void CellViewBase::SetIsVisibleItemIcon(bool isVisible)
{
    _itemIconObject->SetActive(isVisible);
}
void CellViewBase::SetIsVisibleCounter(bool isVisible)
{
    _counterObject->SetActive(isVisible);
}
void CellViewBase::SetIsVisibleConsumeProgress(bool isVisible)
{
    _progressIconObject->SetActive(isVisible);
}
void CellViewBase::SetIsVisibleRepairingProgress(bool isVisible)
{
    _repairingProgressIconObject->SetActive(isVisible);
}
void CellViewBase::SetIsVisibleDurabitity(bool isVisible)
{
    _durabilityObject->SetActive(isVisible);
}
void CellViewBase::SetIsVisibleBroken(bool isVisible)
{
    _brokenIconObject->SetActive(isVisible);
}
void CellViewBase::SetIsVisibleSips(bool isVisible)
{
    _sipsObject->SetActive(isVisible);
}
void CellViewBase::SetIsVisibleSelectionBorder(bool isVisible)
{
    _selectionBorderObject->SetActive(isVisible);
}
void CellViewBase::SetAmountDurability(float amount)
{
    _durabilityAmount->SetFillAmount(amount);
}
void CellViewBase::SetAmountSips(float amount)
{
    _sipsAmount->SetFillAmount(amount);
}
void CellViewBase::SetAmountConsumeProgress(float amount)
{
    _progressIcon->SetFillAmount(amount);
}
void CellViewBase::SetAmountRepairingProgress(float amount)
{
    _repairingProgressIcon->SetFillAmount(amount);
}
void CellViewBase::SetColorDurability(const Color& color)
{
    _durabilityAmount->SetColor(color);
}

// An optional without a value hides its indicator. Each indicator is switched on or off on every
// call, since the cell may have shown a different item before.
void CellViewBase::ShowItem(const CellDataBase& data)
{
    Id = data.Id;
    SetIsVisibleItemIcon(!data.Icon.empty());
    // For an empty cell the old sprite and color stay set, but the icon's object is already
    // hidden.
    if (!data.Icon.empty())
    {
        SetItemIcon(data.Icon);
        SetItemIconColor(data.IsDisable ? _ItemIconColorCantConsume : _itemIconColorDefault);
    }
    // The counter depends on whether there is a value, not on its size: a count of 0 would show as
    // "0". Whoever fills the data decides when a count is left out.
    SetIsVisibleCounter(data.Count.has_value());
    if (data.Count)
        SetCount(std::to_string(*data.Count));
    ShowDurability(data.Durability);
    SetIsVisibleSips(data.Sips.has_value());
    // The bar is hidden when there is no value; the 0 just keeps an old fill from staying behind.
    // The same goes for the two progress bars below.
    SetAmountSips(data.Sips.value_or(0));
    SetIsVisibleConsumeProgress(data.ProgressConsumable.has_value());
    SetAmountConsumeProgress(data.ProgressConsumable.value_or(0));
    SetIsVisibleRepairingProgress(data.ProgressRepairing.has_value());
    SetAmountRepairingProgress(data.ProgressRepairing.value_or(0));
}

// Distinguishes three cases: no value hides the bar, a value above 0 fills it by that share, and 0
// or less means broken.
void CellViewBase::ShowDurability(const std::optional<float>& durability)
{
    const bool isBroken = durability && *durability <= 0;
    SetIsVisibleDurabitity(durability.has_value());
    // A broken item would have an empty bar, on which the broken color couldn't be seen, so it
    // gets a small fixed fill. With the default, 0 gives a fill of 0.05 in the broken color, while
    // 0.5 gives 0.5 in the working color.
    SetAmountDurability(isBroken ? brokenFillAmount : durability.value_or(0));
    SetColorDurability(isBroken ? _itemDurabilityBrokenColor : _itemDurabilityWorkingColor);
    SetIsVisibleBroken(isBroken);
}

void CellViewBase::HideItem()
{
    // Default data has no icon and no values, which hides all indicators and also sets Id back to
    // 0.
    ShowItem({});
    // ShowItem leaves the border alone, so it is removed here.
    SetIsVisibleSelectionBorder(false);
}

// The class doesn't assign its references itself; they are offered here by name. A new reference
// or adjustable color needs a line here as well.
void CellViewBase::Describe(Fields& fields)
{
    fields("brokenFillAmount", brokenFillAmount);
    fields("_itemIcon", _itemIcon);
    fields("_itemIconObject", _itemIconObject);
    fields("_durabilityObject", _durabilityObject);
    fields("_durabilityAmount", _durabilityAmount);
    fields("_brokenIconObject", _brokenIconObject);
    fields("_sipsObject", _sipsObject);
    fields("_sipsAmount", _sipsAmount);
    fields("_selectionBorderObject", _selectionBorderObject);
    fields("_counterObject", _counterObject);
    fields("_counter", _counter);
    fields("_progressIconObject", _progressIconObject);
    fields("_progressIcon", _progressIcon);
    fields("_repairingProgressIconObject", _repairingProgressIconObject);
    fields("_repairingProgressIcon", _repairingProgressIcon);
    fields("_itemIconColorDefault", _itemIconColorDefault);
    fields("_ItemIconColorCantConsume", _ItemIconColorCantConsume);
    fields("_itemDurabilityWorkingColor", _itemDurabilityWorkingColor);
    fields("_itemDurabilityBrokenColor", _itemDurabilityBrokenColor);
}

// Shows a cell that exists in the container and undoes SetAsPassive. It also removes a selection,
// so a cell that is to stay selected needs Selection again afterwards.
void CellView::SetData(const CellData& data)
{
    ContainerId = data.ContainerId;
    // Must be set before Deselection, which picks the background by it.
    IsComponent = data.IsComponent;
    _lockedObject->SetActive(false);
    Deselection(true);
    ShowItem(data);
    // An empty cell shows no rarity, whatever the data says. Only Rare and Mid have an icon; other
    // values hide both.
    SetIsVisibleRareRarityIcon(!data.Icon.empty() && data.ItemRarity == ItemRarity::Rare);
    SetIsVisibleMidRarityIcon(!data.Icon.empty() && data.ItemRarity == ItemRarity::Mid);
    SetProcess(data.ProcessAmount, data.IsBoost);
    // Comes last, so that listeners find the finished cell and can change its look, for example by
    // calling Selection.
    OnDataChanged(*this, data);
}

void CellView::Selection()
{
    SetIsVisibleSelectionBorder(true);
    SetBackgroundColor(_colorBackgroundSelection);
}

void CellView::Deselection(bool isActive)
{
    SetIsVisibleSelectionBorder(false);
    // Being inactive takes precedence: a component in an inactive cell gets the disabled
    // background, not the one for components.
    SetBackgroundColor(
        !isActive     ? _colorBackgroundDisable
        : IsComponent ? _colorBackgroundDefaultComponent
                      : _colorBackgroundDefault);
}

// ShowItem knows nothing of rarity, process, background and lock, so these are reset here one by
// one. OnDataChanged isn't raised.
void CellView::SetAsPassive()
{
    ContainerId = 0;
    HideItem();
    SetIsVisibleRareRarityIcon(false);
    SetIsVisibleMidRarityIcon(false);
    SetProcess({}, false);
    SetBackgroundColor(_colorBackgroundDisable);
    _lockedObject->SetActive(true);
}

void CellView::SetDropMark(DropMark mark)
{
    _acceptsObject->SetActive(mark == DropMark::Accepts);
    // Only a refusing cell turns pale. Accepts and None both restore full opacity, so None also
    // clears an earlier mark.
    _content->SetAlpha(mark == DropMark::Refuses ? 0.35f : 1);
}

void CellView::SetProcess(std::optional<float> remaining, bool isBoost)
{
    _processObject->SetActive(remaining.has_value());
    // The data holds what is left, but the bar shows what is done: 0.25 left gives a fill of 0.75.
    // Without a process the fill is 0 and the object is hidden.
    _processAmount->SetFillAmount(1 - remaining.value_or(1));
    _processAmount->SetColor(isBoost ? _colorProcessBoost : _colorProcessDefault);
}

void CellView::SetBackgroundColor(const Color& color)
{
    _background->SetColor(color);
}
void CellView::SetIsVisibleMidRarityIcon(bool isVisible)
{
    _midRarityIconObject->SetActive(isVisible);
}
void CellView::SetIsVisibleRareRarityIcon(bool isVisible)
{
    _rareRarityIconObject->SetActive(isVisible);
}

void CellView::Describe(Fields& fields)
{
    // This override replaces the one of the base class, so without this call the icon, counter and
    // bars would not be described.
    CellViewBase::Describe(fields);
    fields("_background", _background);
    fields("_processObject", _processObject);
    fields("_processAmount", _processAmount);
    fields("_midRarityIconObject", _midRarityIconObject);
    fields("_rareRarityIconObject", _rareRarityIconObject);
    fields("_lockedObject", _lockedObject);
    fields("_acceptsObject", _acceptsObject);
    fields("_content", _content);
    fields("_colorBackgroundDefault", _colorBackgroundDefault);
    fields("_colorBackgroundSelection", _colorBackgroundSelection);
    fields("_colorBackgroundDisable", _colorBackgroundDisable);
    fields("_colorBackgroundDefaultComponent", _colorBackgroundDefaultComponent);
    fields("_colorProcessDefault", _colorProcessDefault);
    fields("_colorProcessBoost", _colorProcessBoost);
}

void HotBarCellView::SetData(const HotBarCellData& data)
{
    // ShowItem doesn't touch the border, so the order of these two calls doesn't matter.
    SetIsVisibleSelectionBorder(data.IsVisibleBorder);
    ShowItem(data);
}
} // namespace Game::Views
