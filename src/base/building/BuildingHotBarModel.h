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

// The parts that can be built, and what the player has chosen: a cell, and a variant in each cell. The choice is saved;
// if it no longer exists, the first one counts.
class BuildingHotBarModel : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        int selectedCell = 0;
        std::vector<int> selectedOptionCells; // one for each cell; the first variant if there is none
        void Describe(Fields& fields) override;
    };

    // Names in the item data that concern parts.
    static constexpr const char* BuildingCategoryName = "Construction";
    static constexpr const char* ItemBuildingCategory = "BuildingCategory"; // a ConstructionCategoryID
    static constexpr const char* ItemBuildingIndex = "BuildingIdx";         // the id of the part

    std::vector<BuildingCategory> Categories; // in the order of the cells

    int SelectedCell() const;
    void SetSelectedCell(int cell);
    int GetSelectedOption(int cell) const;
    void SetSelectedOptionCell(int cell, int optionCell);
    const std::shared_ptr<SavableItem>& SelectedItem() const;
    // Makes the next selection count as a change, even if it is the same part.
    void ResetLastSelected();
    int LastSelectedCell = -1;
    int LastSelectedOption = -1;
    Event<> PartSelected; // by each selection, changed or not
    Event<> PartSelectedChanged;
    bool AreOptionsOpen = false; // the variants of a cell stand above it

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
