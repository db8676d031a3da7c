#pragma once

#include "items/containers/ContainerData.h"
#include "persistence/InitableModel.h"

namespace Game::Models
{
// The player's equipment: one cell for each slot.
class InventoryEquipmentModel : public Core::Storage::InitableModel
{
public:
    class Data : public ContainerData
    {
    };

    void Describe(Fields& fields) override;

    Game::ItemsContainer& ItemsContainer() { return _data->ItemsContainer; }
    EquipmentCategory GetSlotCategory(int slotId) const;       // None for an unknown slot
    int GetSlotIdByCategory(EquipmentCategory category) const; // 0 when there is none
    std::vector<std::shared_ptr<SavableItem>> GetAllEquipedItems() const;
    // The worn items with "Durability" left. Items that never wear aren't included.
    std::vector<std::shared_ptr<SavableItem>> GetNotBrokenEquipedItems() const;
    void ChangeEquipItem() { OnChangeEquipItem(); }

    Event<> OnChangeEquipItem;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }
    void OnInited() override;
    void OnCellChanged(CellModel& cell);

    std::shared_ptr<Data> _data = Share<Data>();
    std::vector<EquipmentCategory> _slots;
};
} // namespace Game::Models
