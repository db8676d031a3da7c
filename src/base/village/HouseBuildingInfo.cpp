/*
 * Names the fields of the house settings for the engine and looks up the settings of one level.
 */
#include "base/village/HouseBuildingInfo.h"

namespace Game
{
REGISTER_TYPE(HouseBuildingInfo)

void RequiredBuilding::Describe(Fields& fields)
{
    fields("type", type);
    fields("level", level);
    fields("count", count);
}

void HouseLevelInfo::Describe(Fields& fields)
{
    fields("requiredItems", requiredItems);
    fields("requiredBuildings", requiredBuildings);
    fields("requiredCitizens", requiredCitizens);
    fields("addsCitizens", addsCitizens);
}

const HouseLevelInfo* HouseBuildingInfo::GetLevelInfo(int level) const
{
    // Levels count from 1 and the vector from 0: with three entries, level 3 gives index 2, while
    // 0 and 4 give null. The pointer leads into the vector, so it is valid only until the vector
    // changes.
    return level >= 1 && level <= MaxLevel() ? &houseLevelInfos[static_cast<std::size_t>(level) - 1] : nullptr;
}

void HouseBuildingInfo::Describe(Fields& fields)
{
    fields("icon", icon);
    fields("DisplayNameKeyID", DisplayNameKeyID);
    fields("DescriptionKeyID", DescriptionKeyID);
    fields("houseLevelInfos", houseLevelInfos);
}
} // namespace Game
