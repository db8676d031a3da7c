#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/UpdateModels.h"
#include "crafting/craft/CraftModel.h"
#include "engine/object/Injected.h"
#include "items/containers/InventoryViewModel.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavedItem.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/windows/ExpandInventory.h"
#include "items/windows/ItemPopups.h"
#include "items/world/DropModels.h"
#include "services/purchases/PurchasesModel.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/time/GameUnscaledTimeModel.h"

namespace Game::Controllers
{
using namespace Models;

// Advances the crafts, and puts finished items into the player's containers. If there is no room, the items wait while
// the player is offered more room, and are dropped on the ground if the player doesn't want it. A dead player isn't
// asked, but gets the items after coming back to life.
class CraftController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        _craftModel->Init();
        Listen(_craftModel->OnCraftedItem, &CraftController::Deliver);
        Listen(_gameUpdateModel->OnUpdate, &CraftController::OnUpdate);
        Listen(_expandInventoryModel->OnInventoryExpanded, &CraftController::OnInventoryExpanded);
        Listen(_playerDeathModel->OnRevival, &CraftController::GiveWaiting);
        Listen(_playerDeathModel->OnRevivalPrelim, &CraftController::GiveWaiting);
        _isDropping = true; // items that were still waiting when the game ended
    }
    void Disable() override { ClosePopup(); }

private:
    using Items = std::vector<std::shared_ptr<SavableItem>>;

    void OnUpdate()
    {
        _craftModel->CraftProcess(_gameUnscaledTimeModel->DeltaTime());
        if (_playerHealthModel->IsDead())
            return;
        if (_isDropping && !_playerScenesModel->SceneLoading())
            DropCached();
        else if (_isOffering && !_purchasesModel->IsPurchasing() && !_viewsStateModel->PopupOpened())
            OfferRoom();
    }
    // There may be room by now.
    void OfferRoom()
    {
        GiveWaiting();
        if (_isOffering && !_isDropping)
            ShowPopup();
    }

    void Deliver(int itemId)
    {
        const ItemData& item = _itemsDB->GetItem(itemId);
        InventoryOperationsModel::ItemConfig config;
        if (!item.IsHasProperty(ItemProperty::Name::CraftResultDestinationInventory))
            config.priority = AddedItemDestinationPriority::HotBar;
        const auto result =
            _inventoryOperationsModel->TryAddItemsToPlayer({{item.Name, item.Recipe.CraftCount}}, config);
        Keep(result.notAddedItems);
    }

    void Keep(const Items& items)
    {
        for (const std::shared_ptr<SavableItem>& item : items)
            _craftModel->PushCraftCompleted(item);
        if (items.empty())
            return;
        _isDropping |= _inventoryViewModel->IsMaxExpandLevel();
        _isOffering = true;
    }

    void OnInventoryExpanded(bool isExpanded)
    {
        if (isExpanded && !_isDropping)
            GiveWaiting();
    }

    void GiveWaiting()
    {
        _isDropping = _isOffering = false;
        while (!_craftModel->CraftCompleted().empty())
        {
            const std::shared_ptr<SavableItem> item = _craftModel->PopCraftCompleted();
            if (!FindKind(*item)) // it comes from an old save, and no longer exists
                continue;
            const auto result = _inventoryOperationsModel->TryAddItemsToPlayer({{item->Name(), item->Count()}});
            if (!result.allAdded)
                return Keep(result.notAddedItems);
        }
    }

    // Forgets each item only after it was dropped: until then the game may end, or nothing may be there to drop it.
    void DropCached()
    {
        while (!_craftModel->CraftCompleted().empty())
        {
            const std::shared_ptr<SavableItem> item = _craftModel->CraftCompleted().back();
            if (FindKind(*item) && !_dropItemModel->DropItem(item))
                return;
            _craftModel->PopCraftCompleted();
        }
        _isDropping = _isOffering = false;
    }

    void ShowPopup()
    {
        _isOffering = false;
        _popup = _viewsSystem->Show<Views::InventoryIsFillPopupView>(ViewConfigID::InventoryIsFillPopup);
        if (!_popup)
            return;
        _popup->OnBack.Add(this, &CraftController::Back);
        _popup->OnExpand.Add(this, &CraftController::Expand);
        _popup->OnHide.Add(this, &CraftController::OnPopupHidden);
    }
    void ClosePopup()
    {
        if (_popup)
            _viewsSystem->Hide(_popup);
    }
    void OnPopupHidden(Ref<Views::IView>)
    {
        _popup->OnBack.Remove(this, &CraftController::Back);
        _popup->OnExpand.Remove(this, &CraftController::Expand);
        _popup->OnHide.Remove(this, &CraftController::OnPopupHidden);
        _popup = nullptr;
    }
    void Back()
    {
        ClosePopup();
        _isDropping = true;
    }
    void Expand()
    {
        ClosePopup(); // first, since the store may open
        _expandInventoryModel->ExpandInventory();
    }

    Injected<CraftModel> _craftModel;
    Injected<DropItemModel> _dropItemModel;
    Injected<ExpandInventoryModel> _expandInventoryModel;
    Injected<GameUnscaledTimeModel> _gameUnscaledTimeModel;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<InventoryViewModel> _inventoryViewModel;
    Injected<ItemsDB> _itemsDB;
    Injected<PlayerDeathModel> _playerDeathModel;
    Injected<PlayerHealthModel> _playerHealthModel;
    Injected<PlayerScenesModel> _playerScenesModel;
    Injected<PurchasesModel> _purchasesModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Injected<ViewsStateModel> _viewsStateModel;

    Ref<Views::InventoryIsFillPopupView> _popup;
    bool _isDropping = false; // drop the waiting items as soon as possible
    bool _isOffering = false; // ask the player as soon as no other popup is open
};
REGISTER_TYPE(CraftController)
} // namespace Game::Controllers
