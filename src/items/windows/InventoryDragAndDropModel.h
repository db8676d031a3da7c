#pragma once

#include "engine/ui/PointerEvents.h"
#include "items/windows/ContainerViewModels.h"
#include "ui/views/IView.h"

namespace Game::Views
{
class CellView;

// Implemented by the views of item windows. Shows the picture that follows the pointer while an item is dragged.
class IDragAndDropInventoryView
{
public:
    virtual ~IDragAndDropInventoryView() = default;
    virtual void SetIsVisibleDragAndDrop(bool isVisible) = 0;
    virtual void SetDragAndDropIcon(std::string_view sprite) = 0;
    virtual void SetDragAndDropPosition(Vector2 position) = 0; // in the world space of the UI
    virtual void SetDragAndDropRefused(bool isRefused) = 0;    // by the cell under the picture
};
} // namespace Game::Views

namespace Game::Models
{
// Passes pointer events of the open window's cells on to the controller that moves items. The window must tell it when
// it is shown and hidden, and pass on the events of its cells.
class InventoryDragAndDropModel : public Component
{
public:
    using Callback = const std::function<void()>&;

    void OnShowInventory(Ref<Views::IDragAndDropInventoryView> view, Ref<InventoryCellsViewModelBase> cells);
    void OnHideView(const Ref<Views::IView>& view) { HideView(view); }

    void OnPointerDown(Views::CellView& cell, PointerData& pointer) { PointerDown(cell, pointer); }
    void OnPointerUp(Views::CellView& cell, PointerData& pointer) { PointerUp(cell, pointer); }
    void OnPointerExit(Views::CellView& cell, PointerData& pointer) { PointerExit(cell, pointer); }
    void OnClick(Views::CellView& cell, PointerData& pointer) { Click(cell, pointer); }
    // `cell` is where the drag began; showEmpty removes the item from the cell's view, and showItem puts it back.
    void OnDragBegin(const Ref<GameObject>& cell, const CellInfo& from, PointerData& pointer, Callback showEmpty)
    {
        DragBegin(cell, from, pointer, showEmpty);
    }
    void OnDrag(const Ref<GameObject>& cell, const CellInfo& from, PointerData& pointer) { Drag(cell, from, pointer); }
    void OnDragEnd(const Ref<GameObject>& cell, const CellInfo& from, PointerData& pointer, Callback showItem)
    {
        DragEnd(cell, from, pointer, showItem);
    }
    // Whether an item can be moved from one cell to the other.
    bool CanDrop(const CellInfo& from, const CellInfo& to) const { return OnCanDrop(from, to).value_or(false); }

    // Moves an item as if it were dragged, and selects it there. Does nothing if it can't be dropped there.
    void Move(const CellInfo& from, const CellInfo& to) { OnMove(from, to); }

    float SelecCellTime() const { return _selectCellTime; } // seconds that a finger must rest on a cell to select it

    void SetSelectCellTime(float seconds) { _selectCellTime = seconds; }

    Ref<Views::IDragAndDropInventoryView> View;
    Ref<InventoryCellsViewModelBase> InventoryCellsViewModel;

    Event<> ShowInventory;
    Event<Views::CellView&, PointerData&> PointerDown, PointerUp, PointerExit, Click;
    Event<const Ref<GameObject>&, const CellInfo&, PointerData&, Callback> DragBegin, DragEnd;
    Event<const Ref<GameObject>&, const CellInfo&, PointerData&> Drag;
    Event<const Ref<Views::IView>&> HideView;
    Event<const CellInfo&, const CellInfo&> OnMove;
    Hook<bool(const CellInfo&, const CellInfo&)> OnCanDrop;

    void Describe(Fields& fields) override { fields("_selectCellTime", _selectCellTime); }

private:
    float _selectCellTime = 0.1f;
};
} // namespace Game::Models
