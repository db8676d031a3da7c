#include "control/cursors/CursorViews.h"
#include "control/cursors/TargetCursorController.h"
#include "core/ids/AudioID.h"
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
#include "items/windows/ItemPopups.h"
#include "items/world/DropModels.h"
#include "items/world/ItemPickup.h"
#include "items/world/ItemPickUpTimeDelay.h"
#include "items/world/PickUpsModel.h"
#include "services/statistics/StatisticsModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/hud/ActionsLogModel.h"
#include "ui/localization/LocalizationModel.h"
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
    // Takes as much as there is room for. If the player buys more room for the rest, it takes that, too.
    void TakeFromGround(const Ref<ItemPickup>& pickup, bool isAutomatic);
    // It also offers more room, if the inventory can grow. `onRoom` is called if the player accepts.
    void TellFull(const SavableItem& item, const FullInventoryModel::Action& onRoom = {})
    {
        if (CanExpand())
            _fullInventoryModel->ShowFullPopup(item.ItemData, onRoom);
        else
            _dropItemModel->TellNoRoom(*item.ItemData);
    }
    bool CanExpand() const { return !_inventoryViewModel->IsMaxExpandLevel(); }
    ItemsContainer& Inventory() const { return _inventoryModel->ItemsContainer(); }
    ItemsContainer& HotBar() const { return _hotBarModel->ItemsContainer(); }

    Injected<DropItemModel> _dropItemModel;

private:
    Injected<InventoryModel> _inventoryModel;
    Injected<HotBarModel> _hotBarModel;
    Injected<InventoryViewModel> _inventoryViewModel;
    Injected<FullInventoryModel> _fullInventoryModel;
    Injected<AudioSystem> _audioSystem;
    Injected<ActionsLogModel> _actionsLogModel;
    Injected<StatisticsModel> _statisticsModel;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<PickUpsModel> _pickUpsModel;
};

template <class V>
int TakingCursorController<V>::Put(
    const std::shared_ptr<SavableItem>& item, ItemsContainer& first, ItemsContainer& second)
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
    {
        _audioSystem->PlayOnce(AudioID::PickUp);
        _actionsLogModel->SendMessage(MessageInventoryGatheredData{count - left, *item->ItemData});
        _statisticsModel->GatherResource(static_cast<std::uint32_t>(count - left));
        _inventoryOperationsModel->TellIfInBag(*item->ItemData);
    }
    return left;
}

template <class V>
void TakingCursorController<V>::TakeFromGround(const Ref<ItemPickup>& pickup, bool isAutomatic)
{
    if (!pickup || !pickup->IsHasItem() || !pickup->ItemToAdd()->ItemData) // a second tap in the same frame
        return;
    const std::shared_ptr<SavableItem> item = pickup->ItemToAdd();
    const int count = item->Count();
    const bool isForInventory = item->HasProperty(ItemProperty::Name::CraftResultDestinationInventory);
    const int left = isForInventory ? Put(item, Inventory(), HotBar()) : Put(item, HotBar(), Inventory());
    if (left < count)
        _pickUpsModel->PickUp(item->Name(), count - left);
    if (left == 0)
    {
        pickup->PickUp();
        return;
    }
    item->SetCount(left);
    if (isAutomatic) // it opens no popup
        return _dropItemModel->NoteRoom(*item->ItemData, false);
    TellFull(
        *item,
        [self = Ref(this), pickup]
        {
            if (self)
                self->TakeFromGround(pickup, false);
        });
}

// Picks up an item from the ground, and shows how long the item will still be there.
class PickUpCursorViewController : public TakingCursorController<PickUpCursorView>
{
private:
    void Show() override;
    void OnUpdate() override;
    void Use() override;
    void ShowTimer();

    Injected<InputModel> _inputModel;
    Injected<LocalizationModel> _localizationModel;
    Ref<DestroyItemTimeDelay> _timer; // of the target; may be none
};
REGISTER_TYPE(PickUpCursorViewController)

void PickUpCursorViewController::Show()
{
    TakingCursorController::Show();
    Listen(_inputModel->OnInput, PlayerActions::ItemPickUp, &PickUpCursorViewController::Use);
    _timer = Find<DestroyItemTimeDelay>();
    View()->SetTimerVisible(static_cast<bool>(_timer));
    View()->SetFillAmount(0);
    ShowTimer();
}

void PickUpCursorViewController::OnUpdate()
{
    constexpr float widest = 30, closest = 0.4f; // degrees, metres
    const Ref<Camera> camera = Camera::Main();
    const Ref<GameObject> target = Target();
    if (camera && target)
    {
        const Vector3 ground(1, 0, 1);
        const Vector3 way =
            (target->GetTransform().Position() - _playerEventHandler->GetTransform().Position()) * ground;
        View()->SetIsLookedAt(
            glm::length(way) > closest && Math::Angle(camera->GetTransform().Forward() * ground, way) < widest);
    }
    ShowTimer();
    TakingCursorController::OnUpdate();
}

void PickUpCursorViewController::ShowTimer()
{
    if (!_timer)
        return;
    View()->SetFillAmount(_timer->WaitingTime() / _timer->DestroyTime());
    View()->SetTimerText(Text::Format(
        _localizationModel->GetString(LocalizationKeyID::Text_Vanishes), MinutesAndSeconds(_timer->WaitingTime())));
}

void PickUpCursorViewController::Use()
{
    TakeFromGround(Find<ItemPickup>(), View()->IsAutomatic());
}

// Takes items that grow back at their place.
template <class V>
class TakeSpotController : public TakingCursorController<V>
{
private:
    void Use() override { Take(this->template Find<ItemPickUpTimeDelayModel>()); }
    void Take(const Ref<ItemPickUpTimeDelayModel>& spot)
    {
        if (!spot || !spot->IsHasItem())
            return;
        const auto item = Share<SavableItem>(_itemsDB->GetItem(spot->ItemName()), spot->ItemCount());
        const int count = item->Count();
        const int left = this->Put(item, this->Inventory(), this->HotBar());
        // If nothing fits, the items stay as long as the player can buy more room; otherwise the rest is dropped.
        Ref<GameObject> rest;
        if (left < count || !this->CanExpand())
        {
            spot->StartSpawn();
            item->SetCount(left);
            if (left > 0)
                rest = this->_dropItemModel->DropItem(item);
        }
        if (left > 0)
            this->TellFull(
                *item,
                [self = Ref(this), spot, rest]
                {
                    if (self && rest)
                        self->TakeFromGround(rest->template GetComponentInChildren<ItemPickup>(), false);
                    else if (self)
                        self->Take(spot);
                });
    }

    Injected<ItemsDB> _itemsDB;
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
        if (const auto spot = this->template Find<ItemPickUpTimeDelayModel>())
            this->View()->SetFillAmount(spot->RemainingTime() / spot->SpawnTime());
    }
    void Use() override
    {
        constexpr float pause = 1; // seconds; a second click on what was there just now isn't meant for that
        const auto spot = this->template Find<ItemPickUpTimeDelayModel>();
        if (!spot || spot->SpawnTime() - spot->RemainingTime() > pause)
            this->TellToWait();
    }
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
