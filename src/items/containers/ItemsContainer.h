#pragma once

#include "items/definitions/SavableItem.h"

namespace Game
{
// One cell of a container, which holds a stack or is empty.
class CellModel : public Object
{
public:
    CellModel() = default;
    explicit CellModel(int id) : Id(id) {}
    void Describe(Fields& fields);

    bool IsHasItem() const { return _item && _item->Count() > 0 && _item->Id > 0; }
    bool IsEmpty() const { return !IsHasItem(); }
    const std::shared_ptr<SavableItem>& Item() const { return _item; }
    void SetItem(std::shared_ptr<SavableItem> item);
    void Change() { OnChange(*this); } // for changes that the cell doesn't notice
    void Load();                       // listens to the item that was loaded

    int Id = 0;                 // its index in the container
    Event<CellModel&> OnChange; // the item, its count or one of its values has changed

private:
    void Listen(bool isListening);
    void OnStackChanged() { Change(); }
    void OnPropertyChanged(ItemProperty::Value&) { Change(); }

    std::shared_ptr<SavableItem> _item;
};

// A row of cells that hold items: inventory, hot bar, chest, furnace. Its owner keeps it in a saved record, and calls
// OnLoad after reading the record; see ContainerData. Operations return what didn't fit or wasn't there. They throw for
// an unknown cell id and a negative count.
class ItemsContainer : public Object
{
public:
    void Describe(Fields& fields);
    // Looks up the definitions of the items again. Items that no longer exist are removed, and stacks of an impossible
    // size are reduced. Returns a message for each of them.
    std::vector<std::string> OnLoad();

    const std::vector<std::shared_ptr<CellModel>>& Cells() const { return _cells; }
    int CountCells() const { return static_cast<int>(_cells.size()); }
    CellModel& GetCell(int cellId) const { return *_cells.at(static_cast<std::size_t>(cellId)); }
    const std::shared_ptr<SavableItem>& GetItem(int cellId) const { return GetCell(cellId).Item(); }
    bool IsEmptyCell(int cellId) const { return GetCell(cellId).IsEmpty(); }
    bool IsHasItemInCell(int cellId) const { return GetCell(cellId).IsHasItem(); }
    bool IsHasItemInCell(int cellId, int itemId) const;

    // Operations on one cell.
    void SetItem(int cellId, std::shared_ptr<SavableItem> item) { GetCell(cellId).SetItem(std::move(item)); }
    void ClearCell(int cellId) { GetCell(cellId).SetItem(nullptr); }
    int SetCell(int cellId, int itemId, int count);
    int SetCellData(int cellId, const SavableItem& item, int count); // adds a copy of the item
    int AdjustCountInCell(int cellId, int itemId, int count);        // adds, or below 0 removes
    // The same for a stack that the player drags there. The stack keeps its count; the result is what is left of it.
    int AddToCell(int cellId, SavableItem& item) { return Adjust(cellId, item.Id, item.Count(), &item); }
    void RemoveItemsFromCell(int cellId) { ClearCell(cellId); }
    int RemoveItemsFromCell(int cellId, int count);
    // Takes a part of a stack out, with its values. Throws for an empty cell.
    std::shared_ptr<SavableItem> SplitItems(int cellId, int count);

    // Operations on the whole container: they first fill stacks of the same item, then empty cells, each in order.
    int AddItems(int itemId, int count);
    int AddItemsData(SavableItem& item, int count); // new stacks are copies of the item
    int RemoveItems(int itemId, int count);
    // Adds the given items themselves; of items that stack, their number and values. Returns whether everything fitted.
    bool AddAllItems(
        const std::vector<std::shared_ptr<SavableItem>>& items, std::vector<std::shared_ptr<SavableItem>>& leftItems);
    void AutoStackItems();
    void RemoveAllItems();

    int GetItemsCount(int itemId) const;
    bool IsHasItem(int itemId) const;
    bool IsHasItems(int itemId, int count) const { return GetItemsCount(itemId) >= count; }
    int GetEmptyCellsCount() const;
    Ref<CellModel> GetEmptyCell() const; // the first, or none
    // `left` is the number that wouldn't fit; below 0, that many more would fit.
    bool CanAddItem(const ItemData& item, int count, int& left) const;

    void AddCells(int count);
    void AddCell(std::shared_ptr<SavableItem> item = nullptr);
    void RemoveLastCells(int count);

    // Raised for each cell that an operation changes: OnChangeCell, and then the other two if it has added items.
    Event<CellModel&> OnChangeCell;
    Event<SavableItem&, int> OnPreAddItems; // the item, or the source if it is added to a stack
    Event<int, int> OnAddItems;             // the item's id, the count
    Event<CellModel&> OnAddCell;
    Event<> OnDataLoadedFromDataBase;

private:
    int AddToStacksThenCells(int itemId, int count, SavableItem* item);
    int Adjust(int cellId, int itemId, int count, SavableItem* item);
    void OnCellChanged(CellModel& cell) { OnChangeCell(cell); }

    std::vector<std::shared_ptr<CellModel>> _cells;
};
} // namespace Game
