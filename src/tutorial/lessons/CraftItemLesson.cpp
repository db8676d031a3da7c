/*
 * Leads the player through crafting one item by a chain of states. The start check leads to
 * MainScreen, which waits for the craft window; there the recipe's cell is lit, then the button to
 * craft or the one to boost, and Success ends the chain. The controller subscribes to the window
 * and the craft model and hands their events to the current state, which decides whether to move
 * on. ResetState goes back to the start check, or to PlayerDeath while the player is dead.
 */
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/UpdateModels.h"
#include "crafting/craft/CraftButtonViewModel.h"
#include "crafting/craft/CraftModel.h"
#include "engine/scene/GameObject.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "services/purchases/PurchasesModel.h"
#include "story/tutorial/TutorialHilight.h"
#include "story/tutorial/TutorialSimpleDarkViewModel.h"
#include "tutorial/lessons/LessonController.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewsSystem.h"

// Teaches how to craft an item: the button of the craft window, the recipe, the button that starts crafting, and
// sometimes the button that speeds it up.
namespace Game::StateMachines::CraftItemTutorial
{
using namespace Models;

class ICraftItemTutorialState;

class CraftItemTutorialStateMachine : public LessonStateMachine<ICraftItemTutorialState>
{
public:
    CraftItemTutorialStateMachine(std::string targetItemName, bool teachBoost)
        : LessonStateMachine(std::move(targetItemName)),
          TeachBoost(teachBoost)
    {
    }
    // Kept in the machine because the states are made anew at each entry. TeachBoostConditions
    // reads it from there.
    const bool TeachBoost;
};

class ICraftItemTutorialState : public Object, public Subscriber, public Core::IState
{
public:
    virtual void OnShowCraft() {}
    virtual void OnHideCraft() {}
    virtual void OnCraftItemStarted() {}
    virtual void OnBoost() {}
    virtual void OnChangeSelectedHandler(const CraftViewModel::CellInfo&) {}
    virtual void OnPlayerDeath() {}
    virtual void OnPlayerRevival() {}

    Ref<LessonStateMachine<ICraftItemTutorialState>> StateMachine;
};

// Derives straight from the interface, so its handlers stay empty, and no closed window, death or
// revival can restart a finished lesson.
class Success : public ICraftItemTutorialState
{
public:
    static constexpr const char* Name = "Success";
    void Enter() override {}
    void Exit() override {}
};

// The reactions shared by the states before the end. A state overrides a handler where the same
// event means something else to it, as WindowState does with the closing of the window.
class CraftItemTutorialStateBase : public ICraftItemTutorialState
{
public:
    void Exit() override { StopListening(); }
    void OnHideCraft() override { ResetState(); }
    void OnCraftItemStarted() override;
    void OnBoost() override { StateMachine->Enter<Success>(); }
    void OnPlayerDeath() override { ResetState(); }
    void OnPlayerRevival() override { ResetState(); }

protected:
    void ResetState();
    const ItemData& TargetItem() const { return _itemsDB->GetItem(StateMachine->TargetItemName); }
    bool ItemIsCrafting() const
    {
        const int id = TargetItem().Id;
        // An item that waits in the queue behind another counts as well, so the lesson doesn't ask
        // the player to start it again.
        return std::ranges::any_of(
                   _craftModel->Craft(), [id](const auto& craft) { return craft.ItemData->Id == id; }) ||
               std::ranges::any_of(_craftModel->Queue(), [id](const auto& item) { return item->Id == id; });
    }
    bool ItemIsUnlocked() const { return _craftModel->IsUnlocked(TargetItem().Id); }
    bool ItemCanBeCrafted() const
    {
        return _inventoryOperationsModel->PlayerHasItems(
            InventoryOperationsModel::InfosOf(TargetItem().Recipe.RequiredItems), false);
    }
    bool TeachBoostConditions() const
    {
        // The boost is taught when it can be bought, the item is in work, the controller asks for
        // it and no boost is running. The cast to a reference throws if the machine is of another
        // type, so these states must run in a CraftItemTutorialStateMachine.
        return _purchasesModel->IsCanPurchase(PurchaseID::CraftBoostGold) && ItemIsCrafting() &&
               dynamic_cast<const CraftItemTutorialStateMachine&>(*StateMachine).TeachBoost &&
               !_craftModel->IsBoostNow();
    }

    Injected<CraftModel> _craftModel;

private:
    Injected<ItemsDB> _itemsDB;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<PlayerHealthModel> _playerHealthModel;
    Injected<PurchasesModel> _purchasesModel;
};

// Rests until the revival, whose inherited handler calls ResetState. If another event resets the
// lesson while the player is still dead, it ends up here again.
class PlayerDeath : public CraftItemTutorialStateBase
{
public:
    static constexpr const char* Name = "PlayerDeath";
    void Enter() override {}
};

// A state in the open window. Closing that declines the lesson.
class WindowState : public CraftItemTutorialStateBase
{
public:
    void OnHideCraft() override { StateMachine->Enter<Success>(); }
};

class HilightBoostButton : public WindowState
{
public:
    static constexpr const char* Name = "HilightBoostButton";
    void Enter() override
    {
        _tutorialSimpleDarkViewModel->SetShow(true);
        _button = _craftViewModel->GetBoostButton();
        TutorialHilightAndAnimation::Set(_button, true);
    }
    void Exit() override
    {
        CraftItemTutorialStateBase::Exit();
        _tutorialSimpleDarkViewModel->SetShow(false);
        TutorialHilightAndAnimation::Set(_button, false);
    }

private:
    // Remembered so that Exit clears the same object that Enter lit, whatever the view model would
    // return by then.
    Ref<GameObject> _button;
    Injected<TutorialSimpleDarkViewModel> _tutorialSimpleDarkViewModel;
    Injected<CraftViewModel> _craftViewModel;
};

// Keeps the recipe's cell lit while the window is open, also when the player changes the category.
// The states for choosing the recipe and for pressing the craft button share this.
class HilightTargetItemBase : public WindowState
{
public:
    void Enter() override
    {
        if (TargetIndex() < 0) // another category is open, and the dark screen covers the tabs
            _craftViewModel->SelectCategory(static_cast<CraftViewModel::CategoryID>(TargetItem().Recipe.CategoryID));
        // The category has been selected before this, so TargetIndex can find the recipe, and
        // before the subscription below, so that change doesn't light the cell a second time.
        LightCell();
        Listen(_craftViewModel->OnChangeCatgory, &HilightTargetItemBase::LightCell); // this replaces the cells
    }
    void Exit() override
    {
        CraftItemTutorialStateBase::Exit();
        _tutorialSimpleDarkViewModel->SetShow(false);
        Unlight();
    }

protected:
    // The position in the category's list doubles as the number of the cell: a recipe that comes
    // third gives 2, and LightCell then asks for cell 2.
    int TargetIndex() const // among the recipes shown; -1 if it isn't there
    {
        const auto items = _craftModel->GetItemsByCategory(_craftViewModel->CategorySelected());
        const auto found = std::ranges::find(items, TargetItem().Name, [](const auto& item) { return item->Name; });
        return found == items.end() ? -1 : static_cast<int>(found - items.begin());
    }

    Injected<CraftViewModel> _craftViewModel;

private:
    void LightCell()
    {
        // The old cell must be cleared before the member is overwritten, or nothing would remember
        // that it is lit.
        Unlight();
        _targetCell = _craftViewModel->GetCell(CraftViewModel::ContainerID::Craft, TargetIndex());
        // Without a cell to light, the dark screen goes away, so that the player can reach the
        // tabs and return to the right category.
        _tutorialSimpleDarkViewModel->SetShow(static_cast<bool>(_targetCell));
        TutorialHilightAndAnimation::Set(_targetCell, true);
    }
    void Unlight()
    {
        TutorialHilightAndAnimation::Set(_targetCell, false);
        _targetCell = nullptr;
    }

    Ref<GameObject> _targetCell;
    Injected<TutorialSimpleDarkViewModel> _tutorialSimpleDarkViewModel;
};

class HilightCraftButton : public HilightTargetItemBase
{
public:
    static constexpr const char* Name = "HilightCraftButton";
    void Enter() override
    {
        // The recipe stays lit beside the button. The state before clears its own light on Exit,
        // so the cell is lit again here.
        HilightTargetItemBase::Enter();
        _button = _craftViewModel->GetCraftButton();
        TutorialHilightAndAnimation::Set(_button, true);
    }
    void Exit() override
    {
        HilightTargetItemBase::Exit();
        TutorialHilightAndAnimation::Set(_button, false);
    }

private:
    Ref<GameObject> _button;
};

class HilightTargetItem : public HilightTargetItemBase
{
public:
    static constexpr const char* Name = "HilightTargetItem";
    void OnChangeSelectedHandler(const CraftViewModel::CellInfo& info) override
    {
        if (info.cellId != TargetIndex())
            return;
        // These conditions include that the item is already in work. The craft button has nothing
        // left to teach then, and the lesson goes straight to the boost.
        if (TeachBoostConditions())
            StateMachine->Enter<HilightBoostButton>();
        else
            StateMachine->Enter<HilightCraftButton>();
    }
};

class MainScreen : public CraftItemTutorialStateBase
{
public:
    static constexpr const char* Name = "MainScreen";
    void Enter() override
    {
        _button = _craftButtonViewModel->GetButton();
        if (_button)
            Light(true);
        // Without a button, the lesson waits until the player opens the window at a tool shop.
    }
    void Exit() override
    {
        CraftItemTutorialStateBase::Exit();
        if (_button)
            Light(false);
    }
    void OnShowCraft() override
    {
        // An item not yet started leads to its recipe if the materials are there. One already in
        // work leads there too if the boost can be taught, and otherwise the lesson is over.
        if (!ItemIsCrafting() && !ItemCanBeCrafted())
            ResetState(); // the materials have been spent since
        else if (!ItemIsCrafting() || TeachBoostConditions())
            StateMachine->Enter<HilightTargetItem>();
        else
            StateMachine->Enter<Success>();
    }

private:
    void Light(bool isLit)
    {
        // The dark screen and the light on the button go together. Enter and Exit skip both when
        // there is no button, so the screen isn't darkened with nothing to press.
        _tutorialSimpleDarkViewModel->SetShow(isLit);
        TutorialHilight::Set(_button, isLit);
    }

    Ref<GameObject> _button;
    Injected<TutorialSimpleDarkViewModel> _tutorialSimpleDarkViewModel;
    Injected<CraftButtonViewModel> _craftButtonViewModel;
};

// Checks once whether there is something to teach, and then waits until no other lesson is going on.
class TutorialStartCheck : public CraftItemTutorialStateBase
{
public:
    static constexpr const char* Name = "TutorialStartCheck";
    void Enter() override
    {
        // An item that is still locked and has its materials at hand passes; an unlocked one, or
        // one without materials, passes only for the boost. On return nothing listens for updates,
        // but the inherited handlers still work: closing the craft window, a death or a revival
        // runs the check again.
        if (!TeachBoostConditions() && (ItemIsUnlocked() || !ItemCanBeCrafted()))
            return;
        // Subscribed before the first try, because TryStart may enter MainScreen at once. Exit
        // then drops this subscription; made afterwards, it would belong to a state that has
        // already been left.
        Listen(_gameUpdateModel->OnUpdate, &TutorialStartCheck::TryStart);
        TryStart();
    }

private:
    void TryStart()
    {
        if (!_viewsStateModel->WindowOrPopupOpened())
            StateMachine->Enter<MainScreen>();
    }

    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<ViewsStateModel> _viewsStateModel;
};

// Defined after the states, since Enter creates them and needs their complete classes. Resetting
// from the start check makes a new one, which repeats its test.
void CraftItemTutorialStateBase::ResetState()
{
    if (_playerHealthModel->IsDead())
        StateMachine->Enter<PlayerDeath>();
    else
        StateMachine->Enter<TutorialStartCheck>();
}

void CraftItemTutorialStateBase::OnCraftItemStarted()
{
    if (TeachBoostConditions())
        StateMachine->Enter<HilightBoostButton>();
    else
        StateMachine->Enter<Success>();
}
} // namespace Game::StateMachines::CraftItemTutorial

namespace Game::Controllers
{
using namespace StateMachines;
using namespace CraftItemTutorial;

class CraftItemTutorialController : public LessonController<CraftItemTutorialStateMachine>
{
public:
    using Self = CraftItemTutorialController;

    void Enable() override
    {
        // The start state can ask for crafts and unlocked items as soon as Begin enters it, so the
        // model is initialised first.
        _craftModel->Init();
        Begin<LessonStart<CraftItemTutorialStateBase>>(
            Create<CraftItemTutorialStateMachine>(TargetItemName(), TeachUseBoost()));
        Listen(_viewsSystem->OnEndShow, ViewConfigID::Craft, &Self::OnShowCraft); // by then its cells are filled
        Listen(_viewsSystem->OnBeginHide, ViewConfigID::Craft, &Self::OnHideCraft);
        Listen(_craftModel->OnCraftItemStarted, &Self::OnCraftItemStarted);
        Listen(_craftModel->OnStartBoost, &Self::OnBoost);
        Listen(_craftViewModel->OnChangeSelected, &Self::OnChangeSelected);
    }

protected:
    virtual bool TeachUseBoost() const = 0;

private:
    void OnShowCraft() { State().OnShowCraft(); }
    void OnHideCraft() { State().OnHideCraft(); }
    void OnCraftItemStarted(int) { State().OnCraftItemStarted(); }
    void OnBoost() { State().OnBoost(); }
    void OnChangeSelected(const CraftViewModel::CellInfo& cell) { State().OnChangeSelectedHandler(cell); }

    Injected<Views::ViewsSystem> _viewsSystem;
    Injected<CraftModel> _craftModel;
    Injected<CraftViewModel> _craftViewModel;
};

class CraftPickaxeTutorialController : public CraftItemTutorialController
{
    // ItemsDB looks the item up by this name, so it must match the definition there.
    const char* TargetItemName() const override { return "tool_pickaxe_stone"; }
    bool TeachUseBoost() const override { return true; }
};
REGISTER_TYPE(CraftPickaxeTutorialController)
} // namespace Game::Controllers
