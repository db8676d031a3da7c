#pragma once

#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

namespace Game::Models
{
// How far the player's inventory is expanded: by levels that last until the next revival, and by levels that stay.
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
    void LoadData(); // the inventory does it, since its size depends on it

    int CellsExpanded() const { return _cellsExpanded; } // cells a level
    int MaxExpandLevels() const { return _maxExpandLevels; }
    int ExpandCountLevel() const { return _data->ExpandCountLevel; }
    void SetExpandCountLevel(int level);
    int ForeverExpandedCountLevel() const { return _data->ForeverExpandedCountLevel; }
    void SetForeverExpandedCountLevel(int level);
    int TotalExpandedCountLevel() const { return ExpandCountLevel() + ForeverExpandedCountLevel(); }
    bool IsMaxExpandLevel() const { return TotalExpandedCountLevel() == _maxExpandLevels; }

    // After a purchase: what was bought is on disk when these return. Nothing happens at the highest level.
    void ExpandCellsOnce();
    void ExpandCellsForever();
    void Reset(); // takes back what doesn't stay

    Event<int> OnExpand;

private:
    void SaveExpanded();

    std::shared_ptr<Data> _data = Share<Data>();
    int _cellsExpanded = 5;
    int _maxExpandLevels = 3;
};
} // namespace Game::Models
