/*
 * Builds the data that a cell of an item window shows, as the answer to the two hooks of
 * CollectCellDataModel. A normal cell is described by its own item, a cell whose item is being
 * consumed by the item that PlayerConsumeModel holds. Both ways go through Fill, which calls the
 * free function ShowItem for what all kinds of cells have in common. Only normal cells are then
 * checked for whether the item should look disabled.
 */
#include "core/controllers/IController.h"
#include "core/Order.h"
#include "engine/object/Injected.h"
#include "items/containers/ContainersModel.h"
#include "items/containers/ItemsContainer.h"
#include "items/definitions/ItemData.h"
#include "items/repair/RepairingItemsModel.h"
#include "items/windows/CollectCellDataModel.h"
#include "items/windows/InventoryDragAndDropModel.h"
#include "vitals/consumption/PlayerConsumeModel.h"

namespace Game::Models
{
REGISTER_TYPE(CollectCellDataModel, Order::Model)
} // namespace Game::Models

namespace Game
{
// Sets only what the item has and clears nothing, so the data should be fresh; values from another
// item would remain.
void ShowItem(Views::CellDataBase& data, const SavableItem& item, const Models::RepairingItemsModel& repairs)
{
    data.Icon = item.ItemData->Icon;
    if (const ItemProperty::Value* const durability = item.GetProperty(ItemProperty::Name::Durability))
        data.Durability = durability->Float.Ratio();
    if (const ItemProperty::Value* const sips = item.GetProperty(ItemProperty::Name::Sips))
        data.Sips = sips->Int.Ratio();
    // The check of AllTime prevents a division by zero; such a repair shows no progress.
    if (const auto repair = repairs.TryFindRepairItemInfo(item); repair && repair->AllTime > 0)
        data.ProgressRepairing = repair->RemainingTime / repair->AllTime;
}
} // namespace Game

namespace Game::Controllers
{
using namespace Models;
using Views::CellData;

class CollectCellDataController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_collectCellDataModel->OnCollectCellData, &CollectCellDataController::CollectCellData);
        Listen(_collectCellDataModel->OnCollectConsumeCellData, &CollectCellDataController::CollectConsumeCellData);
    }

private:
    CellData CollectCellData(const CellModel& cell, ContainerID containerId)
    {
        const Ref<ItemsContainer> container = _containersModel->GetContainer(containerId);
        // Comes before the look at the cell's own item, because the cell may no longer hold what
        // is being consumed. If the container isn't found, the cell is shown as it is.
        if (container && _playerConsumeModel->IsConsumed(*container, cell.Id))
            return CollectConsumeCellData(*_playerConsumeModel->Item(), containerId, cell.Id);
        CellData data;
        data.Id = cell.Id;
        data.ContainerId = static_cast<int>(containerId);
        // An empty cell keeps only its ids. Its icon stays empty, by which the view knows that
        // there is nothing to show.
        if (cell.IsHasItem())
        {
            Fill(data, *cell.Item());
            data.IsDisable = IsDisabled(*cell.Item(), containerId);
        }
        return data;
    }

    CellData CollectConsumeCellData(const SavableItem& item, ContainerID containerId, int cellId)
    {
        CellData data;
        data.Id = cellId;
        data.ContainerId = static_cast<int>(containerId);
        Fill(data, item);
        // Fill may have set a repair; it is dropped so that the cell shows only the progress of
        // consumption. IsDisable stays false, so the consumed item keeps its normal color while
        // other consumables are grayed out.
        data.ProgressRepairing.reset();
        data.ProgressConsumable = _playerConsumeModel->RemainingTimeNormalized();
        return data;
    }

    void Fill(CellData& data, const SavableItem& item) const
    {
        ShowItem(data, item, *_repairingItemsModel);
        // A single item gets no count, which hides the counter: 1 shows nothing, 2 shows "2".
        if (item.Count() > 1)
            data.Count = item.Count();
        data.ItemRarity = item.ItemData->ItemRarity;
        data.IsComponent = item.ItemData->Category == "Components";
    }

    bool IsDisabled(const SavableItem& item, ContainerID containerId) const
    {
        // Applies in every container: while something is being consumed no other consumable can be
        // used, and a broken item always looks disabled.
        if ((item.IsCanConsume() && _playerConsumeModel->IsInProgress()) || item.IsBroken())
            return true;
        if (containerId != ContainerID::Inventory && containerId != ContainerID::HotBar)
            return false; // the window's own container also holds what it has made
        // The filter belongs to the open window. Without one, nothing is filtered.
        const Ref<InventoryCellsViewModelBase>& window = _dragAndDropModel->InventoryCellsViewModel;
        return window && window->IsFiltered([&](const std::string& name) { return item.HasProperty(name); });
    }

    Injected<CollectCellDataModel> _collectCellDataModel;
    Injected<PlayerConsumeModel> _playerConsumeModel;
    Injected<RepairingItemsModel> _repairingItemsModel;
    Injected<ContainersModel> _containersModel;
    Injected<InventoryDragAndDropModel> _dragAndDropModel;
};
REGISTER_TYPE(CollectCellDataController)
} // namespace Game::Controllers
