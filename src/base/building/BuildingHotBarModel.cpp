/*
 * Keeps the player's choice of cell and variant and tells listeners about it. The setters write
 * the record first and raise the events afterwards, so a listener that asks for SelectedItem gets
 * the new part. Range checks happen on reading, not on writing, because the categories may differ
 * from those the record was saved with.
 */
#include "base/building/BuildingHotBarModel.h"

#include "core/Order.h"
#include "items/definitions/SavableItem.h"

namespace Game::Models
{
REGISTER_TYPE(BuildingHotBarModel, Order::Model)
REGISTER_TYPE_AS("BuildingHotBarModel.Data", BuildingHotBarModel::Data)

void BuildingHotBarModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("selectedCell", selectedCell);
    fields("selectedOptionCells", selectedOptionCells);
}

int BuildingHotBarModel::SelectedCell() const
{
    const int cell = _data->selectedCell;
    // A saved cell 7 with five categories reads as 0, while the record keeps its 7.
    return cell >= 0 && cell < int(Categories.size()) ? cell : 0;
}

void BuildingHotBarModel::SetSelectedCell(int cell)
{
    if (cell != LastSelectedCell)
    {
        _data->WriteData([&] { _data->selectedCell = cell; });
        PartSelectedChanged();
        // Forgetting the last variant makes the next choice of one count as a change, even if it
        // has the same number as in the former cell.
        LastSelectedOption = -1;
    }
    LastSelectedCell = cell;
    PartSelected();
}

int BuildingHotBarModel::GetSelectedOption(int cell) const
{
    const auto index = std::size_t(cell);
    const std::vector<int>& options = _data->selectedOptionCells;
    const int option = index < options.size() ? options[index] : 0;
    return option >= 0 && index < Categories.size() && option < int(Categories[index].Items.size()) ? option : 0;
}

void BuildingHotBarModel::SetSelectedOptionCell(int cell, int optionCell)
{
    std::vector<int>& options = _data->selectedOptionCells;
    // New entries are 0, the first variant: choosing in cell 3 with an empty list makes four
    // entries.
    if (options.size() <= std::size_t(cell))
        options.resize(std::size_t(cell) + 1);
    if (cell != _data->selectedCell || optionCell != LastSelectedOption)
    {
        _data->WriteData([&] { options[std::size_t(cell)] = optionCell; });
        LastSelectedOption = GetSelectedOption(cell);
        PartSelectedChanged();
    }
    PartSelected();
}

const std::shared_ptr<SavableItem>& BuildingHotBarModel::SelectedItem() const
{
    // Both indexes fall back to 0, so at() throws only if there are no categories or the chosen
    // one has no variants.
    return Categories.at(std::size_t(SelectedCell())).Items.at(std::size_t(GetSelectedOption(SelectedCell())));
}

void BuildingHotBarModel::ResetLastSelected()
{
    LastSelectedCell = LastSelectedOption = -1;
}

void BuildingHotBarModel::SetDisabledCategories(std::vector<ConstructionCategoryID> categories)
{
    _disabledCategories = std::move(categories);
    OnDisabledCategoryChanged(_disabledCategories);
}
} // namespace Game::Models
