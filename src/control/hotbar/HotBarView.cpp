/*
 * Fills the cells of the hot bar from plain data. SetData is the full refresh of a cell: each
 * optional value that is absent hides its part, and each that is present shows it. Selection,
 * Deselection and SetAsPassive change parts of a cell without new data, so the next SetData
 * overrides what they set.
 */
#include "control/hotbar/HotBarView.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Game::Views
{
REGISTER_TYPE(HotBarCellView)
REGISTER_TYPE(HotBarView)

namespace
{
// A share of 0 isn't the same as none: 0 shows the object with an empty image, while an absent one
// hides the object and leaves the fill as it was.
void ShowShare(const Ref<GameObject>& object, const Ref<Image>& image, const std::optional<float>& share)
{
    object->SetActive(share.has_value());
    if (share)
        image->SetFillAmount(*share);
}
} // namespace

void HotBarCellView::SetData(const HotBarCellData& data)
{
    Id = data.Id;
    _selectionBorderObject->SetActive(data.IsVisibleBorder);

    // The sprite and colour are set just for a cell with an icon; an empty name hides the image,
    // which keeps its last sprite.
    const bool hasIcon = !data.Icon.empty();
    _itemIcon->GetGameObject().SetActive(hasIcon);
    if (hasIcon)
    {
        _itemIcon->SetSprite(data.Icon);
        _itemIcon->SetColor(data.IsDisable ? _ItemIconColorConsumeOther : _itemIconColorDefault);
    }
    _counter->GetGameObject().SetActive(data.Count.has_value());
    if (data.Count)
        _counter->SetText(std::to_string(*data.Count));
    SetDurability(data.Durability);
    ShowShare(_sipsObject, _sipsAmount, data.Sips);
    ShowShare(_progressIcon->GetGameObject(), _progressIcon, data.ProgressConsumable);
    ShowShare(_repairingProgressIcon->GetGameObject(), _repairingProgressIcon, data.ProgressRepairing);
}

void HotBarCellView::SetDurability(const std::optional<float>& durability)
{
    // Absent durability isn't broken: it hides both the bar and the broken icon. At 0 or below,
    // the bar gets brokenFillAmount in place of the real share, so with the default 0.05 a sliver
    // remains to carry the broken colour. A durability of 0.02 still counts as working and fills
    // less than that.
    const bool isBroken = durability && *durability <= 0;
    ShowShare(_durabilityObject, _durabilityAmount, isBroken ? brokenFillAmount : durability);
    _durabilityAmount->SetColor(isBroken ? _itemDurabilityBrokenColor : _itemDurabilityWorkingColor);
    _brokenIconObject->SetActive(isBroken);
}

void HotBarCellView::Selection()
{
    _selectionBorderObject->SetActive(true);
}

void HotBarCellView::Deselection()
{
    _selectionBorderObject->SetActive(false);
}

void HotBarCellView::SetAsPassive()
{
    Id = 0;
    _itemIcon->GetGameObject().SetActive(false);
    _counter->GetGameObject().SetActive(false);
    SetDurability({});
    Deselection();
}

void HotBarCellView::Describe(Fields& fields)
{
    fields("brokenFillAmount", brokenFillAmount);
    fields("_itemIcon", _itemIcon);
    fields("_durabilityObject", _durabilityObject);
    fields("_durabilityAmount", _durabilityAmount);
    fields("_brokenIconObject", _brokenIconObject);
    fields("_sipsObject", _sipsObject);
    fields("_sipsAmount", _sipsAmount);
    fields("_selectionBorderObject", _selectionBorderObject);
    fields("_counter", _counter);
    fields("_progressIcon", _progressIcon);
    fields("_repairingProgressIcon", _repairingProgressIcon);
    fields("_itemIconColorDefault", _itemIconColorDefault);
    fields("_ItemIconColorConsumeOther", _ItemIconColorConsumeOther);
    fields("_itemDurabilityWorkingColor", _itemDurabilityWorkingColor);
    fields("_itemDurabilityBrokenColor", _itemDurabilityBrokenColor);
}
} // namespace Game::Views
