/*
 * Turns the preview by fixed steps and answers two questions that come before putting an item
 * down: what is in hand, and whether the player may do it now. Both are asked anew from the models
 * at each call, so nothing here can go stale.
 */
#include "base/placement/PlacementModel.h"

#include "base/building/BuildingModeModel.h"
#include "base/building/ReplaceBuildingModel.h"
#include "control/player/PlayerMovementModel.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/ItemsContainer.h"
#include "items/definitions/ItemData.h"

namespace Game::Models
{
REGISTER_TYPE(PlacementModel, Order::Model)
REGISTER_TYPE(RotateBuildablePreviewModel, Order::Model)

void RotateBuildablePreviewModel::Rotate()
{
    // Keeps the sum below a full turn: at 90 a press, 270 becomes 360 and so 0 again.
    RotationAngleCurrent = std::fmod(RotationAngleCurrent + _rotateAngle, 360.0f);
}

void RotateBuildablePreviewModel::Describe(Fields& fields)
{
    fields("_rotateAngle", _rotateAngle);
    fields("_rotateAngleStart", _rotateAngleStart);
}

Ref<const ItemData> HeldPlaceable(HotBarModel& hotBar)
{
    const std::shared_ptr<SavableItem> item = hotBar.EquipCell().Item();
    // An item whose count has dropped to 0 is treated like an empty hand.
    return item && item->Count() > 0 && item->ItemData->IsHasProperty(ItemProperty::Name::IsPlaceable) ? item->ItemData
                                                                                                       : nullptr;
}

bool CanPutDown()
{
    return Core::Model<PlayerMovementModel>()->MovementID() == PlayerMovementID::Ground &&
           !Core::Model<BuildingModeModel>()->BuildingActive() &&
           !Core::Model<ReplaceBuildingModel>()->ConstructionReplaceActive();
}
} // namespace Game::Models
