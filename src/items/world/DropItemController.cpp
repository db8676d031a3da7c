/*
 * Answers the requests of DropItemModel to put an item into the world. Both handlers work out a
 * position that isn't behind a wall, let WorldObjectCreator create an object there, hand the item
 * to its ItemPickup, and report the object through the model before they return it. DropItem
 * creates an object of the item's own kind in front of a transform; DropItemFloating creates a
 * floating bag at a place that Scatter picks.
 */
#include "control/player/PlayerEventHandler.h"
#include "core/controllers/IController.h"
#include "core/ids/WorldObjectID.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "items/definitions/ItemData.h"
#include "items/world/AutoPickup.h"
#include "items/world/CoinObject.h"
#include "items/world/DropModels.h"
#include "items/world/ItemPickup.h"
#include "ui/hud/ActionsLogModel.h"
#include "world/objects/DroppedThings.h"
#include "world/objects/RestingThings.h"
#include "world/objects/WorldObjectCreator.h"

namespace Game::Controllers
{
using namespace Models;

// Answers DropItemModel.
class DropItemController : public Core::Controllers::Controller
{
public:
    void Enable() override;

private:
    using Item = DropItemModel::Item;

    Ref<GameObject> DropItem(Item item, const Ref<Transform>& place, bool removeAutoDestroy);
    Ref<GameObject> DropItemFloating(Item item, const Vector3& position, bool autoPickup, bool closeToPlayer);
    Vector3 Scatter(const Vector3& position, bool closeToPlayer) const;

    Injected<DropItemModel> _dropItemModel;
    Injected<WorldObjectCreator> _worldObjectCreator;
    Injected<ActionsLogModel> _actionsLogModel;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
};
REGISTER_TYPE(DropItemController)

void DropItemController::Enable()
{
    // What the handlers return becomes the result of the model's DropItem and DropItemFloating.
    Listen(_dropItemModel->OnItemDrop, &DropItemController::DropItem);
    Listen(_dropItemModel->OnItemDropFloating, &DropItemController::DropItemFloating);
}

Ref<GameObject> DropItemController::DropItem(Item item, const Ref<Transform>& place, bool removeAutoDestroy)
{
    _actionsLogModel->SendMessage(MessageInventoryDroppedData{{item->Count(), item->ItemData}});
    const Transform& from = place ? *place : _playerEventHandler->GetTransform();
    // With the transform at (0, 0, 0) facing +z, the path runs from (0, 1, 0) to (0, 1, 1), and
    // the spot tested for room is at most (0, 0, 1).
    const Vector3 hands = from.Position() + from.Up();
    // An item must not be dropped into a wall, as the player couldn't get it out again.
    Vector3 position = BoundedDestination(hands, hands + from.Forward(), Layers::Visible, 0.2f);
    // Nor on top of others, unless there is no room beside them.
    const Vector3 below = position - from.Up();
    // Only x and z are compared. If RoomToLie changes nothing but the height, the item still falls
    // from the height of the hands; if it moves the spot aside, the item starts 0.2 above the new
    // one.
    if (const Vector3 free = RoomToLie(below, bagRadius); free.x != below.x || free.z != below.z)
        position = free + Math::Up * 0.2f;
    GameObject& object =
        _worldObjectCreator->Create(item->ItemData->WorldObjectID, position, glm::identity<Quaternion>())
            .GetGameObject();
    object.GetComponentInChildren<ItemPickup>()->SetItemToAdd(item);
    if (removeAutoDestroy)
    {
        // An object without the timer is still dropped and returned; only an error is logged.
        if (const auto timer = object.GetComponentInChildren<DestroyItemTimeDelay>())
            timer->RemoveComponentAndSaveIt();
        else
            Log::Error("Not handled exeption");
    }
    // Listeners are told last, so they find the item already in the object.
    _dropItemModel->ItemDropped(object);
    return object;
}

Ref<GameObject> DropItemController::DropItemFloating(
    Item item, const Vector3& position, bool autoPickup, bool closeToPlayer)
{
    const Vector3 from = Scatter(position, closeToPlayer);
    WorldObjectModel& model =
        _worldObjectCreator->Create(WorldObjectID::bag_pickup_floating, from, glm::identity<Quaternion>());
    GameObject& object = model.GetGameObject();
    object.GetComponentInChildren<ItemPickup>()->SetItemToAdd(item);
    const Ref<CoinObject> body = object.GetComponentInChildren<CoinObject>();
    // Place has to come before attachedPosition is read below, as it decides where the body lands.
    body->Place(from, 1, "Other");
    model.SetPosition(body->attachedPosition()); // a saved bag appears where this one lands
    const Ref<AutoPickup> bag = object.GetComponentInChildren<AutoPickup>();
    bag->SetEnabled(autoPickup);
    // The component and the collider get opposite values: a bag that is picked up automatically
    // has its collider off.
    bag->SetColliderActive(!autoPickup);
    bag->ShowItem();
    _dropItemModel->ItemDroppedFloating(object);
    return object;
}

Vector3 DropItemController::Scatter(const Vector3& position, bool closeToPlayer) const
{
    Vector3 towards = _playerEventHandler->GetTransform().Position() - position;
    // Without the height the step towards the player is level, so a player on a ledge doesn't lift
    // the bag.
    towards.y = 0;
    Random& random = Application::Current().GetRandom();
    const float spread = closeToPlayer ? 0.15f : 0.5f;
    // Two statements fix the order of the draws; as arguments of one call they could be made in
    // either order.
    const float x = random.Range(-spread, spread);
    const float z = random.Range(-spread, spread);
    // With position (0, 0, 0) and the player at (3, 1, 4), the step is (0.6, 0, 0.8), so x ends up
    // between 0.45 and 0.75 and z between 0.65 and 0.95.
    const Vector3 place = position + (closeToPlayer ? Math::Normalize(towards) : Vector3()) + Vector3(x, 0, z);
    if (!closeToPlayer)
    {
        const Vector3 chest = Math::Up * 0.5f; // a creature's feet may be a little in the ground
        return BoundedDestination(position + chest, place + chest, Layers::Visible, bagRadius);
    }
    // What comes out of a large rock must not stay in it.
    const bool isInside = !Physics::OverlapSphere(place, 0.05f, Layers::Visible, Triggers::Ignore).empty();
    // The path starts at the player, as position itself may lie inside the rock.
    const Vector3 hands = _playerEventHandler->GetTransform().Position() + Math::Up;
    return isInside ? BoundedDestination(hands, place, Layers::Visible, bagRadius) : place;
}
} // namespace Game::Controllers
