/*
 * Leads the player through using one item by a chain of states. The start check waits for the
 * item, MainScreen lights the button of the inventory, and in the open window the cells with the
 * item are lit, joined by the apply button once one of them is chosen. The controller hands the
 * events of the window and of item use to the current state. Using the item early also ends the
 * lesson, since the common base handles that, while a death or the loss of the item sends it back
 * to wait.
 */
#include "control/input/PlayerInput.h"
#include "core/ids/ItemIDs.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/UpdateModels.h"
#include "engine/scene/GameObject.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/windows/ContainerViewModels.h"
#include "items/windows/InventoryButton.h"
#include "story/tutorial/TutorialHilight.h"
#include "story/tutorial/TutorialSimpleDarkViewModel.h"
#include "tutorial/lessons/LessonController.h"
#include "ui/hud/HudModels.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/consumption/ApplyItemModel.h"

// Teaches how to eat something: the button of the bag, the item in it, and the button to use it.
namespace Game::StateMachines::UseItemTutorial
{
using namespace Models;

// The handlers are empty so that Success, which derives directly from this, ignores whatever
// happens after the end.
class IUseItemTutorialState : public Object, public Subscriber, public Core::IState
{
public:
    virtual void OnApplyItem(CellModel&) {}
    virtual void OnChangeSelectedCell(const CellInfo&) {}
    virtual void OnInventoryOpened() {}
    virtual void OnInventoryClosed() {}
    virtual void OnPlayerDeath() {}
    virtual void OnPlayerRevival() {}

    Ref<LessonStateMachine<IUseItemTutorialState>> StateMachine;
};

// The item was used, and the lesson is over.
class Success : public IUseItemTutorialState
{
public:
    static constexpr const char* Name = "Success";
    void Enter() override {}
    void Exit() override {}
};

// What the states before the end have in common. Outside the window states, a closed inventory
// resets the lesson; in them it ends it.
class UseItemTutorialStateBase : public IUseItemTutorialState
{
public:
    void Exit() override { StopListening(); }
    void OnApplyItem(CellModel& cell) override
    {
        if (IsTarget(cell))
            StateMachine->Enter<Success>();
    }
    void OnInventoryClosed() override { ResetState(); }
    void OnPlayerDeath() override { ResetState(); }
    void OnPlayerRevival() override { ResetState(); }

protected:
    void ResetState();
    const std::string& TargetItemName() const { return StateMachine->TargetItemName; }
    // The first test keeps Item() from being asked of an empty cell.
    bool IsTarget(const CellModel& cell) const { return cell.IsHasItem() && cell.Item()->Name() == TargetItemName(); }

private:
    Injected<PlayerHealthModel> _playerHealthModel;
};

// Nothing is lit while the player is dead. The revival reaches the inherited handler, and
// ResetState then goes on to the start check.
class PlayerDeath : public UseItemTutorialStateBase
{
public:
    static constexpr const char* Name = "PlayerDeath";
    void Enter() override {}
};

// Closing the window declines the lesson.
class HilightItemsInInventoryBase : public UseItemTutorialStateBase
{
public:
    void OnInventoryClosed() override { StateMachine->Enter<Success>(); }
    void Enter() override
    {
        _tutorialSimpleDarkViewModel->SetShow(true);
        // The item may lie in several cells of both containers, and the player may choose any of
        // them: two stacks in the inventory and one in the hot bar give three lit cells, as far as
        // the window has views for them.
        HilightIn(ContainerID::Inventory, _inventoryModel->ItemsContainer());
        HilightIn(ContainerID::HotBar, _hotBarModel->ItemsContainer());
    }
    void Exit() override
    {
        UseItemTutorialStateBase::Exit();
        _tutorialSimpleDarkViewModel->SetShow(false);
        for (const Ref<GameObject>& cell : std::exchange(_hilightedObjects, {}))
            TutorialHilightAndAnimation::Set(cell, false);
    }

protected:
    Injected<InventoryModel> _inventoryModel;
    Injected<HotBarModel> _hotBarModel;
    Injected<InventoryPlayerViewModel> _inventoryPlayerViewModel;

private:
    void HilightIn(ContainerID id, const ItemsContainer& container)
    {
        for (const auto& cell : container.Cells())
            if (const auto view = IsTarget(*cell) ? _inventoryPlayerViewModel->GetCell(id, cell->Id) : nullptr)
            {
                _hilightedObjects.push_back(view);
                TutorialHilightAndAnimation::Set(view, true);
            }
    }

    Injected<TutorialSimpleDarkViewModel> _tutorialSimpleDarkViewModel;
    // The views lit by Enter. Exit can't search for them by item again, because the item may have
    // moved or been used up in the meantime.
    std::vector<Ref<GameObject>> _hilightedObjects;
};

class HilightUseItemButton : public HilightItemsInInventoryBase
{
public:
    static constexpr const char* Name = "HilightUseItemButton";
    void Enter() override
    {
        // Lights the cells again, as the state before clears its own on Exit. The item and the
        // button are then lit together.
        HilightItemsInInventoryBase::Enter();
        _button = _inventoryPlayerViewModel->GetApplyButton();
        TutorialHilightAndAnimation::Set(_button, true);
    }
    void Exit() override
    {
        HilightItemsInInventoryBase::Exit();
        TutorialHilightAndAnimation::Set(_button, false);
    }

private:
    Ref<GameObject> _button;
};

class HilightItemsInInventory : public HilightItemsInInventoryBase
{
public:
    static constexpr const char* Name = "HilightItemsInInventory";
    void OnChangeSelectedCell(const CellInfo& info) override
    {
        // The number of a cell means something only within its container, so the container is
        // found first. A selection in any other one gives null and is ignored.
        ItemsContainer* const container = info.containerID == ContainerID::HotBar ? &_hotBarModel->ItemsContainer()
                                          : info.containerID == ContainerID::Inventory
                                              ? &_inventoryModel->ItemsContainer()
                                              : nullptr;
        // A cleared selection is ruled out before its cell number is used for the lookup.
        if (!info.Reseted() && container && IsTarget(container->GetCell(info.cellId)))
            StateMachine->Enter<HilightUseItemButton>();
    }
};

// Points at the inventory button until the window opens. It watches the item at each update,
// because the player can lose it or use it from the hot bar without opening anything.
class MainScreen : public UseItemTutorialStateBase
{
public:
    static constexpr const char* Name = "MainScreen";
    void Enter() override
    {
        _tutorialSimpleDarkViewModel->SetShow(true);
        _button = _inventoryButtonViewModel->GetButton();
        TutorialHilight::Set(_button, true);
        _inventoryButtonViewModel->SetPulseAnimation(true);
        // There may be no button to point at. The pointer then gets no target, and the line below
        // keeps it hidden.
        if (_button)
            _dragItemViewModel->SetClickData(_button->GetTransform().Find("Icon")); // the middle of the button
        _dragItemViewModel->SetShow(static_cast<bool>(_button));
        Listen(_gameUpdateModel->OnUpdate, &MainScreen::OnUpdate);
    }
    void Exit() override
    {
        UseItemTutorialStateBase::Exit();
        // OnUpdate may have freed the hot bar, and this takes it back, however the state is left.
        SetHotBarFree(false);
        _dragItemViewModel->SetShow(false);
        _tutorialSimpleDarkViewModel->SetShow(false);
        TutorialHilight::Set(_button, false);
        _inventoryButtonViewModel->SetPulseAnimation(false);
    }
    void OnInventoryOpened() override { StateMachine->Enter<HilightItemsInInventory>(); }

private:
    void OnUpdate()
    {
        // The item may be gone by now, and the start check then waits for a new one. The return
        // matters: ResetState has already run Exit on this state, and going on would free the hot
        // bar again with nobody left to take it back.
        if (!_inventoryOperationsModel->PlayerHasItem(TargetItemName()))
            return ResetState();
        // The item may be in the hot bar, where the player can use it directly by its number.
        SetHotBarFree(!_viewsStateModel->TopView());
    }
    static void SetHotBarFree(bool isFree)
    {
        // There may be no input at the moment, for example when Exit runs, and then there is
        // nothing to set.
        if (const auto input = PlayerInput::Instance())
            input->IsHotBarFree = isFree;
    }

    Ref<GameObject> _button;
    Injected<TutorialSimpleDarkViewModel> _tutorialSimpleDarkViewModel;
    Injected<InventoryButtonViewModel> _inventoryButtonViewModel;
    Injected<DragItemViewModel> _dragItemViewModel;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<ViewsStateModel> _viewsStateModel;
};

// Waits until the player has the item, and no other lesson is going on.
class TutorialStartCheck : public UseItemTutorialStateBase
{
public:
    static constexpr const char* Name = "TutorialStartCheck";
    void Enter() override
    {
        // The item can arrive in either container. Both subscriptions come before the first try,
        // since TryStart may leave this state at once, and Exit can drop only what has been
        // subscribed by then.
        Listen(_hotBarModel->ItemsContainer().OnChangeCell, &TutorialStartCheck::OnCellChanged);
        Listen(_inventoryModel->ItemsContainer().OnChangeCell, &TutorialStartCheck::OnCellChanged);
        TryStart();
    }

private:
    void OnCellChanged(CellModel&) { TryStart(); }
    void TryStart()
    {
        if (!_inventoryOperationsModel->PlayerHasItem(TargetItemName()))
            return;
        // An open window delays the lesson, and its closing changes no cell, so the state starts
        // to look at each update. TryStart can come here many times: the first call finds
        // _isWaiting false and subscribes, and the following ones find it true and don't add a
        // second subscription.
        if (!_viewsStateModel->WindowOrPopupOpened())
            StateMachine->Enter<MainScreen>();
        else if (!std::exchange(_isWaiting, true))
            Listen(_gameUpdateModel->OnUpdate, &TutorialStartCheck::TryStart);
    }

    // Needs no reset, because each entry makes a new state object.
    bool _isWaiting = false;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<HotBarModel> _hotBarModel;
    Injected<InventoryModel> _inventoryModel;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<ViewsStateModel> _viewsStateModel;
};

// Stands after the states because Enter needs their complete classes. It asks for the player's
// health at the moment of the call, so one function serves deaths, revivals, a closed inventory
// and a lost item.
void UseItemTutorialStateBase::ResetState()
{
    if (_playerHealthModel->IsDead())
        StateMachine->Enter<PlayerDeath>();
    else
        StateMachine->Enter<TutorialStartCheck>();
}
} // namespace Game::StateMachines::UseItemTutorial

namespace Game::Controllers
{
using namespace StateMachines;
using namespace UseItemTutorial;

class UseItemTutorialController : public LessonController<LessonStateMachine<IUseItemTutorialState>>
{
public:
    using Self = UseItemTutorialController;

    void Enable() override
    {
        // Begin comes before the subscriptions below, because their handlers call State() and need
        // a current state.
        Begin<LessonStart<UseItemTutorialStateBase>>(
            Create<LessonStateMachine<IUseItemTutorialState>>(TargetItemName()));
        Listen(_viewsSystem->OnBeginShow, ViewConfigID::InventoryPlayer, &Self::OnInventoryOpened);
        Listen(_viewsSystem->OnBeginHide, ViewConfigID::InventoryPlayer, &Self::OnInventoryClosed);
        Listen(_inventoryPlayerViewModel->OnChangeSelected, &Self::OnChangeSelected);
        // IsTarget needs the item still in its cell, so the lesson listens for the event before
        // the use; eating the last one could leave the cell empty.
        Listen(_applyItemModel->OnPreApplyItem, &Self::OnPreApplyItem);
    }

private:
    void OnInventoryOpened() { State().OnInventoryOpened(); }
    void OnInventoryClosed() { State().OnInventoryClosed(); }
    void OnChangeSelected(const CellInfo& cell) { State().OnChangeSelectedCell(cell); }
    void OnPreApplyItem(ItemsContainer&, CellModel& cell) { State().OnApplyItem(cell); }

    Injected<InventoryPlayerViewModel> _inventoryPlayerViewModel;
    Injected<ApplyItemModel> _applyItemModel;
    Injected<Views::ViewsSystem> _viewsSystem;
};

class UseBananaTutorialController : public UseItemTutorialController
{
    // Must equal the item's own name, which IsTarget compares with it letter by letter.
    const char* TargetItemName() const override { return "food_banane"; }
};
REGISTER_TYPE(UseBananaTutorialController)

class UseCoconutTutorialController : public UseItemTutorialController
{
    const char* TargetItemName() const override { return "food_coconut"; }
};
REGISTER_TYPE(UseCoconutTutorialController)
} // namespace Game::Controllers
