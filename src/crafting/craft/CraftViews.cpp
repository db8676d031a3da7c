/*
 * Turns plain data structs into what the craft window shows: sprites, texts, colours and objects
 * switched on or off. Each SetData fills one cell, storing its ids first so that a click handler
 * can tell which cell was tapped, then setting the visuals through ShowIcon and ShowText.
 * CraftView does the same for the buttons, costs and counters around the cells. Input goes the
 * other way: cells raise OnClick, and the Action methods named in Methods raise the window's
 * events. Nothing here decides whether a recipe can be crafted; that arrives ready in the flags.
 */
#include "crafting/craft/CraftViews.h"

#include "core/ids/ItemIDs.h"
#include "engine/scene/GameObject.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/hud/CommonViews.h"

namespace Game::Views
{
REGISTER_TYPE(CraftCellView)
REGISTER_TYPE(QueueCellView)
REGISTER_TYPE(ResourceCellView)
REGISTER_TYPE(CraftView)

namespace
{
// An empty name hides the image object and leaves its last sprite in place, unseen, until a real
// name comes.
void ShowIcon(const Ref<Image>& image, std::string_view sprite)
{
    image->GetGameObject().SetActive(!sprite.empty());
    if (!sprite.empty())
        image->SetSprite(sprite);
}

// Unlike the icon, the text is set even when it is empty, so the hidden label keeps nothing old.
void ShowText(const Ref<Label>& label, std::string_view text)
{
    label->GetGameObject().SetActive(!text.empty());
    label->SetText(text);
}
} // namespace

// Having exactly the needed amount counts as enough. With 3 of 4 the text 3/4 gets the colour
// bad-text; beside a locked recipe that becomes bad-text/0.5, and 5 of 4 there gets white/0.5.
std::string NeedText(int have, int need, bool isLocked)
{
    const bool isMissing = have < need;
    // Without markup the text keeps the label's own colour.
    if (!isMissing && !isLocked)
        return Text::Format("{0}/{1}", have, need);
    return Text::Format(
        "<color={0}{1}>{2}/{3}</color>", isMissing ? "bad-text" : "white", isLocked ? "/0.5" : "", have, need);
}

void CraftCellView::SetData(const CraftCellData& data)
{
    ItemId = data.ItemId;
    CellId = data.CellId;
    // Selecting a recipe brightens its icon and name even if it can't be crafted now.
    const bool isBright = data.IsActive || data.IsSelected;
    ShowIcon(_icon, data.Icon);
    // IsLocked picks the pair of colours and isBright picks one of the pair: a locked, selected
    // recipe gets _colorLocked, an unlocked one that is neither active nor selected gets
    // _colorDisabled.
    _icon->SetColor(
        data.IsLocked ? isBright ? _colorLocked : _colorLockedDisabled
        : isBright    ? _colorActive
                      : _colorDisabled);
    ShowText(_name, data.Name);
    _name->SetColor(isBright ? _nameColor : _nameColorDisabled);
    // Selection wins over epic, and epic over the plain colours. A selected epic recipe therefore
    // has the selected background and is still marked as epic by its border.
    _background->SetColor(
        data.IsSelected ? _backgroundColorSelected
        : data.IsEpic   ? data.IsActive ? _backgroundColorEpic : _backgroundColorEpicDisabled
        : data.IsActive ? _backgroundColor
                        : _backgroundColorDisabled);
    // The lock gives way to the feather, so the two are never shown together. The feather depends
    // on IsCanUnlock alone, so whoever fills the data must leave that flag false for a recipe that
    // is already studied.
    _lockIcon->SetActive(data.IsLocked && !data.IsCanUnlock);
    _featherIcon->SetActive(data.IsCanUnlock);
    _epicBorder->GetGameObject().SetActive(data.IsEpic);
    // This follows IsActive and not isBright, so selecting a recipe doesn't change its border
    // colour.
    _epicBorder->SetBorderColor(data.IsActive ? _epicBorderColor : _epicBorderColorDisabled);
    _selectionBorder->SetActive(data.IsSelected);
}

// The names are plain strings, so renaming a member doesn't change its entry; keep both in step by
// hand.
void CraftCellView::Describe(Fields& fields)
{
    fields("_background", _background);
    fields("_icon", _icon);
    fields("_name", _name);
    fields("_lockIcon", _lockIcon);
    fields("_featherIcon", _featherIcon);
    fields("_epicBorder", _epicBorder);
    fields("_selectionBorder", _selectionBorder);
    fields("_colorActive", _colorActive);
    fields("_colorDisabled", _colorDisabled);
    fields("_colorLocked", _colorLocked);
    fields("_colorLockedDisabled", _colorLockedDisabled);
    fields("_nameColor", _nameColor);
    fields("_nameColorDisabled", _nameColorDisabled);
    fields("_backgroundColor", _backgroundColor);
    fields("_backgroundColorDisabled", _backgroundColorDisabled);
    fields("_backgroundColorSelected", _backgroundColorSelected);
    fields("_backgroundColorEpic", _backgroundColorEpic);
    fields("_backgroundColorEpicDisabled", _backgroundColorEpicDisabled);
    fields("_epicBorderColor", _epicBorderColor);
    fields("_epicBorderColorDisabled", _epicBorderColorDisabled);
}

void QueueCellView::SetData(const QueueCellData& data)
{
    ItemId = data.ItemId;
    CellId = data.CellId;
    _selectionBorder->SetActive(data.IsSelected);
    // Selection hides the bought state: a selected slot that isn't bought still gets
    // _colorSelection.
    _background->SetColor(data.IsSelected ? _colorSelection : data.IsBought ? _colorDefault : _colorNotBought);
    _burnBorder->SetActive(data.isBurn);
    // The progress image is visible only while the item is being crafted; its colour and fill are
    // set regardless, so they are already right when it appears.
    _progressIcon->GetGameObject().SetActive(data.isBurn);
    _progressIcon->SetColor(data.isBoost ? _progressColorBoost : _progressColorDefault);
    // Progress is the share left, so the image empties as the work goes on: 0.25 means that three
    // quarters are done.
    _progressIcon->SetFillAmount(data.Progress);
    ShowIcon(_icon, data.ItemIcon);
    ShowText(_timeLeft, data.TimeLeft);
}

void QueueCellView::Describe(Fields& fields)
{
    fields("_background", _background);
    fields("_icon", _icon);
    fields("_progressIcon", _progressIcon);
    fields("_timeLeft", _timeLeft);
    fields("_burnBorder", _burnBorder);
    fields("_selectionBorder", _selectionBorder);
    fields("_colorDefault", _colorDefault);
    fields("_colorNotBought", _colorNotBought);
    fields("_colorSelection", _colorSelection);
    fields("_progressColorDefault", _progressColorDefault);
    fields("_progressColorBoost", _progressColorBoost);
}

// Default data gives a blank cell: icon, number and rarity marks are hidden and both ids are -1,
// but the cell's own object and its background stay.
void ResourceCellView::SetData(const ResourceCellData& data)
{
    ItemId = data.ItemId;
    CellId = data.CellId;
    ShowIcon(_icon, data.Icon);
    ShowText(_text, data.Message);
    // The icon is checked too, so that an empty cell shows no rarity mark whatever rarity its data
    // holds. Rarities other than Mid and Rare have no mark.
    _midRarity->SetActive(!data.Icon.empty() && data.ItemRarity == ItemRarity::Mid);
    _rareRarity->SetActive(!data.Icon.empty() && data.ItemRarity == ItemRarity::Rare);
    _selectionBorder->SetActive(data.IsSelected);
    // Selection comes before the component colour, as in the other cells.
    _background->SetColor(data.IsSelected ? _colorSelection : data.IsComponent ? _colorComponent : _colorDefault);
    _icon->SetColor(data.IsActive ? _colorActive : _colorPassive);
}

void ResourceCellView::Describe(Fields& fields)
{
    fields("_background", _background);
    fields("_icon", _icon);
    fields("_text", _text);
    fields("_selectionBorder", _selectionBorder);
    fields("_midRarity", _midRarity);
    fields("_rareRarity", _rareRarity);
    fields("_colorDefault", _colorDefault);
    fields("_colorSelection", _colorSelection);
    fields("_colorComponent", _colorComponent);
    fields("_colorActive", _colorActive);
    fields("_colorPassive", _colorPassive);
}

// Defined here because the header only declares DisablableButtonView, and this call needs the
// complete type.
Ref<GameObject> CraftView::CraftButton() const
{
    return _craftButton->GetGameObject();
}

namespace
{
// The refusal is handed over even while the button is hidden. Callers that omit it pass an empty
// one, which replaces whatever was set before.
void SetButton(DisablableButtonView& button, bool isVisible, const MaybeRefusal& refusal)
{
    button.GetGameObject().SetActive(isVisible);
    button.SetRefusal(refusal);
}
} // namespace

void CraftView::SetCraftButton(bool isVisible, const MaybeRefusal& refusal)
{
    SetButton(*_craftButton, isVisible, refusal);
}
void CraftView::SetStudyButton(bool isVisible, const MaybeRefusal& refusal)
{
    SetButton(*_studyButton, isVisible, refusal);
}
void CraftView::SetCancelButton(bool isVisible)
{
    _cancelButton->SetActive(isVisible);
}

// The same cost is written to all icons and labels in the two lists, so they can't show different
// prices.
void CraftView::SetStudyCost(std::string_view icon, int count, bool isEnough)
{
    for (const Ref<Image>& image : _studyCostIcons)
        image->SetSprite(icon);
    for (const Ref<Label>& label : _studyCostCounts)
        label->SetText(isEnough ? std::to_string(count) : "<color=bad>" + std::to_string(count) + "</color>");
}
// An empty text clears the label but, unlike ShowText, leaves its object active.
void CraftView::SetStudyNeeds(std::string_view text)
{
    _studyNeeds->SetText(text);
}

// This doesn't touch the resources, nor does SetIsVisibleResources touch the description; the
// caller has to switch both.
void CraftView::SetIsVisibleDescription(bool isVisible)
{
    _defaultDescription->SetActive(isVisible);
}
void CraftView::SetIsVisibleResources(bool isVisible)
{
    _resources->SetActive(isVisible);
}

// Recolours all categories, so the previous choice needs no memory: with index 1 of four, entry 1
// gets the selected colour and 0, 2 and 3 the default. An index outside the list, such as -1,
// highlights none.
void CraftView::SetCategory(int index)
{
    for (int i = 0; i < static_cast<int>(_categories.size()); ++i)
        _categories[static_cast<std::size_t>(i)]->SetColor(i == index ? _categoryColorSelected : _categoryColorDefault);
}

void CraftView::SetCoins(int coins)
{
    _coins->SetText(std::to_string(coins));
}
void CraftView::SetBluePrints(int bluePrints)
{
    _bluePrints->SetText(std::to_string(bluePrints));
}

// Nothing else in this class assigns these members, so a new reference needs an entry here as
// well.
void CraftView::Describe(Fields& fields)
{
    fields("_listContainer", _listContainer);
    fields("_addSlotContainer", _addSlotContainer);
    fields("_boostContainer", _boostContainer);
    fields("_descriptionContainer", _descriptionContainer);
    fields("_resourceCells", _resourceCells);
    fields("_queueCells", _queueCells);
    fields("_craftButton", _craftButton);
    fields("_studyButton", _studyButton);
    fields("_cancelButton", _cancelButton);
    fields("_defaultDescription", _defaultDescription);
    fields("_resources", _resources);
    fields("_studyCostIcons", _studyCostIcons);
    fields("_studyCostCounts", _studyCostCounts);
    fields("_studyNeeds", _studyNeeds);
    fields("_categories", _categories);
    fields("_categoryColorSelected", _categoryColorSelected);
    fields("_categoryColorDefault", _categoryColorDefault);
    fields("_coins", _coins);
    fields("_bluePrints", _bluePrints);
}

// Static methods don't override, so the base list has to be added explicitly. Each action only
// raises the matching event.
void CraftView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("ActionClose", &CraftView::ActionClose);
    list("ActionCraft", &CraftView::ActionCraft);
    list("ActionCancel", &CraftView::ActionCancel);
    list("ActionAddCoins", &CraftView::ActionAddCoins);
    list("ActionStudy", &CraftView::ActionStudy);
    list("ActionClickCategory", &CraftView::ActionClickCategory);
}
} // namespace Game::Views
