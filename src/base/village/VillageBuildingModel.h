#pragma once

#include "base/village/HouseBuildingInfo.h"
#include "engine/object/Event.h"
#include "engine/object/Table.h"

#include <set>

namespace Game
{
class HouseBuilding;
}

namespace Game::Models
{
// The player's village: its houses, what each kind costs and gives, and how many people live there. Houses come and go
// with the main island. Nothing is saved here; each house saves itself.
class VillageBuildingModel : public Component
{
public:
    const std::vector<Ref<HouseBuilding>>& ActiveBuildings() const { return _activeBuildings; } // in loading order
    const Ref<HouseBuilding>& Townhall() const { return _townhall; }
    void AddActiveHouseBuilding(const Ref<HouseBuilding>& house);
    void RemoveActiveHouseBuilding(const Ref<HouseBuilding>& house);

    const Ref<HouseBuildingInfo>& GetHouseBuildingInfo(HouseBuildingType type) const; // or none
    const HouseLevelInfo* GetLevelInfo(HouseBuildingType type, int level) const;      // or none
    Ref<HouseBuilding> GetHouseBuildingByType(HouseBuildingType type) const;          // the first, or none
    int GetBuildingsCount(HouseBuildingType type, int level) const;                   // of this level or higher
    float RestoreBuildingResourcesCorrelation() const { return _restoreBuildingResourcesCorrelation; }

    int AllCitizensCount() const { return _allCitizensCount; }
    int BusyCitizensCount() const { return _busyCitizensCount; }
    int FreeCitizensCount() const { return _allCitizensCount - _busyCitizensCount; } // below 0 if houses want too many
    void SetCitizensCount(int all, int busy);

    // The houses that the player can build during the tutorial, whatever they have of the price.
    std::set<HouseBuildingType> BuildingsAvailableInTutorial;

    // A controller answers; while it is disabled nothing can be built.
    bool CanUpgradeBuilding(const Ref<HouseBuilding>& house) const
    {
        return OnCanUpgradeBuilding(house).value_or(false);
    }
    // The same, but whether or not the player can pay.
    bool IsUpgradeUnlocked(const Ref<HouseBuilding>& house) const { return OnIsUpgradeUnlocked(house).value_or(false); }
    // The price for restoring that much health of a house of this level.
    std::vector<RequiredItem> GetRestoreItems(
        HouseBuildingType type, int level, float restoreHealth, float maxHealth) const
    {
        return OnGetRestoreItems(type, level, restoreHealth, maxHealth).value_or(std::vector<RequiredItem>());
    }
    Hook<bool(const Ref<HouseBuilding>&)> OnCanUpgradeBuilding;
    Hook<bool(const Ref<HouseBuilding>&)> OnIsUpgradeUnlocked;
    Hook<std::vector<RequiredItem>(HouseBuildingType, int, float, float)> OnGetRestoreItems;

    Event<> OnHouseStateChanged; // of any house
    Event<Ref<HouseBuilding>> OnStartBuildingProcess;
    Event<Ref<HouseBuilding>> OnCompleteBuildingProcess;
    Event<> OnActiveBuildingsChanged;
    Event<> OnCitizensCountChanged;

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void RaiseStateChanged() { OnHouseStateChanged(); }
    void RaiseStart(Ref<HouseBuilding> house) { OnStartBuildingProcess(house); }
    void RaiseComplete(Ref<HouseBuilding> house) { OnCompleteBuildingProcess(house); }

    Dictionary<HouseBuildingType, Ref<HouseBuildingInfo>> _houseBuildingInfoDictionary;
    float _restoreBuildingResourcesCorrelation = 0.5f; // what a full restore costs, as a share of the level's price
    std::vector<Ref<HouseBuilding>> _activeBuildings;
    Ref<HouseBuilding> _townhall;
    int _allCitizensCount = 0;
    int _busyCitizensCount = 0;
};
} // namespace Game::Models
