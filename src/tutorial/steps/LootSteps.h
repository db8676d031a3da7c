/*
 * Declares the tutorial steps for emptying a container and for putting on shoes. The looting base
 * holds the models of the loot window and leaves one question to its subclasses, whether the open
 * container counts; TutorialStep_LootBox answers it and adds a tap hint and highlighting. In the
 * equipment step, change handlers only raise a flag, and the check of the state is a separate
 * method.
 */
#pragma once

#include "core/ids/ItemIDs.h"
#include "tutorial/steps/SubSteps.h"

namespace Game
{
class CellModel;
}
namespace Game::Models
{
class HotBarModel;
class InventoryButtonViewModel;
class InventoryEquipmentModel;
class InventoryLootViewModel;
class InventoryModel;
class InventoryPlayerViewModel;
class LootGroupModel;
class TutorialSimpleDarkViewModel;
} // namespace Game::Models
namespace Game::Views
{
class ViewsSystem;
}

namespace Game::Tutorial
{
// The player has to empty a container. A player without enough room may leave it after looking inside.
class TutorialStep_Loot : public TutorialStepBase
{
public:
    using TutorialStepBase::TutorialStepBase;

protected:
    void FollowWindow();
    virtual bool IsTargetSelected() const = 0; // whether the open container is the right one
    bool HasRoom() const;
    Injected<Models::InventoryLootViewModel> _viewModel;
    Injected<Models::LootGroupModel> _lootGroupModel;

private:
    void OnShowChanged();

    bool _wasOpen = false;
};

class TutorialStep_LootBox : public TutorialStep_Loot
{
public:
    using TutorialStep_Loot::TutorialStep_Loot;

protected:
    void OnStart() override;
    void OnEnd() override;

private:
    void Spawn();
    void CheckConditions();
    // Private here, yet the base can still call it, because access is checked against the base's
    // own protected declaration.
    bool IsTargetSelected() const override;
    void UpdateHilight();
    void SetHilight(bool isLit);

    // The hint never completes by itself, so this step has to end it.
    std::unique_ptr<TutorialStep_TapHint> _stepTapHint;
    Injected<Models::TutorialSimpleDarkViewModel> _tutorialSimpleDarkViewModel;
};

// The player has to put on shoes.
class TutorialStep_Equipment : public TutorialStepBase
{
public:
    using TutorialStepBase::TutorialStepBase;

protected:
    void OnStart() override;
    void OnEnd() override;

private:
    static constexpr const char* k_equipItemName = "Shoes2";
    static constexpr int k_requiaredItemCount = 1;

    // Does no work beyond raising the flag, so several changes before the flag is next read count
    // as one.
    void CheckLater() { _isChanged = true; }
    // Which cell changed makes no difference; the parameter only fits the signature of an event
    // that passes a cell.
    void OnCellChanged(CellModel&) { CheckLater(); }
    void OnUpdate();
    void CheckState();
    void SetEquipState();
    void SetFinishState();
    std::pair<ContainerID, int> FindShoes() const; // None and 0 if there are none

    int _slotCellId = 0;
    Ref<CellModel> _slotCell;
    bool _isChanged = false;
    std::vector<Ref<GameObject>> _lit;
    Injected<Models::TutorialSimpleDarkViewModel> _tutorialSimpleDarkViewModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Injected<Models::InventoryEquipmentModel> _inventoryEquipmentModel;
    Injected<Models::InventoryModel> _inventoryModel;
    Injected<Models::HotBarModel> _hotBarModel;
    Injected<Models::InventoryButtonViewModel> _inventoryButtonViewModel;
    Injected<Models::InventoryPlayerViewModel> _inventoryPlayerViewModel;
    // This type and GameUpdateModel are forward-declared in SubSteps.h, not above, so this header
    // needs that include for them.
    Injected<Models::DragItemViewModel> _dragItemViewModel;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
};
} // namespace Game::Tutorial
