#include "control/cursors/CursorViews.h"
#include "control/input/InputModel.h"
#include "control/input/PlayerInput.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "core/update/UpdateModels.h"
#include "engine/text/Format.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/world/DropModels.h"
#include "items/world/ItemPickup.h"
#include "items/world/ItemPickUpTimeDelay.h"
#include "items/world/PickUpsModel.h"
#include "services/statistics/StatisticsModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/hud/ActionsLogModel.h"
#include "ui/views/ViewControllerBase.h"
#include "world/objects/DroppedThings.h"

namespace Game::Views
{
using namespace Models;

// Puts things of the world into the player's hands.
template <class V>
class TakingCursorController : public ViewControllerBase<V>
{
protected:
    void Show() override { this->Listen(_gameUpdateModel->OnUpdate, &TakingCursorController::OnUpdate); }
    virtual void OnUpdate()
    {
        if (PlayerInput::Instance()->AttackTap())
            Take();
    }
    virtual void Take() = 0;

    // Gives how many were left over. One container is filled first, then the other.
    int Put(const std::shared_ptr<SavableItem>& item, ItemsContainer& first, ItemsContainer& second)
    {
        const int count = item->Count();
        int left = count;
        if (item->ItemData->IsNeverCarried())
        {
            _inventoryOperationsModel->AddItemToPlayer(item->Name(), count);
            _audioSystem->PlayOnce(AudioID::PickUp);
            return 0;
        }
        if (item->IsCanStackable())
            left = second.AddItemsData(*item, first.AddItemsData(*item, count));
        else
            for (ItemsContainer* const container : {&first, &second})
                if (const Ref<CellModel> cell = container->GetEmptyCell())
                {
                    cell->SetItem(item);
                    left = 0;
                    break;
                }
        if (left < count)
            Tell(*item->ItemData, count - left);
        return left;
    }
    Ref<GameObject> Target() const
    {
        const Ref<Sundrift::RaycastData> look = _playerEventHandler->RaycastData.Value();
        return look ? look->HitObject() : nullptr;
    }
    ItemsContainer& Inventory() const { return _inventoryModel->ItemsContainer(); }
    ItemsContainer& HotBar() const { return _hotBarModel->ItemsContainer(); }

    Injected<GameUpdateModel> _gameUpdateModel;

private:
    void Tell(const ItemData& item, int count)
    {
        _audioSystem->PlayOnce(AudioID::PickUp);
        _actionsLogModel->SendMessage(MessageInventoryGatheredData{count, item});
        _statisticsModel->GatherResource(static_cast<std::uint32_t>(count));
    }

    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
    Injected<InventoryModel> _inventoryModel;
    Injected<HotBarModel> _hotBarModel;
    Injected<AudioSystem> _audioSystem;
    Injected<ActionsLogModel> _actionsLogModel;
    Injected<StatisticsModel> _statisticsModel;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
};

// Takes what lies on the ground, and tells how long it will still lie there.
class PickUpCursorViewController : public TakingCursorController<PickUpCursorView>
{
private:
    void Show() override;
    void Hide() override;
    void OnUpdate() override;
    void Take() override;
    void ShowTimer();

    Injected<InputModel> _inputModel;
    Injected<PickUpsModel> _pickUpsModel;
    Ref<DestroyItemTimeDelay> _timer; // of what is looked at; may be none
};
REGISTER_TYPE(PickUpCursorViewController)

void PickUpCursorViewController::Show()
{
    TakingCursorController::Show();
    Listen(View()->OnInteract, &PickUpCursorViewController::Take);
    Listen(_inputModel->OnInput, PlayerActions::ItemPickUp, &PickUpCursorViewController::Take);
    const Ref<GameObject> target = Target();
    _timer = target ? target->GetComponentInChildren<DestroyItemTimeDelay>() : nullptr;
    View()->SetTimerVisible(static_cast<bool>(_timer));
    View()->SetFillAmount(0);
    ShowTimer();
}

void PickUpCursorViewController::Hide()
{
    TakingCursorController::Hide();
}

void PickUpCursorViewController::OnUpdate()
{
    ShowTimer();
    TakingCursorController::OnUpdate();
}

void PickUpCursorViewController::ShowTimer()
{
    if (!_timer)
        return;
    View()->SetFillAmount(_timer->WaitingTime() / _timer->DestroyTime());
    const int seconds = std::max(static_cast<int>(_timer->WaitingTime()), 0);
    View()->SetTimerText(Text::Format("{0:00}:{1:00}", seconds / 60 % 60, seconds % 60));
}

void PickUpCursorViewController::Take()
{
    const Ref<GameObject> target = Target();
    const Ref<ItemPickup> pickup = target ? target->GetComponentInChildren<ItemPickup>() : nullptr;
    if (!pickup || !pickup->IsHasItem() || !pickup->ItemToAdd()->ItemData) // a second tap in the same frame
        return;
    const std::shared_ptr<SavableItem> item = pickup->ItemToAdd();
    const int count = item->Count();
    const bool isForInventory = item->HasProperty("CraftResultDestinationInventory");
    const int left = isForInventory ? Put(item, Inventory(), HotBar()) : Put(item, HotBar(), Inventory());
    if (left < count)
        _pickUpsModel->PickUp(item->Name(), count - left);
    if (left == 0)
        pickup->PickUp();
    else
        item->SetCount(left);
}

// Takes what grows at a place again and again.
class PickUpTimeDelayCursorViewController : public TakingCursorController<PickUpTimeDelayCursorView>
{
private:
    void Take() override
    {
        const Ref<GameObject> target = Target();
        const Ref<ItemPickUpTimeDelayModel> spot =
            target ? target->GetComponentInParent<ItemPickUpTimeDelayModel>() : nullptr;
        if (!spot || !spot->IsHasItem())
            return;
        const auto item = Share<SavableItem>(_itemsDB->GetItem(spot->ItemName()), spot->ItemCount());
        const int count = item->Count();
        const int left = Put(item, Inventory(), HotBar());
        if (left == count)
            return;
        spot->StartSpawn();
        if (left == 0)
            return;
        item->SetCount(left);
        _dropItemModel->DropItem(item);
    }

    Injected<ItemsDB> _itemsDB;
    Injected<DropItemModel> _dropItemModel;
};
REGISTER_TYPE(PickUpTimeDelayCursorViewController)

// Shows how far it has grown back.
class PickUpTimeDelayTimerCursorViewController : public TakingCursorController<PickUpTimeDelayTimerCursorView>
{
private:
    void OnUpdate() override
    {
        const Ref<GameObject> target = Target();
        if (const auto spot = target ? target->GetComponentInParent<ItemPickUpTimeDelayModel>() : nullptr)
            View()->SetFillAmount(spot->RemainingTime() / spot->SpawnTime());
    }
    void Take() override {}
};
REGISTER_TYPE(PickUpTimeDelayTimerCursorViewController)
} // namespace Game::Views
