/*
 * Both setters store the flag before raising the event, so listeners that ask the model get the
 * new value.
 */
#include "base/building/BuildingModeModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(BuildingModeModel, Order::Model)

void BuildingModeModel::SetBuildingActive(bool isActive)
{
    _buildingActive = isActive;
    (isActive ? BuildingEnabled : BuildingDisabled)();
}

void BuildingModeModel::SetHideSwitchButton(bool isHidden)
{
    _hideSwitchButton = isHidden;
    OnHideSwitchButtonChanged();
}
} // namespace Game::Models
