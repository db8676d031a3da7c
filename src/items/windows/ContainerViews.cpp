/*
 * Passes data between the item windows and their widgets: setters push texts, sprites, visibility
 * and refusals into referenced objects, and the Action functions raise events for a controller to
 * answer. Describe ties the private references to string names, and Methods does the same for the
 * Action functions. The windows extend the shared ContainerWindowView, so their own lists have to
 * start from its list. No rules about items are decided here; the equipment part merely reacts to
 * its own cells by switching the outline of an empty slot.
 */
#include "items/windows/ContainerViews.h"

#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollRect.h"
#include "ui/hud/CommonViews.h"

namespace Game::Views
{
// ContainerWindowView has no entry, since it serves as the base of the two windows at the end of
// this list.
REGISTER_TYPE(InventoryMainView)
REGISTER_TYPE(InventoryEquipmentView)
REGISTER_TYPE(InventoryPlayerDataView)
REGISTER_TYPE(InventoryLootSectionView)
REGISTER_TYPE(InventoryPlayerView)
REGISTER_TYPE(InventoryLootView)

float InventoryMainView::ScrollValue() const
{
    // ActionScrollChanged reads the position here when it raises OnScrollChanged, so listeners get
    // the scrollbar's value at that moment.
    return _scrollbar->Value();
}

void InventoryMainView::SetCoins(std::string_view text)
{
    _coinsValue->SetText(text);
}
void InventoryMainView::SetBluePrints(std::string_view text)
{
    // A window without this label ignores the text.
    if (_blueprintsValue)
        _blueprintsValue->SetText(text);
}
void InventoryMainView::SetTextInventoryTitle(std::string_view text)
{
    _inventoryTitle->SetText(text);
}
// The refusal is handed on whole, so the state of the button and the reason for it can't disagree.
void InventoryMainView::SetIsActiveApplyButton(const MaybeRefusal& refusal)
{
    _applyButton->SetRefusal(refusal);
}
void InventoryMainView::SetIsActiveRepairButton(const MaybeRefusal& refusal)
{
    _repairButton->SetRefusal(refusal);
}
void InventoryMainView::SetIsActiveDivideButton(const MaybeRefusal& refusal)
{
    _divideButton->SetRefusal(refusal);
}
void InventoryMainView::SetIsActiveTrashButton(const MaybeRefusal& refusal)
{
    _trashButton->SetRefusal(refusal);
}
void InventoryMainView::SetIsActiveTopFade(bool isActive)
{
    _topFade->SetActive(isActive);
}
void InventoryMainView::SetIsActiveBottomFade(bool isActive)
{
    _bottomFade->SetActive(isActive);
}

// The names are plain strings, so the compiler doesn't notice when a member is renamed and its
// string is not.
void InventoryMainView::Describe(Fields& fields)
{
    fields("_applyButton", _applyButton);
    fields("_repairButton", _repairButton);
    fields("_divideButton", _divideButton);
    fields("_trashButton", _trashButton);
    fields("_inventoryCells", _inventoryCells);
    fields("_coinsValue", _coinsValue);
    fields("_blueprintsValue", _blueprintsValue);
    fields("_inventoryTitle", _inventoryTitle);
    fields("_containersUnlockSlot", _containersUnlockSlot);
    fields("_topFade", _topFade);
    fields("_bottomFade", _bottomFade);
    fields("_scrollbar", _scrollbar);
    fields("_scrollRect", _scrollRect);
}

void InventoryMainView::Methods(MethodList& list)
{
    // Methods is static and can't be overridden, so the base's list has to be added by an explicit
    // call.
    Component::Methods(list);
    list("ActionApplyItem", &InventoryMainView::ActionApplyItem);
    list("ActionDivideItems", &InventoryMainView::ActionDivideItems);
    list("ActionAutoStackItems", &InventoryMainView::ActionAutoStackItems);
    list("ActionTrash", &InventoryMainView::ActionTrash);
    list("ActionAddCoins", &InventoryMainView::ActionAddCoins);
    list("ActionRepairItem", &InventoryMainView::ActionRepairItem);
    list("ActionScrollChanged", &InventoryMainView::ActionScrollChanged);
}

// This only subscribes. An outline is first switched when its cell raises OnDataChanged.
void InventoryEquipmentView::OnEnable()
{
    for (const Ref<CellView>& cell : _equipmentCells)
        Listen(cell->OnDataChanged, &InventoryEquipmentView::ShowDarkIcon);
}

void InventoryEquipmentView::ShowDarkIcon(CellView&, const CellData& data)
{
    // The slot comes from the data, not from the cell's position in the list. The cast turns a
    // negative Id into a huge number, so one comparison rejects both ends: with five icons, 0 to 4
    // pass, while -1 and 5 are ignored.
    if (const auto slot = static_cast<std::size_t>(data.Id); slot < _equipmentCellDarkIcons.size())
        _equipmentCellDarkIcons[slot]->SetActive(data.Icon.empty());
}

void InventoryEquipmentView::Describe(Fields& fields)
{
    fields("_equipmentCells", _equipmentCells);
    fields("_equipmentCellDarkIcons", _equipmentCellDarkIcons);
}

namespace
{
// The slash belongs to the second label, so 75 of 100 is written as "75" and "/100". Two labels
// let the current value change its size alone. Neither number is clamped.
void SetValues(const Ref<Label>& value, const Ref<Label>& maxValue, int current, int max)
{
    value->SetText(Text::Format("{0}", current));
    maxValue->SetText(Text::Format("/{0}", max));
}
} // namespace

void InventoryPlayerDataView::SetHealth(int current, int max)
{
    SetValues(_heathValue, _healthValueMax, current, max);
}
void InventoryPlayerDataView::SetEat(int current, int max)
{
    SetValues(_eatValue, _eatValueMax, current, max);
}
void InventoryPlayerDataView::SetWater(int current, int max)
{
    SetValues(_waterValue, _waterValueMax, current, max);
}
// Only the current value is resized; the label with the maximum keeps its size. The same holds for
// food and water.
void InventoryPlayerDataView::SetHealthSize(int size)
{
    _heathValue->SetFontSize(static_cast<float>(size));
}
void InventoryPlayerDataView::SetEatSize(int size)
{
    _eatValue->SetFontSize(static_cast<float>(size));
}
void InventoryPlayerDataView::SetWaterSize(int size)
{
    _waterValue->SetFontSize(static_cast<float>(size));
}
void InventoryPlayerDataView::SetImagePlayer(std::string_view sprite)
{
    _playerImage->SetSprite(sprite);
}
void InventoryPlayerDataView::SetNamePlayer(std::string_view name)
{
    _playerName->SetText(name);
}
void InventoryPlayerDataView::SetEmptyDescriptionVisible(bool isVisible)
{
    _emptyDescription->SetActive(isVisible);
}

void InventoryPlayerDataView::Describe(Fields& fields)
{
    fields("_heathValue", _heathValue);
    fields("_healthValueMax", _healthValueMax);
    fields("_eatValue", _eatValue);
    fields("_eatValueMax", _eatValueMax);
    fields("_waterValue", _waterValue);
    fields("_waterValueMax", _waterValueMax);
    fields("_playerImage", _playerImage);
    fields("_playerName", _playerName);
    fields("_container", _container);
    fields("_emptyDescription", _emptyDescription);
}

void InventoryLootSectionView::SetIsVisibleTakeButton(const MaybeRefusal& refusal)
{
    _takeButton->SetRefusal(refusal);
}
void InventoryLootSectionView::SetIsVisibleTakeAllButton(const MaybeRefusal& refusal)
{
    _takeAllButton->SetRefusal(refusal);
}
void InventoryLootSectionView::SetTextLootBoxTitle(std::string_view text)
{
    _lootBoxTitle->SetText(text);
}
void InventoryLootSectionView::SetEmptyDescriptionVisible(bool isVisible)
{
    _emptyDescription->SetActive(isVisible);
}

void InventoryLootSectionView::Describe(Fields& fields)
{
    fields("_takeAllButton", _takeAllButton);
    fields("_takeButton", _takeButton);
    fields("_container", _container);
    fields("_lootCells", _lootCells);
    fields("_containerExpandLootCell", _containerExpandLootCell);
    fields("_lootBoxTitle", _lootBoxTitle);
    fields("_emptyDescription", _emptyDescription);
}

void InventoryLootSectionView::Methods(MethodList& list)
{
    Component::Methods(list);
    list("ActionTakeAll", &InventoryLootSectionView::ActionTakeAll);
    list("ActionTake", &InventoryLootSectionView::ActionTake);
}

void ContainerWindowView::SetIsVisibleDragAndDrop(bool isVisible)
{
    _dragAndDrop->SetActive(isVisible);
    // The refused mark is cleared on showing and on hiding, so a new drag can't start with the
    // mark of the last one. A caller that wants the mark must set it after this call.
    SetDragAndDropRefused(false);
}
void ContainerWindowView::SetDragAndDropIcon(std::string_view sprite)
{
    _dragAndDropIcon->SetSprite(sprite);
}
void ContainerWindowView::SetDragAndDropPosition(Vector2 position)
{
    Transform& transform = _dragAndDrop->GetTransform();
    // Only x and y follow the pointer. The old z is kept, so the icon stays at its depth: (120,
    // 80) with a z of 5 gives (120, 80, 5).
    transform.SetPosition({position, transform.Position().z});
}
void ContainerWindowView::SetDragAndDropRefused(bool isRefused)
{
    _dragAndDropRefused->SetActive(isRefused);
}

void ContainerWindowView::Describe(Fields& fields)
{
    fields("_inventoryMain", _inventoryMain);
    fields("_inventoryHotBar", _inventoryHotBar);
    fields("_dragAndDrop", _dragAndDrop);
    fields("_dragAndDropIcon", _dragAndDropIcon);
    fields("_dragAndDropRefused", _dragAndDropRefused);
}

void ContainerWindowView::Methods(MethodList& list)
{
    // The list of ViewBase comes first for the same reason as in the main inventory: a static
    // function doesn't inherit its entries.
    ViewBase::Methods(list);
    list("ActionClose", &ContainerWindowView::ActionClose);
}

void InventoryPlayerView::Describe(Fields& fields)
{
    // This override replaces the base's version, so without the call the inventory, the hot bar
    // and the drag icon would be missing from the fields.
    ContainerWindowView::Describe(fields);
    fields("_inventoryPlayerData", _inventoryPlayerData);
    fields("_inventoryEquipmentView", _inventoryEquipmentView);
}

void InventoryLootView::Describe(Fields& fields)
{
    // The shared fields are added here too, before the loot section.
    ContainerWindowView::Describe(fields);
    fields("_inventoryLootSection", _inventoryLootSection);
}
} // namespace Game::Views
