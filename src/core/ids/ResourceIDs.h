#pragma once

#include "engine/object/Enumeration.h"

NAMED_ENUM(MaterialID, None, Outline)

NAMED_ENUM(
    PrefabID, None, TombCamera, CampFire, Furnace, Loom, WaterCatcher, BoxWoodenSmall, BoxWoodenLarge,
    DefenseBarricadeWood, DefenseWallStoneHigh, DefenseWallStoneMiddle, DefenseWallWoodHigh, DefenseWallWoodMiddle,
    DefenseDoorWood, DefenseDoorStone, TrapBear, TrapThorns, BoxWoodenMiddle)

NAMED_ENUM(
    SpriteID, None, CoinIcon, BluePrint, TokenX, TokenShelter, PlaceButtonDefault, PlaceButtonActive,
    PlacePartButtonDefault, PlacePartButtonActive, RotateButtonDefault, RotateButtonActive, RotatePartButtonDefault,
    RotatePartButtonActive)
