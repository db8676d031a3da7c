#pragma once

#include "engine/object/Enumeration.h"

// The scenes beside the core scene in which the player can be.
NAMED_ENUM(
    EnvironmentSceneID, None, MainIsland, Waterfall, Church, KoronaVirusHome, questLocation_tower, Mine, CaveTeleport,
    ZuzadosIslandScene, GamePlayTestScene_POI)

NAMED_ENUM(MinigameID, None, Fishing)
