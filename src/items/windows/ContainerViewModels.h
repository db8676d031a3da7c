#pragma once

#include "core/ids/Ids.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"

// The selected, highlighted and dragged items of the item windows. Each kind of window has its own model.
namespace Game::Models
{
// A cell of a container, or none.
struct CellInfo
{
    ContainerID containerID = {};
    int cellId = -1;
    void Reset() { *this = {}; }
    bool Reseted() const { return cellId == -1; }
    bool operator==(const CellInfo&) const = default;
};

// The open window shows this state and provides its objects; drag and drop, and the tutorial, change the state.
class InventoryCellsViewModelBase : public Component
{
public:
    // Items with none of these properties are shown disabled, and can't be put into the window's own container.
    bool IsFiltered(const std::function<bool(const std::string&)>& hasProperty) const;

    CellInfo SelectedCell;
    CellInfo HighlightedCell;
    CellInfo HighlightedLast; // the one highlighted before
    void SelectCell(ContainerID containerID, int cellId);
    void RemoveSelectCell();
    void HighlightCell(ContainerID containerID, int cellId);
    void RemoveHighlightCell();
    void ChangeSelect() { OnChangeSelected(SelectedCell); }
    void ChangeHighlight() { OnChangeHighlighted(HighlightedCell); }

    int DragId() const { return _dragId; } // of the pointer; -1 when a drag has ended
    bool IsHasDrag() const { return _isHasDrag; }
    void DragBegin(int pointerId);
    void DragEnd();

    // None while no window is open.
    Ref<GameObject> GetCell(ContainerID containerID, int cellId) const;
    Ref<GameObject> GetApplyButton() const;

    Event<const CellInfo&> OnChangeSelected;
    Event<const CellInfo&> OnChangeHighlighted;
    Event<> OnIsHasDragChanged;
    Hook<Ref<GameObject>(ContainerID, int)> OnGetCell;
    Hook<Ref<GameObject>()> OnGetApplyButton;

    void Describe(Fields& fields) override;

private:
    bool disableItemsWithoutProperties = false;
    std::vector<std::string> activeItemsProperties;
    int _dragId = 0;
    bool _isHasDrag = false;
};

class InventoryPlayerViewModel : public InventoryCellsViewModelBase
{
};

class InventoryLootViewModel : public InventoryCellsViewModelBase
{
public:
    bool IsShow() const { return _isShow; }
    void SetShow(bool isShown);
    bool IsTakeAllButtonHilight() const { return _isTakeAllButtonHilight; } // set when the tutorial points at it
    void SetTakeAllButtonHilight(bool isHighlighted);
    void TakeAllButtonClicked() { OnTakeAllButtonClicked(); }

    Event<> OnShowChanged;
    Event<> OnTakeAllButtonClickedChanged; // raised when the highlight changes
    Event<> OnTakeAllButtonClicked;

private:
    bool _isShow = false;
    bool _isTakeAllButtonHilight = false;
};
} // namespace Game::Models
