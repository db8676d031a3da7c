#pragma once

#include "engine/object/Enumeration.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"

// The places that statistics tell apart.
NAMED_ENUM(
    LocationId, Unknown, MainIsland_01_Start, MainIsland_02_Waterfall_Exit, MainIsland_03_Sand,
    MainIsland_04_Grand_Road, MainIsland_05_Old_Castle, MainIsland_06_Old_Town, MainIsland_07_Fish_Bay,
    MainIsland_08_End_of_Life, MainIsland_09_Town_Backyard, MainIsland_10_Lost_Island, MainIsland_11_Fishing_Vilidge,
    MainIsland_12_Waterfall_Enterence, Waterfall = 20, Church = 30)

namespace Game::Models
{
struct LocationData
{
    LocationId locationId = LocationId::Unknown;
};

// Tells where the player is, while a controller answers.
class PlayerLocationModel : public Component
{
public:
    Hook<LocationData()> OnGetLocationData;
    LocationData GetLocation() const;
    void Test_GetLocation() const; // writes it into the log
};
} // namespace Game::Models
