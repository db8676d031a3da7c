/*
 * Counts the recipes that the player could craft now and shows the number on a badge. Changed
 * cells in the inventory or hot bar and newly unlocked items only mark the count as stale, and the
 * next Update does the counting. A second controller answers the view model's hook, through which
 * other code gets the button's object.
 */
#include "core/ids/PlayerActions.h"
#include "core/ids/ViewConfigID.h"
#include "core/Order.h"
#include "crafting/craft/CraftButtonViewModel.h"
#include "crafting/craft/CraftModel.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/Label.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/service/InventoryOperationsModel.h"
#include "ui/hud/WindowButton.h"
#include "vitals/health/AliveHudController.h"

namespace Game::Models
{
REGISTER_TYPE(CraftButtonViewModel, Order::Model)
REGISTER_TYPE(CraftInteractViewModel, Order::Model)
} // namespace Game::Models

namespace Game::Views
{
using namespace Models;

// The button that opens the craft window, with the number of recipes that the player has all ingredients for.
class CraftInteractView : public WindowButtonView
{
public:
    void SetCount(int count)
    {
        // A count of 0 hides the badge, though its text is still set.
        _badge->SetActive(count > 0);
        _count->SetText(std::to_string(count));
    }
    void Describe(Fields& fields) override
    {
        WindowButtonView::Describe(fields);
        fields("_badge", _badge);
        fields("_count", _count);
    }

private:
    Ref<GameObject> _badge;
    Ref<Label> _count;
};
REGISTER_TYPE(CraftInteractView)

class CraftInteractViewController
    : public WindowButtonController<CraftInteractView, ViewConfigID::Craft, PlayerActions::Craft>
{
protected:
    void Show() override
    {
        WindowButtonController::Show();
        Listen(_inventoryModel->ItemsContainer().OnChangeCell, &CraftInteractViewController::OnChangeCell);
        Listen(_hotBarModel->ItemsContainer().OnChangeCell, &CraftInteractViewController::OnChangeCell);
        Listen(_craftModel->OnUnlockedItem, &CraftInteractViewController::OnUnlockedItem);
        // Changes may have gone unheard before the listeners were added, so the first Update after
        // showing always counts.
        _isCounted = false;
    }
    // Counts at most once a frame, however many stacks change.
    void Update() override
    {
        // Sets the flag before counting and leaves if it was already set. A change that arrives
        // later clears it again, so ten changed cells in one frame cost one count.
        if (std::exchange(_isCounted, true))
            return;
        // None stands for all categories here, so the list holds every craftable item.
        const auto items = _craftModel->GetItemsByCategory(CraftViewModel::CategoryID::None);
        View()->SetCount(static_cast<int>(std::ranges::count_if(
            items,
            [this](const Ref<const ItemData>& item)
            {
                // The unlock is checked first, which spares locked recipes the look through the
                // player's items.
                return _craftModel->IsUnlocked(*item) &&
                       _inventoryOperationsModel->PlayerHasItems(
                           InventoryOperationsModel::InfosOf(item->Recipe.RequiredItems), false);
            })));
    }

private:
    void OnChangeCell(CellModel&) { _isCounted = false; }
    void OnUnlockedItem(int) { _isCounted = false; }

    Injected<CraftModel> _craftModel;
    Injected<HotBarModel> _hotBarModel;
    Injected<InventoryModel> _inventoryModel;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    bool _isCounted = false;
};
REGISTER_TYPE(CraftInteractViewController)
} // namespace Game::Views

namespace Game::Controllers
{
// The button stays hidden, as the window is opened in the houses of the village.
class CraftButtonController : public AliveHudController<Views::CraftInteractView, ViewConfigID::CraftInteract>
{
public:
    void Enable() override
    {
        Listen(_craftButtonViewModel->OnGetButton, &CraftButtonController::GetButton);
        AliveHudController::Enable();
    }

protected:
    bool IsCanShow() const override { return false; }

private:
    // Asked anew on each call, because the view may come and go; without a view the answer is
    // null, which the view model passes on.
    Ref<GameObject> GetButton() { return View() ? View()->Button() : nullptr; }

    Injected<Models::CraftButtonViewModel> _craftButtonViewModel;
};
REGISTER_TYPE(CraftButtonController)
} // namespace Game::Controllers
