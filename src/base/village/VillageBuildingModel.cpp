/*
 * Keeps the list of houses that are present and passes their events on, so that others can listen
 * to one place instead of to each house. Houses enter and leave through the two events of
 * HouseBuilding, and their handlers are added and removed in step with that. Prices and level data
 * are looked up in a table by type; the head count is only stored here, after a controller has
 * worked it out.
 */
#include "base/village/VillageBuildingModel.h"

#include "base/village/HouseBuilding.h"
#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(VillageBuildingModel, Order::Model)

void VillageBuildingModel::OnEnable()
{
    Listen(HouseBuilding::OnCome, &VillageBuildingModel::AddActiveHouseBuilding);
    Listen(HouseBuilding::OnGo, &VillageBuildingModel::RemoveActiveHouseBuilding);
}

void VillageBuildingModel::AddActiveHouseBuilding(const Ref<HouseBuilding>& house)
{
    _activeBuildings.push_back(house);
    if (house->Type() == HouseBuildingType::TownHall)
        _townhall = house;
    house->OnStateChanged.Add(this, &VillageBuildingModel::RaiseStateChanged);
    house->OnStartBuildingProcess.Add(this, &VillageBuildingModel::RaiseStart);
    house->OnCompleteBuildingProcess.Add(this, &VillageBuildingModel::RaiseComplete);
    // Raised last, so that listeners who count the houses already find the new one, and the town
    // hall if it is one.
    OnActiveBuildingsChanged();
}

void VillageBuildingModel::RemoveActiveHouseBuilding(const Ref<HouseBuilding>& house)
{
    std::erase(_activeBuildings, house);
    // These must mirror the handlers added on arrival, or a house that has gone would still report
    // through the model.
    house->OnStateChanged.Remove(this, &VillageBuildingModel::RaiseStateChanged);
    house->OnStartBuildingProcess.Remove(this, &VillageBuildingModel::RaiseStart);
    house->OnCompleteBuildingProcess.Remove(this, &VillageBuildingModel::RaiseComplete);
    OnActiveBuildingsChanged();
}

const Ref<HouseBuildingInfo>& VillageBuildingModel::GetHouseBuildingInfo(HouseBuildingType type) const
{
    // The result is a reference, so the empty answer needs an object that outlives the call.
    static const Ref<HouseBuildingInfo> none;
    const auto* const info = _houseBuildingInfoDictionary.Find(type);
    return info ? *info : none;
}

const HouseLevelInfo* VillageBuildingModel::GetLevelInfo(HouseBuildingType type, int level) const
{
    const Ref<HouseBuildingInfo>& info = GetHouseBuildingInfo(type);
    return info ? info->GetLevelInfo(level) : nullptr;
}

Ref<HouseBuilding> VillageBuildingModel::GetHouseBuildingByType(HouseBuildingType type) const
{
    const auto found = std::ranges::find(_activeBuildings, type, [](const auto& house) { return house->Type(); });
    return found == _activeBuildings.end() ? nullptr : *found;
}

int VillageBuildingModel::GetBuildingsCount(HouseBuildingType type, int level) const
{
    // Higher levels count too: with houses of levels 1, 2 and 3, asking for level 2 gives 2.
    return static_cast<int>(std::ranges::count_if(
        _activeBuildings, [&](const auto& house) { return house->Type() == type && house->Level() >= level; }));
}

void VillageBuildingModel::SetCitizensCount(int all, int busy)
{
    // Both numbers are set before the event, so a listener never reads a free count made of one
    // new and one old value.
    _allCitizensCount = all;
    _busyCitizensCount = busy;
    OnCitizensCountChanged();
}

void VillageBuildingModel::Describe(Fields& fields)
{
    fields("houseBuildingInfoDictionary", _houseBuildingInfoDictionary);
    fields("restoreBuildingResourcesCorrelation", _restoreBuildingResourcesCorrelation);
}
} // namespace Game::Models
