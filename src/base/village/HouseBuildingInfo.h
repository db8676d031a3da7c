#pragma once

#include "engine/scene/Asset.h"
#include "items/definitions/ItemData.h"

// Saves and game data contain these values.
NAMED_ENUM(
    HouseBuildingType, House_default, Forge, Shipyard, TownHall, Alchemy, Workshop, Tools, Fence, Tower, Gate, House_1,
    House_2, House_3, House_4, House_5, House_6, House_7)

namespace Game
{
// Houses that must be built before another one.
struct RequiredBuilding
{
    HouseBuildingType type{};
    int level = 1; // at least
    int count = 1;
    void Describe(Fields& fields);
};

struct HouseLevelInfo
{
    std::vector<RequiredItem> requiredItems; // its price
    std::vector<RequiredBuilding> requiredBuildings;
    int requiredCitizens = 0; // people it keeps busy, who must be free to build it
    int addsCitizens = 0;     // people who come to live here
    void Describe(Fields& fields);
};

// The settings of one kind of house.
class HouseBuildingInfo : public Asset
{
public:
    std::string icon;
    LocalizationKeyID DisplayNameKeyID{};
    LocalizationKeyID DescriptionKeyID{};
    std::vector<HouseLevelInfo> houseLevelInfos; // from level 1

    int MaxLevel() const { return static_cast<int>(houseLevelInfos.size()); }
    const HouseLevelInfo* GetLevelInfo(int level) const; // none for level 0, and above the last
    void Describe(Fields& fields) override;
};
} // namespace Game
