#pragma once

#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

namespace Game::Models
{
// How far the player's inventory is expanded: by levels that last until the next revival, and by permanent levels.
// InventoryModel adds the cells.
class InventoryViewModel : public Component
{
public:
    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        int ExpandCountLevel = 0;
        int ForeverExpandedCountLevel = 0;
        void Describe(Fields& fields) override;
    };

    void Describe(Fields& fields) override;
    void LoadData(); // called by the inventory, whose size depends on it

    int CellsExpanded() const { return _cellsExpanded; } // cells for each level
    int MaxExpandLevels() const { return _maxExpandLevels; }
    int ExpandCountLevel() const { return _data->ExpandCountLevel; }
    void SetExpandCountLevel(int level);
    int ForeverExpandedCountLevel() const { return _data->ForeverExpandedCountLevel; }
    void SetForeverExpandedCountLevel(int level);
    int TotalExpandedCountLevel() const { return ExpandCountLevel() + ForeverExpandedCountLevel(); }
    bool IsMaxExpandLevel() const { return TotalExpandedCountLevel() == _maxExpandLevels; }

    // For a purchase: the new cells are saved when these return. They do nothing at the highest level.
    void ExpandCellsOnce();
    void ExpandCellsForever();
    void Reset(); // removes the levels that aren't permanent

    Event<int> OnExpand;

private:
    void SaveExpanded();

    std::shared_ptr<Data> _data = Share<Data>();
    int _cellsExpanded = 5;
    int _maxExpandLevels = 3;
};
} // namespace Game::Models
