/*
 * Runs the hot bar: one controller decides when it is shown, the other fills its cells and turns
 * input into actions. Taps, number keys and presses into the world go through UseCell, which
 * consumes or equips; the wheel goes to Equp directly. In the other direction, events from the
 * container, consumption, repair and movement redraw cells through GetCellData, which works out
 * their state anew from the models.
 */
#include "control/input/PlayerInput.h"
#include "control/input/PressDispatcher.h"
#include "control/player/PlayerMovementModel.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/UpdateModels.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemData.h"
#include "items/repair/RepairingItemsModel.h"
#include "items/windows/CollectCellDataModel.h"
#include "items/windows/HotBarHudController.h"
#include "ui/views/ViewControllerBase.h"
#include "vitals/consumption/ApplyItemModel.h"
#include "vitals/consumption/PlayerConsumeModel.h"
#include "vitals/status/StatsEffectModel.h"

using namespace Game::Models;

namespace Game::Controllers
{
// Shows the hot bar while the player is alive and isn't building.
class HotBarController : public HotBarHudController<Views::HotBarView, ViewConfigID::HotBar>
{
};
REGISTER_TYPE(HotBarController)
} // namespace Game::Controllers

namespace Game::Views
{
// A tap on a cell, or the key with its number, consumes an item that can be consumed, and equips any other item. The
// mouse wheel only equips items, and a press into the world then consumes the one in hand.
class HotBarViewController : public ViewControllerBase<HotBarView>
{
protected:
    void Show() override;
    void Hide() override;

private:
    HotBarCellData GetCellData(const CellModel& cell) const;
    bool IsDisabled(const SavableItem& item) const;
    void OnCellDown(HotBarCellView& view, PointerData&) { UseCell(view.Id); }
    void UseCell(int cellId);
    void ConsumeHeld();
    void ReadKeys();
    void OnChangeCell(CellModel& cell);
    void OnChangeEquipCell();
    void UpdateAllCells();

    ItemsContainer& Container() const { return _hotBarModel->ItemsContainer(); }
    // Cell ids serve as indices of the views, so the view needs at least as many cells as the
    // container.
    const Ref<HotBarCellView>& ViewOf(int cellId) const { return View()->Cells().at(static_cast<std::size_t>(cellId)); }

    Injected<HotBarModel> _hotBarModel;
    Injected<PlayerConsumeModel> _playerConsumeModel;
    Injected<RepairingItemsModel> _repairingItemsModel;
    Injected<StatsEffectModel> _statsEffectModel;
    Injected<ApplyItemModel> _applyItemModel;
    Injected<PlayerMovementModel> _playerMovementModel;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<PressDispatcher> _pressDispatcher;
};
REGISTER_TYPE(HotBarViewController)

void HotBarViewController::Show()
{
    Listen(Container().OnChangeCell, &HotBarViewController::OnChangeCell);
    Listen(_hotBarModel->OnChangeEquipCell, &HotBarViewController::OnChangeEquipCell);
    Listen(_playerConsumeModel->OnStartConsumeProcess, &HotBarViewController::UpdateAllCells);
    Listen(_playerConsumeModel->OnUpdateConsume, Ref(&Container()), &HotBarViewController::UpdateAllCells);
    Listen(_playerConsumeModel->OnEndConsumeProcess, &HotBarViewController::UpdateAllCells);
    Listen(_repairingItemsModel->OnUpdateRepairing, &HotBarViewController::UpdateAllCells);
    Listen(_repairingItemsModel->OnChangeCount, &HotBarViewController::UpdateAllCells);
    Listen(_playerMovementModel->OnChangeMovementID, &HotBarViewController::UpdateAllCells);
    Listen(_gameUpdateModel->OnUpdate, &HotBarViewController::ReadKeys);
    Listen(_pressDispatcher->OnConsume, &HotBarViewController::ConsumeHeld);
    for (const Ref<HotBarCellView>& view : View()->Cells())
    {
        view->SetAsPassive();
        Listen(view->OnPointDown_, &HotBarViewController::OnCellDown);
    }
    // The events report later changes, so the cells are filled once here.
    UpdateAllCells();
    // This class turns the flag on again in OnChangeEquipCell, when the equipped cell changes.
    _hotBarModel->SetCanPlayAudio(false);
}

void HotBarViewController::Hide()
{
    _hotBarModel->SetCanPlayAudio(false);
    // UseCell makes this view the container of the effect, but another view may have taken it
    // since; its effect is then left alone.
    if (_statsEffectModel->ViewContainer() == Ref<Transform>(View()->GetTransform()))
        _statsEffectModel->HideStatsEffect();
}

HotBarCellData HotBarViewController::GetCellData(const CellModel& cell) const
{
    HotBarCellData data;
    data.Id = cell.Id;
    data.IsVisibleBorder = cell.Id == _hotBarModel->EquipCellId();
    // The cell may already be empty while its last item is being consumed. The item then comes
    // from the consume model, so the cell goes on showing it with its progress.
    const bool isConsumed = _playerConsumeModel->IsConsumed(Container(), cell.Id);
    if (cell.IsEmpty() && !isConsumed)
        return data;
    const SavableItem& item = isConsumed ? *_playerConsumeModel->Item() : *cell.Item();
    ShowItem(data, item, *_repairingItemsModel);
    if (item.ItemData->StackSize > 1)
        data.Count = item.Count();
    if (isConsumed)
        data.ProgressConsumable = _playerConsumeModel->RemainingTimeNormalized();
    data.IsDisable = IsDisabled(item);
    return data;
}

// Consumables are blocked while one is being consumed, other items in water or when broken. This
// depends on models outside the container, which is why Show listens to them and redraws all
// cells.
bool HotBarViewController::IsDisabled(const SavableItem& item) const
{
    if (item.IsCanConsume())
        return _playerConsumeModel->IsInProgress();
    return _playerMovementModel->MovementID() == PlayerMovementID::Water || item.IsBroken();
}

void HotBarViewController::UseCell(int cellId)
{
    CellModel& cell = Container().GetCell(cellId);
    if (cell.IsEmpty())
        return;
    // Holds the item itself, since applying it may empty the cell, and the effect below still
    // needs it.
    const std::shared_ptr<SavableItem> item = cell.Item();
    // A consumable that can't be consumed at the moment is equipped instead.
    if (!item->IsCanConsume() || !_playerConsumeModel->IsCanConsume())
        return _hotBarModel->Equp(cellId);
    if (!_applyItemModel->ApplyItem(Container(), cell))
        return;
    _statsEffectModel->HideStatsEffect();
    _statsEffectModel->SetViewContainer(View()->GetTransform());
    _statsEffectModel->AddStatsEffect(item, ViewOf(cellId)->GetTransform().Position());
}

void HotBarViewController::ConsumeHeld()
{
    // Without this check UseCell would go on to Equp the cell that is already in hand.
    if (_playerConsumeModel->IsCanConsume())
        UseCell(_hotBarModel->EquipCellId());
}

void HotBarViewController::ReadKeys()
{
    const PlayerInput& input = *PlayerInput::Instance();
    const int count = Container().CountCells();
    // A negative value counts as no key, and a number beyond the last cell is ignored.
    if (const int cellId = input.HotBarCell(); cellId >= 0 && cellId < count)
        UseCell(cellId);
    if (const int step = input.HotBarStep())
    {
        // Adding count keeps the remainder from going negative: from cell 0 of 6, a step of -1
        // gives (0 - 1 + 6) % 6 = 5. Empty cells are passed over, so if 5 is empty, 4 is tried
        // next. Back at the equipped cell the loop ends, and nothing is equipped.
        int cellId = _hotBarModel->EquipCellId();
        do
            cellId = (cellId + step + count) % count;
        while (Container().IsEmptyCell(cellId) && cellId != _hotBarModel->EquipCellId());
        if (cellId != _hotBarModel->EquipCellId())
            _hotBarModel->Equp(cellId);
    }
}

void HotBarViewController::OnChangeCell(CellModel& cell)
{
    ViewOf(cell.Id)->SetData(GetCellData(cell));
}

void HotBarViewController::OnChangeEquipCell()
{
    _hotBarModel->SetCanPlayAudio(true);
    // Deselecting comes first: if both ids are the same, the cell still ends up selected.
    ViewOf(_hotBarModel->EquipCellIdLast())->Deselection();
    ViewOf(_hotBarModel->EquipCellId())->Selection();
}

void HotBarViewController::UpdateAllCells()
{
    for (const std::shared_ptr<CellModel>& cell : Container().Cells())
        OnChangeCell(*cell);
}
} // namespace Game::Views
