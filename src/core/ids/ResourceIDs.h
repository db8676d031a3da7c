/*
 * Lists the identifiers for materials, prefabs and sprites, one set for each kind.
 */
#pragma once

#include "core/ids/Ids.h"

/* None stays first in each set: the flag handleFirstAsNone of EnumNamedArrayAttribute, for one,
   refers to the first name. */
ID_VALUES(MaterialID, None, Outline)

ID_VALUES(
    PrefabID, None, TombCamera, CampFire, Furnace, Loom, WaterCatcher, BoxWoodenSmall, BoxWoodenLarge,
    DefenseBarricadeWood, DefenseWallStoneHigh, DefenseWallStoneMiddle, DefenseWallWoodHigh, DefenseWallWoodMiddle,
    DefenseDoorWood, DefenseDoorStone, TrapBear, TrapThorns, BoxWoodenMiddle)

ID_VALUES(
    SpriteID, None, CoinIcon, BluePrint, TokenX, TokenShelter, PlaceButtonDefault, PlaceButtonActive,
    PlacePartButtonDefault, PlacePartButtonActive, RotateButtonDefault, RotateButtonActive, RotatePartButtonDefault,
    RotatePartButtonActive)
