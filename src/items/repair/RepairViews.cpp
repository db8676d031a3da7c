/*
 * Passes texts, visibility and refusals on to the widgets of the repair popup and of the hot bar's
 * repair button, and pairs their fields and click methods with names. The setters keep nothing
 * themselves: they act on the referenced objects at once and without a null check, so the fields
 * must be filled before the first call. Clicks go the other way, from a listed method to the event
 * that it raises.
 */
#include "items/repair/RepairViews.h"

#include "engine/scene/GameObject.h"
#include "engine/ui/Label.h"
#include "ui/hud/CommonViews.h"

namespace Game::Views
{
REGISTER_TYPE(RepairView)
REGISTER_TYPE(HotBarRepairingContainerView)
REGISTER_TYPE(HotRepairingView)

void RepairView::SetTextTitleRepair(std::string_view text)
{
    _titleRepair->SetText(text);
}
void RepairView::SetTextTitlePart(std::string_view text)
{
    _titlePart->SetText(text);
}
void RepairView::SetTextButtonReapirTitle(std::string_view text)
{
    _repairButton->SetText(text);
}
void RepairView::SetTextButtonReapirGoldTitle(std::string_view text)
{
    _buttonRepairGoldTitle->SetText(text);
}
void RepairView::SetInfo(std::string_view text)
{
    _infoTitle->SetText(text);
}
void RepairView::SetCountText(std::string_view text)
{
    _countCoinsText->SetText(text);
}
void RepairView::SetCountVisible(bool isVisible)
{
    // A label is a component, so its game object is switched here; the icons below are game
    // objects already.
    _countCoinsText->GetGameObject().SetActive(isVisible);
}
void RepairView::SetWatchIconVisible(bool isVisible)
{
    _watchIcon->SetActive(isVisible);
}
void RepairView::SetGoldIconVisible(bool isVisible)
{
    _goldIcon->SetActive(isVisible);
}
void RepairView::SetRepairResourcesPartVisible(bool isVisible)
{
    // The three objects form one section and are switched together, or the button could stay on
    // screen without its prices.
    for (const auto& part : {_repairResourcesCellsObject, _repairResourcesLineObject, _repairResourcesButtonObject})
        part->SetActive(isVisible);
}
void RepairView::SetRefusal(const MaybeRefusal& refusal)
{
    // Reaches the button for materials alone, so a refusal doesn't touch the repair for gold.
    _repairButton->SetRefusal(refusal);
}

void RepairView::Describe(Fields& fields)
{
    fields("_titleRepair", _titleRepair);
    fields("_buttonRepairGoldTitle", _buttonRepairGoldTitle);
    fields("_titlePart", _titlePart);
    fields("_infoTitle", _infoTitle);
    fields("_countCoinsText", _countCoinsText);
    fields("_resourceCellViews", _resourceCellViews);
    fields("_repairButton", _repairButton);
    fields("_watchIcon", _watchIcon);
    fields("_goldIcon", _goldIcon);
    fields("_repairResourcesCellsObject", _repairResourcesCellsObject);
    fields("_repairResourcesLineObject", _repairResourcesLineObject);
    fields("_repairResourcesButtonObject", _repairResourcesButtonObject);
}

void RepairView::Methods(MethodList& list)
{
    // The base class adds its names first; without this call the view would lose them.
    ViewBase::Methods(list);
    list("Close", &RepairView::Close);
    list("RepairWatch", &RepairView::RepairWatch);
    list("RepairGold", &RepairView::RepairGold);
}

void HotRepairingView::SetCountText(std::string_view text)
{
    _countCoinsText->SetText(text);
}

void HotRepairingView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("Click", &HotRepairingView::Click);
}
} // namespace Game::Views
