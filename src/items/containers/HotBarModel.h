#pragma once

#include "engine/scene/Component.h"
#include "items/containers/ContainerData.h"

namespace Game
{
class ItemsGroup;
}

namespace Game::Models
{
// The player's hot bar. One of its cells is equipped; the first one always holds the bare hands, which are equipped
// when nothing else is, or when the equipped item breaks.
class HotBarModel : public Component
{
public:
    class Data : public ContainerData
    {
    public:
        int EquipCellId = 0;
        void Describe(Fields& fields) override;
    };

    static constexpr int HandCellId = 0; // holds only the bare hands

    void OnEnable() override;
    void Describe(Fields& fields) override;

    Game::ItemsContainer& ItemsContainer() { return _data->ItemsContainer; }
    int EquipCellId() const { return _data->EquipCellId; }
    void SetEquipCellId(int cellId);
    CellModel& EquipCell() { return ItemsContainer().GetCell(EquipCellId()); }
    int EquipCellIdLast() const { return _equipCellIdLast; }
    int DefaltItemID() const { return _defaltItemID; }
    void Equp(int cellId);
    // Puts the bare hands into the first cell. Another item there is moved to a free cell, or else dropped.
    void SetDefaultItem();

    void ChangeEquipItem() { OnChangeEquipItem(); }
    void ChangeEquipCell() { OnChangeEquipCell(); }
    bool IsCanPlayAudio() const { return _isCanPlayAudio; }
    void SetCanPlayAudio(bool isCanPlayAudio) { _isCanPlayAudio = isCanPlayAudio; }

    Event<> OnChangeEquipCell;
    Event<> OnChangeEquipItem;

private:
    void OnCellChanged(CellModel& cell);

    std::shared_ptr<Data> _data = Share<Data>();
    int _cellsCount = 6;
    int _defaltItemID = 0;
    Ref<ItemsGroup> _initialItemsGroup; // for a new game
    bool _isFilled = false;
    int _equipCellIdLast = 0;
    bool _isCanPlayAudio = false;
    Ref<SavableItem> _heldItem;
};

// Removes a broken tool that can't be repaired any more. Returns false if there is none in the cell.
bool RemoveWornOutItem(ItemsContainer& container, CellModel& cell);
} // namespace Game::Models
