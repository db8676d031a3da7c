/*
 * Keeps the chosen house and the highlights. The house is stored before its event, so listeners
 * read the new one, and both highlights are cleared through their setters, which raises both
 * events.
 */
#include "base/village/HouseBuildingViewModel.h"

#include "base/village/HouseBuilding.h"
#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(HouseBuildingViewModel, Order::Model)

void HouseBuildingViewModel::SetTarget(const Ref<HouseBuilding>& house)
{
    _target = house;
    OnTargetChanged();
}

void HouseBuildingViewModel::RemoveAllHilight()
{
    SetBuildButtonHilight(false);
    SetSkipButtonHilight(false);
}

void HouseBuildingViewModel::Describe(Fields& fields)
{
    fields("citizensIconSprite", _citizensIconSprite);
}
} // namespace Game::Models
