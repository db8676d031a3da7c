#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

namespace Game
{
class SavableItem;
}

namespace Game::Models
{
// One cell of the building hot bar: the variants of a kind of part.
struct BuildingCategory
{
    ConstructionCategoryID CategoryID{};
    std::vector<std::shared_ptr<SavableItem>> Items;
};

// What can be built, and what of it the player has chosen: a cell, and in each cell a variant. The choice is saved; one
// that no longer exists counts as the first.
class BuildingHotBarModel : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        int selectedCell = 0;
        std::vector<int> selectedOptionCells; // of each cell; the first where none is kept
        void Describe(Fields& fields) override;
    };

    // Where the item data tells of parts.
    static constexpr const char* BuildingCategoryName = "Construction";
    static constexpr const char* ItemBuildingCategory = "BuildingCategory"; // a ConstructionCategoryID
    static constexpr const char* ItemBuildingIndex = "BuildingIdx";         // the id of the part

    std::vector<BuildingCategory> Categories; // in the order of the cells

    int SelectedCell() const;
    void SetSelectedCell(int cell);
    int GetSelectedOption(int cell) const;
    void SetSelectedOptionCell(int cell, int optionCell);
    const std::shared_ptr<SavableItem>& SelectedItem() const;
    // The next choice of the same will be told as a change.
    void ResetLastSelected();
    int LastSelectedCell = -1;
    int LastSelectedOption = -1;
    Event<> PartSelected; // changed or not
    Event<> PartSelectedChanged;

    const std::vector<ConstructionCategoryID>& DisabledCategories() const { return _disabledCategories; }
    void SetDisabledCategories(std::vector<ConstructionCategoryID> categories);
    Event<const std::vector<ConstructionCategoryID>&> OnDisabledCategoryChanged;

    const std::shared_ptr<Data>& GetData() const { return _data; }
    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Data> _data = Share<Data>();
    std::vector<ConstructionCategoryID> _disabledCategories;
};
} // namespace Game::Models
