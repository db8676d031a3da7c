/*
 * Runs the steps that teach looting and putting on shoes. TutorialStep_Loot gives chest steps a
 * second way to end: after FollowWindow, closing the target's window without a free cell is
 * enough, as the player can't carry more. The loot box step gets its box from a spawner and ends
 * when that reports it collected. The equipment step collects changes in a flag, and its
 * CheckState clears the old hints before it shows those for the current state.
 */
#include "tutorial/steps/LootSteps.h"

#include "core/ids/ViewConfigID.h"
#include "core/update/UpdateModels.h"
#include "items/containers/ContainersModel.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryEquipmentModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/windows/ContainerViewModels.h"
#include "items/windows/InventoryButton.h"
#include "items/world/LootObject.h"
#include "story/tutorial/TutorialHilight.h"
#include "story/tutorial/TutorialSimpleDarkViewModel.h"
#include "tutorial/Marking.h"
#include "tutorial/spawners/TutorialSpawners.h"
#include "ui/hud/HudModels.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Tutorial
{
void TutorialStep_Loot::FollowWindow()
{
    _wasOpen = false;
    Listen(_viewModel->OnShowChanged, &TutorialStep_Loot::OnShowChanged);
}

void TutorialStep_Loot::OnShowChanged()
{
    // With a free cell left the step goes on, so the player can open the chest again and take the
    // rest.
    if (_wasOpen && !_viewModel->IsShow() && !HasRoom())
        return TutorialNextStep();
    // Remembered while the window is open, because the active loot may no longer be known when it
    // closes.
    _wasOpen = _viewModel->IsShow() && IsTargetSelected();
}

bool TutorialStep_Loot::HasRoom() const
{
    return _inventoryOperationsModel->GetEmptyCellsCount() > 0;
}

void TutorialStep_LootBox::OnStart()
{
    using Self = TutorialStep_LootBox;
    const Ref<TutorialLootBoxSpawner> spawner = TutorialLootBoxSpawner::Instance;
    if (!spawner)
        return TutorialNextStep();
    Listen(_viewModel->OnShowChanged, &Self::UpdateHilight);
    FollowWindow();
    Listen(spawner->OnLootBoxCollected, &Self::CheckConditions);
    ShowTaskMessage(true, LocalizationKeyID::Tutorial_Get_Items, spawner->LootBoxIcon());
    _stepTapHint = NewSubStep<TutorialStep_TapHint>(
        {}, [](GameObject& object) { return static_cast<bool>(object.GetComponent<LootObject>()); });
    _stepTapHint->Enter();
    // A spawner that isn't ready yet calls Spawn through OnInit.
    if (spawner->Inited())
        Spawn();
    else
        Listen(spawner->OnInit, &Self::Spawn);
}

void TutorialStep_LootBox::Spawn()
{
    const Ref<TutorialLootBoxSpawner> spawner = TutorialLootBoxSpawner::Instance;
    spawner->TrySpawnLootBox();
    // The box may have been collected already. Then it gets no marker, and CheckConditions below
    // ends the step.
    if (!spawner->IsLootBoxCollected())
    {
        constexpr int tokenConfigId = 4; // a chest
        GiveMarker(*spawner->LootBoxObject(), tokenConfigId);
    }
    UpdateHilight();
    CheckConditions();
}

void TutorialStep_LootBox::OnEnd()
{
    SetHilight(false);
    Drop(_stepTapHint);
    // The spawner or its box may be gone by now, so both are tested before the marker is removed.
    if (const auto spawner = TutorialLootBoxSpawner::Instance; spawner && spawner->LootBoxObject())
        RemoveMarker(*spawner->LootBoxObject());
}

// Asks the spawner whether the active loot is its own, so opening some other chest neither lights
// the button nor ends the step.
bool TutorialStep_LootBox::IsTargetSelected() const
{
    const auto loot = dynamic_cast<LootObject*>(_lootGroupModel->ActiveLoot.Get());
    return loot && TutorialLootBoxSpawner::Instance && TutorialLootBoxSpawner::Instance->IsSpawnedLootObject(loot);
}

void TutorialStep_LootBox::CheckConditions()
{
    if (TutorialLootBoxSpawner::Instance->IsLootBoxCollected())
        TutorialNextStep();
}

// Without a free cell the button stays unlit, since taking everything would fail. Closing the
// window then ends the step through OnShowChanged.
void TutorialStep_LootBox::UpdateHilight()
{
    SetHilight(_viewModel->IsShow() && IsTargetSelected() && HasRoom());
}

void TutorialStep_LootBox::SetHilight(bool isLit)
{
    _viewModel->SetTakeAllButtonHilight(isLit);
    _tutorialSimpleDarkViewModel->FadeTo(isLit);
}

void TutorialStep_Equipment::OnStart()
{
    using Self = TutorialStep_Equipment;
    _slotCellId = _inventoryEquipmentModel->GetSlotIdByCategory(EquipmentCategory::Shoes);
    _slotCell = _inventoryEquipmentModel->ItemsContainer().GetCell(_slotCellId);
    Listen(_viewsSystem->OnEndShow, ViewConfigID::InventoryPlayer, &Self::CheckLater);
    Listen(_viewsSystem->OnEndHide, ViewConfigID::InventoryPlayer, &Self::CheckLater);
    Listen(_slotCell->OnChange, &Self::OnCellChanged);
    Listen(_inventoryModel->ItemsContainer().OnChangeCell, &Self::OnCellChanged);
    Listen(_hotBarModel->ItemsContainer().OnChangeCell, &Self::OnCellChanged);
    Listen(_gameUpdateModel->OnUpdate, &Self::OnUpdate);
    ShowTaskMessage(
        true, LocalizationKeyID::Tutorial_Equip_Shoes, Models::ItemsDB::Instance().GetItem(k_equipItemName).Icon);
    // Only sets the flag, so the first check runs in the next OnUpdate, and not during a drag.
    CheckLater();
}

void TutorialStep_Equipment::OnEnd()
{
    SetFinishState();
}

// Waits for the end of a drag, and ignores changes made by this step itself.
void TutorialStep_Equipment::OnUpdate()
{
    if (_inventoryPlayerViewModel->IsHasDrag() || !std::exchange(_isChanged, false))
        return;
    CheckState();
    // Providing shoes in SetEquipState can change a cell and set the flag again. Left set, it
    // would make the next update tear down the hints and build them anew.
    _isChanged = false;
}

void TutorialStep_Equipment::CheckState()
{
    SetFinishState();
    // Anything in the slot counts, not just the shoes of this lesson.
    if (_slotCell->IsHasItem())
        TutorialNextStep();
    else if (_viewsSystem->IsShow(ViewConfigID::InventoryPlayer))
        SetEquipState();
    else
        _inventoryButtonViewModel->SetPulseAnimation(true);
}

void TutorialStep_Equipment::SetEquipState()
{
    // If the shoes can't be given to the player, they go straight into the slot and the lesson is
    // skipped.
    if (!EnsureEnoughItem(k_equipItemName, k_requiaredItemCount))
    {
        _slotCell->SetItem(
            Share<SavableItem>(Models::ItemsDB::Instance().GetItem(k_equipItemName), k_requiaredItemCount));
        return TutorialNextStep();
    }
    const auto [container, cell] = FindShoes();
    const Ref<GameObject> source = _inventoryPlayerViewModel->GetCell(container, cell);
    const Ref<GameObject> slot = _inventoryPlayerViewModel->GetCell(ContainerID::Equipment, _slotCellId);
    // Tested before the screen is darkened, so a cell that the window doesn't provide leaves no
    // half of the hint behind.
    if (!source || !slot)
        return;
    _tutorialSimpleDarkViewModel->SetShow(true);
    _lit = {source, slot, _inventoryPlayerViewModel->GetApplyButton()}; // the button puts them on, too
    for (const Ref<GameObject>& control : _lit)
        TutorialHilightAndAnimation::Set(control, true);
    _inventoryPlayerViewModel->SelectCell(container, cell);
    _inventoryPlayerViewModel->HighlightCell(container, cell);
    _dragItemViewModel->SetDragData(source->GetTransform(), slot->GetTransform());
    _dragItemViewModel->SetShow(true);
}

// Runs before each check and in OnEnd. The exchange empties _lit, so a repeated call finds no
// controls to unlight.
void TutorialStep_Equipment::SetFinishState()
{
    _tutorialSimpleDarkViewModel->SetShow(false);
    _inventoryButtonViewModel->SetPulseAnimation(false);
    for (const Ref<GameObject>& control : std::exchange(_lit, {}))
        TutorialHilightAndAnimation::Set(control, false);
    _dragItemViewModel->SetShow(false);
}

// The bag comes before the hot bar: shoes in bag cell 4 and hot bar cell 0 give Inventory and 4.
// Without any, the result is None and 0.
std::pair<ContainerID, int> TutorialStep_Equipment::FindShoes() const
{
    const int id = Models::ItemsDB::Instance().GetItem(k_equipItemName).Id;
    for (const auto& [container, cells] :
         {std::pair(ContainerID::Inventory, &_inventoryModel->ItemsContainer()),
          std::pair(ContainerID::HotBar, &_hotBarModel->ItemsContainer())})
        for (int i = 0; i < cells->CountCells(); ++i)
            if (cells->IsHasItemInCell(i, id))
                return {container, i};
    return {ContainerID::None, 0};
}
} // namespace Game::Tutorial
