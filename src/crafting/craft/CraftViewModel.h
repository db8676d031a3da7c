#pragma once

#include "core/ids/ItemIDs.h"
#include "engine/scene/Component.h"
#include "persistence/InitableModel.h"

namespace Game::Models
{
// The state of the craft window, which is kept when the window is closed.
class CraftViewModel : public Core::Storage::InitableModel
{
public:
    NAMED_ENUM_IN_CLASS(CategoryID, None, Tools, Items, Weapons, Defence, Medical) // of recipes; none: all
    NAMED_ENUM_IN_CLASS(ContainerID, None, Craft, Queue, Resource)
    static constexpr int MaxCategoryIndex = 5;

    struct CellInfo
    {
        ContainerID containerID = {};
        int cellId = -1;
        int itemId = -1;
    };

    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        int shelterLevelMax = 0;
        void Describe(Fields& fields) override;
    };

    CategoryID CategorySelected() const { return _categorySelected; }
    CategoryID CategorySelectedLast() const { return _categorySelectedLast; }
    int SelectedCategoryIndex() const { return static_cast<int>(_categorySelected); }
    void SelectCategory(CategoryID category); // also restores the last selection in it

    const CellInfo& SelectedCell() const { return _selectedCell; }
    const CellInfo& SelectedCellLast() const { return _selectedCellLast; }
    const CellInfo& SelectedCellCraftLast() const { return _selectedCellCraftLast; } // the last one among the recipes
    void SelectCell(ContainerID container, int cellId, int itemId);
    void RemoveSelectCell() { SelectCell(ContainerID::None, -1, -1); }
    void ChangeSelectCell() { OnChangeSelected(_selectedCell); }

    // The highest level that the shelter has ever had. Some recipes can't be studied below a certain level.
    int ShelterLevelMax() const { return _data->shelterLevelMax; }
    void SetShelterMax(int level);

    // For the tutorial; none while the window is closed.
    Ref<GameObject> GetCell(ContainerID container, int cellId) const
    {
        return OnGetCell(container, cellId).value_or(nullptr);
    }
    Ref<GameObject> GetCraftButton() const { return OnGetCraftButton().value_or(nullptr); }
    Ref<GameObject> GetBoostButton() const { return OnGetBoostButton().value_or(nullptr); }
    Hook<Ref<GameObject>(ContainerID, int)> OnGetCell;
    Hook<Ref<GameObject>()> OnGetCraftButton;
    Hook<Ref<GameObject>()> OnGetBoostButton;

    Event<> OnChangeCatgory;
    Event<const CellInfo&> OnChangeSelected;

    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
    CategoryID _categorySelected{}, _categorySelectedLast{};
    CellInfo _selectedCell, _selectedCellLast, _selectedCellCraftLast;
    std::array<CellInfo, MaxCategoryIndex + 1> _selectionsCraft;
};
} // namespace Game::Models
