/*
 * Lets a dropped item go to the player by itself. Once the coin object allows collecting, Decide
 * tries a single time: if there is room, the item is added to the inventory at once and the object
 * starts its way to the player. Only when it has been collected does Update report the pickup,
 * play the sound and destroy the object. ShowItem replaces the default look with that of the item.
 */
#include "items/world/AutoPickup.h"

#include "control/player/PlayerEventHandler.h"
#include "core/ids/AudioID.h"
#include "core/ids/WorldObjectID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Template.h"
#include "items/definitions/ItemData.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/world/CoinObject.h"
#include "items/world/ItemPickup.h"
#include "items/world/PickUpsModel.h"
#include "ui/audio/AudioSystem.h"
#include "world/objects/WorldObjectCreator.h"

namespace Game
{
REGISTER_TYPE(AutoPickup)

void AutoPickup::Awake()
{
    _itemPickup->OnDataInitialize.Add(this, &AutoPickup::ShowItem);
}

void AutoPickup::SetColliderActive(bool isActive)
{
    if (_hitBox)
        _hitBox->SetEnabled(isActive);
}

void AutoPickup::Update()
{
    if (_coinObject->canBeCollected && !itemsCollected)
        Decide();
    if (!_coinObject->isCollected)
        return;
    const SavableItem& item = *_itemPickup->ItemToAdd();
    Core::Model<Models::PickUpsModel>()->PickUp(item.Name(), item.Count());
    AudioSystem::Instance()->PlayCollected(AudioID::PickUp);
    Destroy(_itemPickup->Root()->GetGameObject());
}

void AutoPickup::Decide()
{
    // Set before the outcome is known, so Update doesn't decide again.
    itemsCollected = true;
    const auto operations = Core::Model<Models::InventoryOperationsModel>();
    const std::shared_ptr<SavableItem>& item = _itemPickup->ItemToAdd();
    if (!_itemPickup->IsHasItem() || !item->ItemData || !operations->CanAddItemToPlayer(*item->ItemData, item->Count()))
    {
        // Without a valid item or enough room, the hit box is switched on and this component stops
        // updating.
        SetColliderActive(true);
        SetEnabled(false);
        return;
    }
    Models::AddItemConfig config;
    config.values = item->CurrentPropertyValues;
    operations->TryAddItemsToPlayer({{item->Name(), item->Count()}}, config);
    // Update still reads ItemToAdd after this, for the report on arrival.
    _itemPickup->Forget();
    _coinObject->StartCollect(Core::Model<Sundrift::PlayerEventHandler>()->GetTransform());
}

void AutoPickup::ShowItem()
{
    const std::shared_ptr<SavableItem>& item = _itemPickup->ItemToAdd();
    // Bags, and pickups without valid item data, keep the default view.
    if (!_itemPickup->IsHasItem() || !item->ItemData || item->ItemData->WorldObjectID == WorldObjectID::Bag_Pickup)
        return;
    const Ref<WorldObjectModel> source = (*Core::Model<WorldObjectsProvider>())[item->ItemData->WorldObjectID];
    GameObject& look = InstantiateInactive(source->GetGameObject(), _view->GetTransform().Parent());
    // Everything except renderers is removed while the copy is inactive, so it is only a look and
    // doesn't behave like the world object it was made from.
    for (const Ref<Component>& component : look.GetComponentsInChildren<Component>(true))
        if (!dynamic_cast<Renderer*>(component.Get()))
            DestroyNow(component);
    look.SetActive(true);
    _view->SetActive(false);
    _itemPickup->SetOutlineRenderers(look.GetComponentsInChildren<Renderer>());
}

void AutoPickup::Describe(Fields& fields)
{
    fields("_coinObject", _coinObject);
    fields("_itemPickup", _itemPickup);
    fields("_hitBox", _hitBox);
    fields("_view", _view);
}
} // namespace Game
