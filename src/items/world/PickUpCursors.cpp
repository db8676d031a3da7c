/*
 * Runs the cursors for things that can be taken from the world, and moves the items into the
 * player's inventory and hot bar. Use offers an item to the shared Put, which returns the number
 * that found no room. From that number Use decides whether the thing in the world is used up,
 * keeps the rest or has the rest dropped, and whether the player is told that there is no room.
 * Spots that grow back have one controller for taking and one that only shows the time, each
 * registered with and without WithHealth.
 */
#include "control/cursors/CursorViews.h"
#include "control/cursors/TargetCursorController.h"
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/PlayerActions.h"
#include "core/InputModel.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/containers/InventoryViewModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/windows/ExpandInventory.h"
#include "items/windows/ItemPopups.h"
#include "items/world/DropModels.h"
#include "items/world/ItemPickup.h"
#include "items/world/ItemPickUpTimeDelay.h"
#include "items/world/PickUpsModel.h"
#include "services/statistics/StatisticsModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/hud/ActionsLogModel.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "world/objects/DroppedThings.h"

namespace Game::Views
{
using namespace Models;

// The base of cursors that put things from the world into the player's containers.
template <class V>
class TakingCursorController : public UseCursorController<V>
{
protected:
    // Returns how many were left over. It fills one container first, then the other.
    int Put(const std::shared_ptr<SavableItem>& item, ItemsContainer& first, ItemsContainer& second);
    void TellFull() // offers more room, if the inventory can grow
    {
        if (CanExpand())
            _fullInventoryModel->ShowFullPopup();
        else
            _messagesModel->Refuse("backpack", LocalizationKeyID::Why_BagFull, LocalizationKeyID::Why_BagFull_Help);
    }
    bool CanExpand() const { return !_inventoryViewModel->IsMaxExpandLevel(); }
    ItemsContainer& Inventory() const { return _inventoryModel->ItemsContainer(); }
    ItemsContainer& HotBar() const { return _hotBarModel->ItemsContainer(); }

private:
    Injected<InventoryModel> _inventoryModel;
    Injected<HotBarModel> _hotBarModel;
    Injected<InventoryViewModel> _inventoryViewModel;
    Injected<FullInventoryModel> _fullInventoryModel;
    Injected<SpesialMessagesModel> _messagesModel;
    Injected<AudioSystem> _audioSystem;
    Injected<ActionsLogModel> _actionsLogModel;
    Injected<StatisticsModel> _statisticsModel;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
};

template <class V>
int TakingCursorController<V>::Put(
    const std::shared_ptr<SavableItem>& item, ItemsContainer& first, ItemsContainer& second)
{
    const int count = item->Count();
    int left = count;
    // Such an item goes to the operations model and not into a cell, so nothing can be left over;
    // the log and the statistics below are not reached.
    if (item->ItemData->IsNeverCarried())
    {
        _inventoryOperationsModel->AddItemToPlayer(item->Name(), count);
        _audioSystem->PlayOnce(AudioID::PickUp);
        return 0;
    }
    // The inner call runs first and returns what the first container couldn't take; the second is
    // offered only that. Of 10, the first takes 6, the second is offered 4 and takes 3, so left is
    // 1. An item that can't be stacked goes whole into one empty cell, so left becomes 0 or stays
    // at the full count.
    if (item->IsCanStackable())
        left = second.AddItemsData(*item, first.AddItemsData(*item, count));
    else
        for (ItemsContainer* const container : {&first, &second})
            if (const Ref<CellModel> cell = container->GetEmptyCell())
            {
                // The cell is handed the caller's shared object, so the caller must not change the
                // item after a result of 0.
                cell->SetItem(item);
                left = 0;
                break;
            }
    // If nothing fitted, there is no sound, message or count. With 1 of 10 left over, the log and
    // the statistics get 9.
    if (left < count)
    {
        _audioSystem->PlayOnce(AudioID::PickUp);
        _actionsLogModel->SendMessage(MessageInventoryGatheredData{count - left, *item->ItemData});
        _statisticsModel->GatherResource(static_cast<std::uint32_t>(count - left));
    }
    return left;
}

// Picks up an item from the ground, and shows how long the item will still be there.
class PickUpCursorViewController : public TakingCursorController<PickUpCursorView>
{
private:
    void Show() override;
    void OnUpdate() override;
    void Use() override;
    bool IsBeforePlayer(const GameObject& thing) const;
    void ShowTimer();

    Injected<InputModel> _inputModel;
    Injected<PickUpsModel> _pickUpsModel;
    Ref<DestroyItemTimeDelay> _timer; // of the target; may be none
};
REGISTER_TYPE(PickUpCursorViewController)

void PickUpCursorViewController::Show()
{
    TakingCursorController::Show();
    Listen(_inputModel->OnInput, PlayerActions::ItemPickUp, &PickUpCursorViewController::Use);
    // Looked up once per showing; ShowTimer then uses this reference at each update.
    _timer = Find<DestroyItemTimeDelay>();
    View()->SetTimerVisible(static_cast<bool>(_timer));
    View()->SetFillAmount(0);
    // Gives the bar and the text their values before the first update.
    ShowTimer();
}

void PickUpCursorViewController::OnUpdate()
{
    if (const Ref<GameObject> thing = Target())
        View()->SetIsLookedAt(IsBeforePlayer(*thing));
    ShowTimer();
    TakingCursorController::OnUpdate();
}

// What lies beside him or at his feet is offered, too, but waits for the key.
bool PickUpCursorViewController::IsBeforePlayer(const GameObject& thing) const
{
    constexpr float widest = 30, closest = 0.4f; // degrees, metres
    const Vector3 level(1, 0, 1);
    // Height is taken out of both vectors, so looking down at an item on the ground doesn't widen
    // the angle. A thing 1 metre ahead and 20 degrees aside counts as looked at, at 45 degrees it
    // doesn't, and at 0.3 metres it doesn't in any direction. The distance is tested first, so no
    // angle is taken of a vector without length.
    const Vector3 way = (thing.GetTransform().Position() - _playerEventHandler->GetTransform().Position()) * level;
    return glm::length(way) > closest && Math::Angle(Camera::Main()->GetTransform().Forward() * level, way) < widest;
}

void PickUpCursorViewController::ShowTimer()
{
    if (!_timer)
        return;
    // A waiting time of 30 with a destroy time of 120 fills a quarter of the bar.
    View()->SetFillAmount(_timer->WaitingTime() / _timer->DestroyTime());
    View()->SetTimerText(MinutesAndSeconds(_timer->WaitingTime()));
}

void PickUpCursorViewController::Use()
{
    const Ref<ItemPickup> pickup = Find<ItemPickup>();
    if (!pickup || !pickup->IsHasItem() || !pickup->ItemToAdd()->ItemData) // a second tap in the same frame
        return;
    const std::shared_ptr<SavableItem> item = pickup->ItemToAdd();
    const int count = item->Count();
    const bool isForInventory = item->HasProperty(ItemProperty::Name::CraftResultDestinationInventory);
    // The property only chooses which container is filled first; the other one still gets what
    // doesn't fit.
    const int left = isForInventory ? Put(item, Inventory(), HotBar()) : Put(item, HotBar(), Inventory());
    // Reports what was really taken: with 3 of 10 left over, 7.
    if (left < count)
        _pickUpsModel->PickUp(item->Name(), count - left);
    if (left == 0)
    {
        pickup->PickUp();
        return;
    }
    // The pickup stays in the world with the rest. If nothing fitted, left equals the count and
    // this changes nothing.
    item->SetCount(left);
    if (!View()->IsAutomatic()) // an automatic pick-up opens no popup
        TellFull();
}

// Takes items that grow back at their place.
template <class V>
class TakeSpotController : public TakingCursorController<V>
{
protected:
    void Show() override
    {
        TakingCursorController<V>::Show();
        this->Listen(_expandInventoryModel->OnInventoryExpanded, &TakeSpotController::OnInventoryExpanded);
    }

private:
    void Use() override
    {
        const auto spot = this->template Find<ItemPickUpTimeDelayModel>();
        if (!spot || !spot->IsHasItem())
            return;
        // The spot gives only a name and a count, so each try makes a new item; if the spot keeps
        // its items, this one is simply discarded.
        const auto item = Share<SavableItem>(_itemsDB->GetItem(spot->ItemName()), spot->ItemCount());
        const int count = item->Count();
        const int left = this->Put(item, this->Inventory(), this->HotBar());
        // If nothing fits, the items stay as long as the player can buy more room; otherwise the rest is dropped.
        _isWaitingForRoom = left == count && this->CanExpand();
        // With 5 items and room for 2, the spot starts to grow again and 3 are dropped. With room
        // for none, the spot keeps all 5 while the inventory can still grow; if it can't, all 5
        // are dropped.
        if (!_isWaitingForRoom)
        {
            spot->StartSpawn();
            if (left > 0)
            {
                item->SetCount(left);
                _dropItemModel->DropItem(item);
            }
        }
        // The flag is already set when the popup opens, so the answer in OnInventoryExpanded finds
        // it. The player is told also when the rest was dropped.
        if (left > 0)
            this->TellFull();
    }
    void OnInventoryExpanded(bool isExpanded)
    {
        // The flag is cleared before Use runs, as Use may set it again if there is still no room.
        // It is also cleared when the inventory was not expanded, so a later expansion doesn't
        // take the items unasked.
        if (std::exchange(_isWaitingForRoom, false) && isExpanded)
            Use();
    }

    Injected<ItemsDB> _itemsDB;
    Injected<DropItemModel> _dropItemModel;
    Injected<ExpandInventoryModel> _expandInventoryModel;
    bool _isWaitingForRoom = false;
};

// Shows how far the items have grown back.
template <class V>
class SpotTimerController : public UseCursorController<V>
{
protected:
    void Show() override
    {
        UseCursorController<V>::Show();
        OnUpdate();
    }
    void OnUpdate() override
    {
        // The bar empties as the items grow back: 15 left of 60 gives 0.25.
        if (const auto spot = this->template Find<ItemPickUpTimeDelayModel>())
            this->View()->SetFillAmount(spot->RemainingTime() / spot->SpawnTime());
    }
    void Use() override {}
};

namespace
{
using PickUpTimeDelayCursorViewController = TakeSpotController<PickUpTimeDelayCursorView>;
using PickUpTimeDelayHealthCursorViewController = WithHealth<TakeSpotController<PickUpTimeDelayHealthCursorView>>;
using PickUpTimeDelayTimerCursorViewController = SpotTimerController<PickUpTimeDelayTimerCursorView>;
using PickUpTimeDelayTimerHealthCursorViewController =
    WithHealth<SpotTimerController<PickUpTimeDelayTimerHealthCursorView>>;
REGISTER_TYPE(PickUpTimeDelayCursorViewController)
REGISTER_TYPE(PickUpTimeDelayHealthCursorViewController)
REGISTER_TYPE(PickUpTimeDelayTimerCursorViewController)
REGISTER_TYPE(PickUpTimeDelayTimerHealthCursorViewController)
} // namespace
} // namespace Game::Views
