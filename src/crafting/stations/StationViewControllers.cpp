/*
 * Runs the windows of the campfire, the furnace and the loom. Show finds the station through the
 * player's raycast, makes it the active one of its group, and connects the section's switch to the
 * model and the model's events back to the view. The switch only changes the model; the window
 * follows when the model reports the change. Boosts and extra cells are sold through two purchase
 * buttons. Each kind of station supplies its group, view model and offers, and overrides little
 * else. The station can be null, so Show, AddSections and Update check for it first.
 */
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ids/AudioID.h"
#include "core/ids/ItemIDs.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "crafting/BoostButtons.h"
#include "crafting/stations/Stations.h"
#include "crafting/stations/StationViews.h"
#include "items/containers/ExpandsModel.h"
#include "items/definitions/ItemData.h"
#include "items/windows/ContainerWindowController.h"
#include "services/online/NetworkModel.h"
#include "services/settings/RemoteSettingsModel.h"
#include "story/tutorial/TutorialHilight.h"
#include "ui/audio/AudioSystem.h"
#include "ui/hud/HudModels.h"
#include "ui/views/ViewsSystem.h"

using namespace Game::Models;

namespace Game::Views
{
// The window with the station that the player looks at, beside the player's own items.
class StationViewController : public ContainerWindowController
{
protected:
    void Show() override;
    void Hide() override;
    void Update() override;

    struct Purchases
    {
        RemoteSettingID settings;
        PurchaseID boostWatch, boostGold, slotWatch, slotGold;
    };
    // Returned by reference, so the offers must outlive the call; the subclasses keep them in
    // static constants.
    virtual const Purchases& Offers() const = 0;
    virtual StationGroupModel& Group() const = 0;
    // The boost also runs down while a station rests or is empty.
    virtual MaybeRefusal WhyNoBoost() const;

    // The view of this window must be a StationView, or the cast throws.
    StationSectionView& Section() const { return *dynamic_cast<const StationView&>(*View()).Section(); }
    const Ref<StationModel>& Station() const { return _station; }
    void ShowWork(CellData& data, const SavableItem& item) const override;

private:
    const Ref<Transform>& InfoContainer() const override { return Section().Container(); }
    void SetEmptyDescriptionVisible(bool isVisible) override { Section().SetIsVisibleCookingProcess(isVisible); }
    void AddSections() override;
    std::vector<ContainerID> DivideTargets(ContainerID from) const override;
    void OnPointerDown(CellView& cell, PointerData& pointer) override;
    const RemoteSettings::StationRemoteSettings& Settings() const
    {
        return _remoteSettingsModel->Get<RemoteSettings::StationRemoteSettings>(Offers().settings);
    }

    void TurnOn() { _station->SetWorking(true); }
    void TurnOff() { _station->SetWorking(false); }
    void OnChangeWorking();
    void OnChangeCell(CellModel&);

    void ShowButtons();
    void ShowBoostButton();
    void ShowAddCellButton();
    void UpdateBoost();
    void OnStartBoost();
    void OnExpand(int level);

    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
    Injected<ExpandsModel> _expandsModel;
    Injected<RemoteSettingsModel> _remoteSettingsModel;

    Ref<StationModel> _station;
    std::shared_ptr<ExpandModel> _expandModel;
    PurchaseButton _boostButton;
    PurchaseButton _addCellButton;
};

void StationViewController::Show()
{
    using Self = StationViewController;
    // The raycast may be empty and may hit no object. The search goes through the parents because
    // the collider that was hit can sit on a child of the station.
    const auto look = _playerEventHandler->RaycastData.Value();
    const Ref<GameObject> target = look ? look->HitObject() : nullptr;
    _station = target ? target->GetComponentInParent<StationModel>() : nullptr;
    Group().ActiveStation = _station;
    // AddSections reads both the station and the expand model, so they are set before the base
    // class runs. Without a station the group is None.
    _expandModel = _expandsModel->Get(_station ? _station->ExpandGroup() : ExpandGroup::None);
    ListenTo(Section().CookCells());
    ContainerWindowController::Show(); // without a station, it closes the window again
    if (!_station)
        return;
    Listen(Section().OnTurnOn, &Self::TurnOn);
    Listen(Section().OnTurnOff, &Self::TurnOff);
    Listen(_station->OnChangeWorking(), &Self::OnChangeWorking);
    Listen(_station->OnStartBoost, &Self::OnStartBoost);
    Listen(_station->OnUpdateBoostRemainingTime, &Self::UpdateBoost);
    Listen(_station->OnEndBoost, &Self::UpdateBoost);
    Listen(_station->ItemsContainer().OnChangeCell, &Self::OnChangeCell);
    Listen(_expandModel->OnExpand, &Self::OnExpand);
    Listen(_networkModel->OnInternetConnectionStateChange, &Self::ShowButtons);
    // Events report only later changes, so the buttons, the switch and the cells are brought up to
    // date once by hand.
    ShowButtons();
    OnChangeWorking();
}

void StationViewController::Hide()
{
    _boostButton.Hide();
    _addCellButton.Hide();
    ContainerWindowController::Hide();
    // Cleared last, so the group still has its active station while the base class closes the
    // window.
    Group().ActiveStation = nullptr;
}

void StationViewController::Update()
{
    // Everything below needs the station, so a window without one closes itself and skips the
    // rest.
    if (!_station)
        return _viewsSystem->Hide(View());
    // Fuel burns down, and comes in several ways.
    Section().SetRefusal(
        _station->CanWork() ? MaybeRefusal()
                            : Refusal{"campfire", LocalizationKeyID::Why_NoFuel, LocalizationKeyID::Why_NoFuel_Help});
    ContainerWindowController::Update();
}

void StationViewController::AddSections()
{
    ContainerWindowController::AddSections();
    if (!_station)
        return;
    // The container should hold the starting cells plus one for each bought level. With 4 at the
    // start, level 2 and 5 cells present, 4 + 2 - 5 = 1 cell is added. With 7 present the sum is
    // -1, which max turns into 0, so cells are never taken away here.
    ItemsContainer& container = _station->ItemsContainer();
    // Adds the cells that were bought while another station was open.
    container.AddCells(std::max(_station->CountCellsStart() + _expandModel->ExpandLevel() - container.CountCells(), 0));
    // The count is read again after the cells were added, so new cells are shown as open at once.
    AddSection(Group().ContainerID(), ArrangeOpenCells(Section().CookCells(), container.CountCells(), *_expandModel));
}

std::vector<ContainerID> StationViewController::DivideTargets(ContainerID from) const
{
    using enum ContainerID;
    const ContainerID station = Group().ContainerID();
    // Items already in the station may be divided within it or into the player's own containers.
    // From anywhere else, the station is added behind the usual targets.
    if (from == station)
        return {station, Inventory, HotBar};
    std::vector<ContainerID> targets = ContainerWindowController::DivideTargets(from);
    targets.push_back(station);
    return targets;
}

void StationViewController::ShowWork(CellData& data, const SavableItem& item) const
{
    // Progress is filled in only for cells of this station, and only while it works; other cells
    // keep their data as it was.
    if (data.ContainerId != static_cast<int>(Group().ContainerID()) || !_station->IsWorking())
        return;
    // A running boost is not enough to mark a cell: the item must also be one that the boost
    // speeds up. At a campfire, food that can be overcooked stays unmarked.
    data.ProcessAmount = _station->RemainingOf(item);
    data.IsBoost = _station->IsBoost() && _station->CanBeBoosted(item);
}

// Items in a station can be dragged at the first touch, as its list doesn't scroll.
void StationViewController::OnPointerDown(CellView& cell, PointerData& pointer)
{
    if (cell.ContainerId != static_cast<int>(Group().ContainerID()))
        return ContainerWindowController::OnPointerDown(cell, pointer);
    // During a drag, another touch must not move the selection away from the dragged item.
    if (Cells().IsHasDrag())
        return;
    Cells().SelectCell(Group().ContainerID(), cell.Id);
    Cells().HighlightCell(Group().ContainerID(), cell.Id);
}

void StationViewController::OnChangeWorking()
{
    Section().SetIsWorking(_station->IsWorking());
    // ShowWork depends on the working state, so the cells are refreshed too. So does WhyNoBoost,
    // hence the boost update.
    UpdateCells();
    UpdateBoost();
}

void StationViewController::OnChangeCell(CellModel&)
{
    _boostButton.UpdatePrice();
    // Adding or removing an item can change the number of boostable items, and with it whether a
    // boost is refused.
    UpdateBoost();
}

void StationViewController::ShowButtons()
{
    ShowBoostButton();
    ShowAddCellButton();
}

void StationViewController::ShowBoostButton()
{
    // The callback holds the station itself and not this controller, so a purchase boosts the
    // station it was offered for, even if the window has since moved on to another.
    _boostButton.Show(
        {ViewConfigID::BoostWatchButton, ViewConfigID::BoostGoldButton, Offers().boostWatch, Offers().boostGold,
         Settings().IsBoostGold},
        Section().ContainerBoostButton(),
        [station = _station]
        {
            if (station)
                station->Boost();
        });
    // UpdateBoost works on the button's current view, so it comes after the button is shown.
    UpdateBoost();
}

void StationViewController::ShowAddCellButton()
{
    // At the highest level there is nothing left to sell. Otherwise the callback keeps its own
    // share of the expand model, which doesn't depend on the window staying open.
    if (_expandModel->IsMaxLevel())
        return _addCellButton.Hide();
    _addCellButton.Show(
        {ViewConfigID::AddCellWatch, ViewConfigID::AddCellGold, Offers().slotWatch, Offers().slotGold,
         Settings().IsBuySlotGold},
        Section().ContainerExpandLootCell(), [expand = _expandModel] { expand->ExpandCells(); });
}

void StationViewController::UpdateBoost()
{
    // The cast gives null when no button is shown or it is of another kind, and then there is
    // nothing to update. Without a boost, the button gets nullopt instead of a remaining time.
    if (auto* const button = dynamic_cast<BoostButtonWatchView*>(_boostButton.View().Get()))
        button->SetBoost(
            _station->IsBoost() ? std::optional(_station->BoostRemainingTimeNormalized()) : std::nullopt, WhyNoBoost());
}

MaybeRefusal StationViewController::WhyNoBoost() const
{
    using enum LocalizationKeyID;
    // Both conditions are needed: a station at rest with 2 boostable items is refused, and so is a
    // working one with 0.
    return _station->IsWorking() && _station->BoostableItemsCount() > 0
               ? MaybeRefusal()
               : Refusal{"bolt", Why_NoBoost, Why_NoBoost_Help};
}

void StationViewController::OnStartBoost()
{
    _audioSystem->PlayOnce(AudioID::BoostButton);
    UpdateBoost();
}

void StationViewController::OnExpand(int)
{
    // The button disappears if this was the last level; the rebuild then lets the new cell appear.
    ShowAddCellButton();
    RebuildSections();
}

// Binds a station kind to its group and view model by type, so the shared controller can reach
// both through their base classes.
template <class Group_, class ViewModel>
class StationWindowController : public StationViewController
{
protected:
    StationGroupModel& Group() const override { return *_group; }
    InventoryCellsViewModelBase& Cells() const override { return *_viewModel; }

    Injected<Group_> _group;
    Injected<ViewModel> _viewModel;
};

class CampFireViewController : public StationWindowController<CampFiresModel, CampFireViewModel>
{
protected:
    void Show() override;
    void Hide() override;

private:
    const Purchases& Offers() const override
    {
        static constexpr Purchases offers{
            RemoteSettingID::CampFire, PurchaseID::CampFireBoostWatch, PurchaseID::CampFireBoostGold,
            PurchaseID::CampFireSlotBuyWatch, PurchaseID::CampFireSlotBuyGold};
        return offers;
    }
    MaybeRefusal WhyNoBoost() const override // the boost stops with the fire
    {
        using enum LocalizationKeyID;
        // Unlike the general rule, this doesn't ask whether the station works: an unlit campfire
        // with one boostable item still accepts a boost.
        return Station()->BoostableItemsCount() > 0 ? MaybeRefusal() : Refusal{"bolt", Why_NoBoost, Why_Cook_Help};
    }

    Ref<GameObject> GetSwitchButton() { return Section().TurnOnButton(); }
    Ref<GameObject> GetBoostButton() { return Section().ContainerBoostButton()->GetGameObject(); }
    void HighlightCell(const CellInfo& cell);
    void RemoveHighlights();
    void ShowDrag(const CellInfo& from, const CellInfo& to);
    void StopDrag() { _dragItemViewModel->SetShow(false); }

    std::vector<Ref<GameObject>> _hilightedCells;
};
REGISTER_TYPE(CampFireViewController)

void CampFireViewController::Show()
{
    using Self = CampFireViewController;
    StationWindowController::Show();
    Listen(_viewModel->OnGetSwitchFireModeButton, &Self::GetSwitchButton);
    Listen(_viewModel->OnGetBoostsButton, &Self::GetBoostButton);
    Listen(_viewModel->OnTutorialHilightCell, &Self::HighlightCell);
    Listen(_viewModel->OnRemoveAllTutorialCellsHilight, &Self::RemoveHighlights);
    Listen(_viewModel->OnTutorialDragAnimation, &Self::ShowDrag);
    Listen(_viewModel->OnStopTutorialDragAnimation, &Self::StopDrag);
    // Announced last, so that whoever reacts to OnShowChanged finds the hooks for the buttons
    // answered and the tutorial events heard.
    _viewModel->Show(true);
}

void CampFireViewController::Hide()
{
    StationWindowController::Hide();
    RemoveHighlights();
    _viewModel->Show(false);
    StopDrag();
}

void CampFireViewController::HighlightCell(const CellInfo& cell)
{
    // The tutorial may name a cell that has no view in this window; it is then skipped.
    const Ref<CellView> view = FindCellView(cell);
    if (!view)
        return;
    TutorialHilightAndAnimation::Set(view->GetGameObject(), true);
    // Remembered so that RemoveHighlights can undo exactly the highlights that were set.
    _hilightedCells.emplace_back(view->GetGameObject());
}

void CampFireViewController::RemoveHighlights()
{
    // The list is emptied before the loop runs, so a further call, such as the one from Hide after
    // the tutorial has cleaned up, does nothing.
    for (const Ref<GameObject>& cell : std::exchange(_hilightedCells, {}))
        TutorialHilightAndAnimation::Set(cell, false);
}

void CampFireViewController::ShowDrag(const CellInfo& from, const CellInfo& to)
{
    const Ref<CellView> start = FindCellView(from), end = FindCellView(to);
    // The hint needs both ends, so it isn't shown if either cell is missing.
    if (!start || !end)
        return;
    _dragItemViewModel->SetDragData(start->GetTransform(), end->GetTransform());
    _dragItemViewModel->SetShow(true);
}

class FurnaceViewController : public StationWindowController<FurnaceGroupModel, FurnaceViewModel>
{
    void ShowWork(CellData& data, const SavableItem& item) const override
    {
        // The base method may return early for a furnace at rest, but the count below is still
        // set. For an item with a stack size of 20 and a count of 1, the cell gets 1.
        StationWindowController::ShowWork(data, item);
        if (data.ContainerId == static_cast<int>(ContainerID::Furnace) && item.ItemData->StackSize > 1)
            data.Count = item.Count(); // shown even for a single item
    }
    const Purchases& Offers() const override
    {
        static constexpr Purchases offers{
            RemoteSettingID::Furnace, PurchaseID::FurnaceBoostWatch, PurchaseID::FurnaceBoostGold,
            PurchaseID::FurnaceSlotBuyWatch, PurchaseID::FurnaceSlotBuyGold};
        return offers;
    }
};
REGISTER_TYPE(FurnaceViewController)

class LoomViewController : public StationWindowController<LoomGroupModel, LoomViewModel>
{
    const Purchases& Offers() const override
    {
        static constexpr Purchases offers{
            RemoteSettingID::Loom, PurchaseID::LoomBoostWatch, PurchaseID::LoomBoostGold, PurchaseID::LoomSlotBuyWatch,
            PurchaseID::LoomSlotBuyGold};
        return offers;
    }
};
REGISTER_TYPE(LoomViewController)
} // namespace Game::Views
