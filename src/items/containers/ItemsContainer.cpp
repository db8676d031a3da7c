/*
 * Stores items in a list of cells and moves amounts between them. Methods that add or remove an
 * amount return the part that couldn't be handled, so 0 means complete success. Adding and
 * removing meet in Adjust, which takes a signed count, changes one cell and reports additions.
 * Changes travel upwards: a cell listens to its item, and the container listens to its cells. A
 * loaded container needs OnLoad, which restores the ids and these subscriptions.
 */
#include "items/containers/ItemsContainer.h"

#include "core/ModelsSystem.h"
#include "engine/object/Fields.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavedItem.h"
#include "items/repair/RepairingItemsModel.h"

#include <stdexcept>

namespace Game
{
void CellModel::Describe(Fields& fields)
{
    fields("Id", Id);
    std::shared_ptr<SavableItem> item = _item; // a saved record contains an item of id 0 for an empty cell
    fields("Item", item);
    // An empty cell is a null _item in memory, so an item without a valid id or amount becomes
    // null. Listening starts later, in Load.
    if (fields.IsReading())
        _item = item && item->Id > 0 && item->Count() > 0 ? item : nullptr;
}

void CellModel::SetItem(std::shared_ptr<SavableItem> item)
{
    // Must come before the assignment, or the old item would go on reporting its changes to this
    // cell.
    Listen(false);
    _item = std::move(item);
    Listen(IsHasItem());
    Change();
}

void CellModel::Load()
{
    Listen(IsHasItem());
}

void CellModel::Listen(bool isListening)
{
    if (!_item)
        return;
    // Removed even when about to be added, so that Load after SetItem doesn't subscribe twice.
    _item->StackChanged.Remove(this, &CellModel::OnStackChanged);
    _item->PropertyChanged.Remove(this, &CellModel::OnPropertyChanged);
    if (!isListening)
        return;
    _item->StackChanged.Add(this, &CellModel::OnStackChanged);
    _item->PropertyChanged.Add(this, &CellModel::OnPropertyChanged);
    // An unfinished repair goes on when its item is loaded or put into a cell.
    if (_item->HasProperty(ItemProperty::Name::RepairTimeLeft))
        Core::Model<Models::RepairingItemsModel>()->Continue(_item);
}

void ItemsContainer::Describe(Fields& fields)
{
    fields("Cells", _cells);
    for (std::shared_ptr<CellModel>& cell : _cells)
        if (!cell) // only in a damaged save
            cell = Share<CellModel>();
}

std::vector<std::string> ItemsContainer::OnLoad()
{
    constexpr int wild = 100; // full stacks; a little more than one may come from an older stack size
    std::vector<std::string> refused;
    for (int i = 0; i < CountCells(); ++i)
    {
        CellModel& cell = GetCell(i);
        // The id must equal the position: code that is handed a cell, such as RemoveWornOutItem,
        // passes its id back as an index.
        cell.Id = i;
        cell.OnChange.Remove(this, &ItemsContainer::OnCellChanged);
        cell.OnChange.Add(this, &ItemsContainer::OnCellChanged);
        if (cell.IsHasItem())
        {
            SavableItem& item = *cell.Item();
            // Checked first, because the next test reads the StackSize of the item's kind.
            if (!FindKind(item))
            {
                refused.push_back("an item that no longer exists: " + std::to_string(item.Id));
                cell.SetItem(nullptr);
            }
            else if (item.Count() / wild > item.ItemData->StackSize)
            {
                // With a StackSize of 20, an amount of 2099 is kept, as 2099 / 100 is 20, while
                // 2100 is cut to 20. Dividing the amount avoids an overflow that multiplying the
                // size could cause.
                refused.push_back("an amount that makes no sense: " + std::to_string(item.Count()));
                item.SetCount(item.ItemData->StackSize);
            }
        }
        cell.Load();
    }
    OnDataLoadedFromDataBase();
    return refused;
}

namespace
{
// RemoveItemsFromCell negates its count, so a negative one would add items instead.
void CheckCount(int count, const char* message)
{
    if (count < 0)
        throw std::invalid_argument(message);
}
constexpr const char* cantAdd = "You cannot add a negative number of elements";
constexpr const char* cantRemove = "You cannot remove a negative number of elements";
} // namespace

bool ItemsContainer::IsHasItemInCell(int cellId, int itemId) const
{
    return IsHasItemInCell(cellId) && GetItem(cellId)->Id == itemId;
}

int ItemsContainer::SetCell(int cellId, int itemId, int count)
{
    const ItemData& data = Models::ItemsDB::Instance().GetItem(itemId);
    SetItem(cellId, Share<SavableItem>(data, count));
    // The surplus over one stack: 13 items with a StackSize of 10 give 3.
    return std::max(count - data.StackSize, 0);
}

int ItemsContainer::SetCellData(int cellId, const SavableItem& item, int count)
{
    const int fitting = std::min(count, item.ItemData->StackSize);
    // Works on a copy, so the caller's item keeps its amount. The count is set before SetItem, so
    // listeners of the cell see the final number.
    auto copy = Share<SavableItem>(item);
    copy->SetCount(fitting);
    SetItem(cellId, std::move(copy));
    return count - fitting;
}

int ItemsContainer::AdjustCountInCell(int cellId, int itemId, int count)
{
    return Adjust(cellId, itemId, count, nullptr);
}

// An empty cell gets a copy of `item`, if it is given.
int ItemsContainer::Adjust(int cellId, int itemId, int count, SavableItem* item)
{
    int left = count;
    const bool isNewStack = IsEmptyCell(cellId);
    if (isNewStack)
    {
        // Nothing can be taken from an empty cell, so the whole count is returned as not handled.
        if (count <= 0)
            return count;
        left = item ? SetCellData(cellId, *item, count) : SetCell(cellId, itemId, count);
    }
    else
    {
        const std::shared_ptr<SavableItem> stack = GetItem(cellId);
        // The rest keeps the sign of the count: adding 5 to 8 of at most 10 leaves 3, and taking 5
        // from 3 leaves -2.
        left = stack->AdjustCount(count);
        // Listeners run during AdjustCount and may already have changed the cell; another item in
        // it must not be cleared.
        if (stack->Count() == 0 && GetItem(cellId) == stack)
            ClearCell(cellId);
    }
    // True only for additions. Taking 5 from 3 gives -5 - (-2) = -3, which isn't reported.
    if (count - left > 0)
    {
        if (const std::shared_ptr<SavableItem> stack = GetItem(cellId))
            OnPreAddItems(item && !isNewStack ? *item : *stack, count - left);
        OnAddItems(itemId, count - left);
    }
    return left;
}

int ItemsContainer::RemoveItemsFromCell(int cellId, int count)
{
    CheckCount(count, cantRemove);
    if (IsEmptyCell(cellId))
        return count;
    // Turns the signed rest back into a positive one: if 5 are wanted and 3 are there, Adjust
    // returns -2 and this returns 2.
    return -Adjust(cellId, GetItem(cellId)->Id, -count, nullptr);
}

std::shared_ptr<SavableItem> ItemsContainer::SplitItems(int cellId, int count)
{
    if (IsEmptyCell(cellId))
        throw std::logic_error("an empty cell can't be split");
    const std::shared_ptr<SavableItem> item = GetItem(cellId);
    const int missing = item->AdjustCount(-count); // 0 or less
    if (item->Count() == 0)
        ClearCell(cellId);
    OnChangeCell(GetCell(cellId));
    auto taken = Share<SavableItem>(*item);
    // Only what was really there is taken: asking for 5 from a stack of 3 makes `missing` -2, so
    // the result holds 3.
    taken->SetCount(count + missing);
    return taken;
}

int ItemsContainer::AddToStacksThenCells(int itemId, int count, SavableItem* item)
{
    CheckCount(count, cantAdd);
    // The first pass fills stacks of the same item, the second uses empty cells. With a StackSize
    // of 10, a stack of 8 and 15 to add, 2 go to the stack, then 10 and 3 into two empty cells.
    for (const bool isFillingStacks : {true, false})
        for (int i = 0; i < CountCells() && count > 0; ++i)
            if (isFillingStacks ? IsHasItemInCell(i, itemId) : IsEmptyCell(i))
                count = Adjust(i, itemId, count, item);
    return count;
}

int ItemsContainer::AddItems(int itemId, int count)
{
    return AddToStacksThenCells(itemId, count, nullptr);
}

int ItemsContainer::AddItemsData(SavableItem& item, int count)
{
    return AddToStacksThenCells(item.Id, count, &item);
}

int ItemsContainer::RemoveItems(int itemId, int count)
{
    CheckCount(count, cantRemove);
    for (int i = 0; i < CountCells() && count > 0; ++i)
        if (IsHasItemInCell(i, itemId))
            count = RemoveItemsFromCell(i, count);
    return count;
}

bool ItemsContainer::AddAllItems(
    const std::vector<std::shared_ptr<SavableItem>>& items, std::vector<std::shared_ptr<SavableItem>>& leftItems)
{
    // leftItems must not be the same vector as items, which would be emptied here before it is
    // read.
    leftItems.clear();
    for (const std::shared_ptr<SavableItem>& item : items)
    {
        if (!item->ItemData)
            item->ItemData = Models::ItemsDB::Instance().GetItem(item->Id);
        // Such an item is put into the cell itself, not as a copy, so the caller's pointer refers
        // to the stored item.
        if (!item->IsCanStackable())
        {
            if (const Ref<CellModel> cell = GetEmptyCell())
                cell->SetItem(item);
            else
                leftItems.push_back(item);
        }
        else if (const int left = AddItemsData(*item, item->Count()))
        {
            // The passed item now stands for the rest alone, since the added part lives on in the
            // cells.
            item->SetCount(left);
            leftItems.push_back(item);
        }
    }
    return leftItems.empty();
}

void ItemsContainer::AutoStackItems()
{
    for (int i = 0; i < CountCells(); ++i)
        for (int j = i + 1; j < CountCells() && IsHasItemInCell(i); ++j)
        {
            const SavableItem& stack = *GetItem(i);
            const int itemId = stack.Id;
            const int room = stack.ItemData->StackSize - stack.Count();
            if (room <= 0)
                break;
            if (!IsHasItemInCell(j, itemId))
                continue;
            // Limited by both the room and the supply, so neither call below leaves a rest: 7 and
            // 5 with a StackSize of 10 become 10 and 2.
            const int moved = std::min(room, GetItem(j)->Count());
            AdjustCountInCell(i, itemId, moved);
            AdjustCountInCell(j, itemId, -moved);
        }
}

void ItemsContainer::RemoveAllItems()
{
    for (int i = 0; i < CountCells(); ++i)
        ClearCell(i);
}

int ItemsContainer::GetItemsCount(int itemId) const
{
    int count = 0;
    for (int i = 0; i < CountCells(); ++i)
        if (IsHasItemInCell(i, itemId))
            count += GetItem(i)->Count();
    return count;
}

bool ItemsContainer::IsHasItem(int itemId) const
{
    return GetItemsCount(itemId) > 0;
}

int ItemsContainer::GetEmptyCellsCount() const
{
    return static_cast<int>(std::ranges::count_if(_cells, [](const auto& cell) { return cell->IsEmpty(); }));
}

Ref<CellModel> ItemsContainer::GetEmptyCell() const
{
    const auto found = std::ranges::find_if(_cells, [](const auto& cell) { return cell->IsEmpty(); });
    return found == _cells.end() ? nullptr : Ref<CellModel>(*found);
}

bool ItemsContainer::CanAddItem(const ItemData& item, int count, int& left) const
{
    // Counts down the room of each usable cell. After true it may be negative, as the search stops
    // at the first cell that suffices; after false it is the amount that doesn't fit.
    left = count;
    for (int i = 0; i < CountCells(); ++i)
    {
        if (IsEmptyCell(i))
            left -= item.StackSize;
        else if (IsHasItemInCell(i, item.Id))
            left -= std::max(item.StackSize - GetItem(i)->Count(), 0);
        if (left <= 0)
            return true;
    }
    return false;
}

void ItemsContainer::AddCells(int count)
{
    // A count of 0 or less does nothing; callers rely on this when they pass the difference
    // between wanted and present cells.
    for (int i = 0; i < count; ++i)
        AddCell();
}

void ItemsContainer::AddCell(std::shared_ptr<SavableItem> item)
{
    // The count before the cell is appended is its future index.
    const auto cell = Share<CellModel>(CountCells());
    // Set before the subscription, so the container isn't told of a change in a cell it doesn't
    // hold yet.
    cell->SetItem(std::move(item));
    cell->OnChange.Add(this, &ItemsContainer::OnCellChanged);
    _cells.push_back(cell);
    OnAddCell(*cell);
}

void ItemsContainer::RemoveLastCells(int count)
{
    // Unlike AddCells, this throws for a negative count, so callers must make sure that their
    // difference isn't below 0.
    if (count < 0 || count > CountCells())
        throw std::out_of_range("there are not so many cells");
    _cells.resize(_cells.size() - static_cast<std::size_t>(count));
}
} // namespace Game
