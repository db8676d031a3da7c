/*
 * Runs the rabbit hunt and the cooking lesson. The hunt chains two sub-steps: the end of the kill
 * starts the pickup, whose end finishes the step. The cooking step works from state instead:
 * events only set a flag, OnUpdate turns it into a single CheckState, Look derives the task from
 * the window, the containers and the fire, and the hints are rebuilt only if the result differs
 * from the one shown. It finishes when the cooked meat is about to be eaten.
 */
#include "tutorial/steps/HuntingSteps.h"

#include "core/ids/PurchaseID.h"
#include "core/update/UpdateModels.h"
#include "crafting/stations/Stations.h"
#include "crafting/stations/StationViews.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/Currencies.h"
#include "items/service/InventoryOperationsModel.h"
#include "services/purchases/PurchasesModel.h"
#include "story/tutorial/TutorialHilight.h"
#include "story/tutorial/TutorialSimpleDarkViewModel.h"
#include "tutorial/Marking.h"
#include "tutorial/SimpleTutorialController.h"
#include "vitals/consumption/ApplyItemModel.h"

namespace Game::Tutorial
{
using Models::CellInfo;

void TutorialStep_HuntRabbit::OnStart()
{
    const auto places = SimpleTutorialController::Find();
    SetState(NewSubStep<TutorialStep_KillEnemy>(
        [this] { StartTakeTask(); }, places ? places->Rabbit() : nullptr, LocalizationKeyID::Tutorial_Kill_Rabbit));
}

void TutorialStep_HuntRabbit::StartTakeTask()
{
    SetState(NewSubStep<TutorialStep_TakeItem>([this] { TutorialNextStep(); }, targetItemID, tokenConfigID));
    ShowTaskMessage(true, LocalizationKeyID::Tutorial_Take_Loot);
}

void TutorialStep_CookMeat::OnStart()
{
    using Self = TutorialStep_CookMeat;
    const auto places = SimpleTutorialController::Find();
    _firePlace = places ? places->FirePlace() : nullptr;
    _campFire = _firePlace ? _firePlace->GetComponentInChildren<CampFireModel>(true) : nullptr;
    // Without a fire there is nothing to teach, so the step is skipped. OnEnd can therefore meet a
    // null _firePlace or _campFire.
    if (!_campFire)
        return TutorialNextStep();
    constexpr int tokenConfigId = 14; // a fire
    GiveMarker(*_firePlace, tokenConfigId);
    // Forgetting the last situation makes the CheckState below build all the hints, even if a
    // restart finds the same situation as before.
    _situation.reset();
    _stepTapHint = NewSubStep<TutorialStep_TapHint>(
        {}, [](GameObject& object) { return static_cast<bool>(object.GetComponentInParent<CampFireModel>()); });
    Listen(_campFireViewModel->OnShowChanged, &Self::CheckLater);
    Listen(_campFireViewModel->OnIsHasDragChanged, &Self::CheckLater);
    Listen(_campFire->OnChangeFireState, &Self::CheckLater);
    Listen(_campFire->OnStartBoost, &Self::CheckLater);
    Listen(_campFire->OnEndBoost, &Self::CheckLater);
    Listen(_campFire->OnCook, &Self::OnCook);
    for (ItemsContainer* const container :
         {&_campFire->ItemsContainer(), &_hotBarModel->ItemsContainer(), &_inventoryModel->ItemsContainer()})
        Listen(container->OnChangeCell, &Self::OnCellChanged);
    Listen(_applyItemModel->OnPreApplyItem, &Self::OnPreApplyItem);
    Listen(_gameUpdateModel->OnUpdate, &Self::OnUpdate);
    CheckState();
}

void TutorialStep_CookMeat::OnEnd()
{
    if (_firePlace)
        RemoveMarker(*_firePlace);
    UndoModifications();
    Drop(_stepTapHint);
}

// Relies on the cell still holding the item, because the name is read from it. Other food leaves
// the step running.
void TutorialStep_CookMeat::OnPreApplyItem(ItemsContainer&, CellModel& cell)
{
    if (cell.IsHasItem() && cell.Item()->Name() == k_coockedMeatName)
        TutorialNextStep();
}

// Waits for the end of a drag, and handles all the changes of a frame together.
void TutorialStep_CookMeat::OnUpdate()
{
    // The order of the tests matters: during a drag the exchange isn't reached, so the flag
    // survives until the drag is over. It is cleared before CheckState, so a change raised inside
    // CheckState is kept for the next update.
    if (_campFireViewModel->IsHasDrag() || !std::exchange(_isChanged, false))
        return;
    CheckState();
}

// Tests the tasks from the last to the first, so the player lands on the furthest one that fits.
// With the window closed the fire's cells aren't searched: cooked meat in the hot bar gives
// Tutorial_Eat_Meat, but cooked meat still on the fire gives Tutorial_Use_Campfire.
TutorialStep_CookMeat::Situation TutorialStep_CookMeat::Look() const
{
    using enum LocalizationKeyID;
    // The window may belong to another fire, which doesn't count as open here.
    const bool isOpen = _campFireViewModel->IsShow() && _campFiresModel->ActiveStation == _campFire;
    if (!isOpen)
        return {Find(k_coockedMeatName, false) ? Tutorial_Eat_Meat : Tutorial_Use_Campfire};
    if (const auto cooked = Find(k_coockedMeatName, true))
        return {Tutorial_Eat_Meat, isOpen, cooked};
    // Find looks at the fire first, so a hit elsewhere means that no raw meat is on the fire. With
    // no raw meat at all the cell stays empty, and ShowDrag provides some.
    if (const auto raw = Find(k_rawMeatName, true); !raw || raw->containerID != ContainerID::CampFire)
        return {Tutorial_Meat_Campfire, isOpen, raw};
    if (!_campFire->IsFire())
        return {Tutorial_TurnOn_Fire, isOpen};
    return {_campFire->IsBoost() ? Tutorial_Wait : Tutorial_SpeedUp_Process, isOpen};
}

void TutorialStep_CookMeat::CheckState()
{
    const Situation situation = Look();
    // The cell is part of the comparison, so moving the raw meat to another cell renews the drag
    // hint. An empty _situation equals nothing and always passes.
    if (_situation == situation)
        return;
    _situation = situation;
    _tutorialSimpleDarkViewModel->SetShow(situation.isOpen);
    RemoveTutorialHilights();
    ShowTaskMessage(true, situation.task);
    // Meat cooks only during Tutorial_Wait, that is with the window open, the fire lit and the
    // boost running, so it can't be done before the player has seen these controls. Closing the
    // window blocks cooking again.
    _campFire->BlockCoockingOnFire = situation.task != LocalizationKeyID::Tutorial_Wait;
    if (!situation.isOpen)
        return _stepTapHint->Enter();
    _stepTapHint->Exit();
    switch (situation.task)
    {
    // The cell is set here, because with an open window Look picks this task only after finding
    // cooked meat.
    case LocalizationKeyID::Tutorial_Eat_Meat:
        _campFireViewModel->SelectCell(situation.cell->containerID, situation.cell->cellId);
        _campFireViewModel->HighlightCell(situation.cell->containerID, situation.cell->cellId);
        return Light(_campFireViewModel->GetApplyButton());
    case LocalizationKeyID::Tutorial_Meat_Campfire:
        return ShowDrag();
    case LocalizationKeyID::Tutorial_TurnOn_Fire:
        EnsureFuel();
        return Light(_campFireViewModel->GetSwitchFireModeButton());
    case LocalizationKeyID::Tutorial_SpeedUp_Process:
        EnsureCoins();
        return Light(_campFireViewModel->GetBoostsButton());
    default:
        return;
    }
}

// If isOnFire is false, the fire's entry holds a null pointer, which the loop condition skips. No
// match gives an empty optional.
std::optional<CellInfo> TutorialStep_CookMeat::Find(const char* itemName, bool isOnFire) const
{
    const int id = Models::ItemsDB::Instance().GetItem(itemName).Id;
    const std::pair<ContainerID, ItemsContainer*> containers[] = {
        {ContainerID::CampFire, isOnFire ? &_campFire->ItemsContainer() : nullptr},
        {ContainerID::HotBar, &_hotBarModel->ItemsContainer()},
        {ContainerID::Inventory, &_inventoryModel->ItemsContainer()}};
    for (const auto& [container, cells] : containers)
        for (int i = 0; cells && i < cells->CountCells(); ++i)
            if (cells->IsHasItemInCell(i, id))
                return CellInfo{container, i};
    return {};
}

void TutorialStep_CookMeat::ShowDrag()
{
    ItemsContainer& fire = _campFire->ItemsContainer();
    // Meat that can't be given to the player goes straight onto the fire, and the drag is skipped:
    // the changed cell leads to a new check, which finds the meat there and moves on to the next
    // task.
    if (!EnsureEnoughItem(k_rawMeatName, k_requiaredRawMeatCount))
    {
        if (fire.AddItems(Models::ItemsDB::Instance().GetItem(k_rawMeatName).Id, k_requiaredRawMeatCount) > 0)
            _situation.reset(); // the fire is full, too: the next change may make room
        return;
    }
    const auto from = Find(k_rawMeatName, false);
    const Ref<CellModel> empty = fire.GetEmptyCell();
    // If the fire has no empty cell, the animation points at cell 2.
    const CellInfo to{ContainerID::CampFire, empty ? empty->Id : 2};
    _tutorialSimpleDarkViewModel->PlayAnimation();
    _campFireViewModel->TutorialHilightCell(from->containerID, from->cellId);
    _campFireViewModel->TutorialHilightCell(to.containerID, to.cellId);
    _campFireViewModel->SelectCell(from->containerID, from->cellId);
    _campFireViewModel->HighlightCell(from->containerID, from->cellId);
    _campFireViewModel->DoTutorialDragAnimation(*from, to);
}

// Without wood the fire would go out at once.
void TutorialStep_CookMeat::EnsureFuel()
{
    constexpr float enough = 60;
    // Only ever raises the fuel: 20 becomes 60, while 90 stays.
    if (_campFire->FuelAmount() < enough)
        _campFire->SetFuelAmount(enough);
}

void TutorialStep_CookMeat::EnsureCoins()
{
    const auto price = _purchasesModel->GetInfo<Purchases::IPurchaseCoinInfo>(PurchaseID::CampFireBoostGold);
    constexpr int priceForBoost = 10;
    // Tops up just the difference: at a price of 15 and with 4 coins, 11 are added. If no price is
    // known, 10 is assumed, and a player with 12 coins gets nothing.
    if (const int missing = std::max(priceForBoost, price ? price->CoinCost() : 0) - _coinsModel->Coins(); missing > 0)
        _coinsModel->Adjust(missing);
}

// Only one button is remembered, so RemoveTutorialHilights has to run before the next one is lit,
// as CheckState does.
void TutorialStep_CookMeat::Light(const Ref<GameObject>& button)
{
    _litButton = button;
    TutorialHilightAndAnimation::Set(button, true);
}

void TutorialStep_CookMeat::RemoveTutorialHilights()
{
    TutorialHilightAndAnimation::Set(std::exchange(_litButton, nullptr), false);
    _campFireViewModel->RemoveAllTutorialCellsHilight();
    _campFireViewModel->StopTutorialDragAnimation();
}

// The block on cooking is stored in the fire itself and would outlast the step if it weren't
// lifted here.
void TutorialStep_CookMeat::UndoModifications()
{
    if (_campFire)
        _campFire->BlockCoockingOnFire = false;
    _tutorialSimpleDarkViewModel->SetShow(false);
    RemoveTutorialHilights();
    ShowTaskMessage(false);
}
} // namespace Game::Tutorial
