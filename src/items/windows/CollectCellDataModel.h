#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "items/windows/CellViews.h"

namespace Game
{
class CellModel;
class SavableItem;
} // namespace Game

namespace Game::Models
{
class RepairingItemsModel;

// Provides the present data of a cell in an item window. A controller answers.
class CollectCellDataModel : public Component
{
public:
    Views::CellData CollectCellData(const CellModel& cell, ContainerID containerId) const
    {
        return OnCollectCellData(cell, containerId).value_or(Views::CellData());
    }
    // For an item that is being consumed from a cell, which may be empty already.
    Views::CellData CollectConsumeCellData(const SavableItem& item, ContainerID containerId, int cellId) const
    {
        return OnCollectConsumeCellData(item, containerId, cellId).value_or(Views::CellData());
    }

    Hook<Views::CellData(const CellModel&, ContainerID)> OnCollectCellData;
    Hook<Views::CellData(const SavableItem&, ContainerID, int)> OnCollectConsumeCellData;
};
} // namespace Game::Models

namespace Game
{
// Sets the data that all cells show of an item: its picture, wear, sips and repair.
void ShowItem(Views::CellDataBase& data, const SavableItem& item, const Models::RepairingItemsModel& repairs);
} // namespace Game
