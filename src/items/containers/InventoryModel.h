#pragma once

#include "engine/scene/Component.h"
#include "items/containers/ContainerData.h"

namespace Game
{
class ItemsGroup;
}

namespace Game::Models
{
class InventoryViewModel;

// The player's inventory. A new game begins with the items of a group.
class InventoryModel : public Component
{
public:
    class Data : public ContainerData
    {
    };

    void OnEnable() override;
    void Describe(Fields& fields) override;

    Game::ItemsContainer& ItemsContainer() { return _data->ItemsContainer; }
    int CellsCountDefault() const { return _cellsCountDefault; }
    const Ref<ItemsGroup>& InitialItemsGroup() const { return _initialItemsGroup; }
    const Ref<ItemsGroup>& DebugItemsGroup() const { return _debugItemsGroup; }
    void AddDebugItems();
    // Adds the cells of one more level, for this life or for good. Returns false if there is no further level.
    bool ExpandOnce();
    bool ExpandForever();
    // Removes the cells that were bought for one life, with their contents.
    void Reset();

private:
    bool Expand(void (InventoryViewModel::*raiseLevel)());

    std::shared_ptr<Data> _data = Share<Data>();
    int _cellsCountDefault = 15;
    Ref<ItemsGroup> _initialItemsGroup;
    Ref<ItemsGroup> _itemsWithoutTutorial; // used instead when the tutorial is skipped
    Ref<ItemsGroup> _debugItemsGroup;
    bool _isFilled = false;
};
} // namespace Game::Models
