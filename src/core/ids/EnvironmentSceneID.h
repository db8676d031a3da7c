#pragma once

#include "core/ids/Ids.h"

// The scenes beside the core scene in which the player can be.
ID_VALUES(
    EnvironmentSceneID, None, MainIsland, Waterfall, Church, KoronaVirusHome, questLocation_tower, Mine, CaveTeleport,
    ZuzadosIslandScene, GamePlayTestScene_POI)

ID_VALUES(MinigameID, None, Fishing)
