#pragma once

#include "core/ids/Ids.h"

// These are also the names of the enemies' pools, and of the coins that they drop.
ID_VALUES(
    EnemyID, None = 0, skeleton_super_lite = 10, skeleton_lite = 20, skeleton_warrior = 30, zombie_base = 40,
    skeleton_archer = 50, skeleton_kamikadze = 60, crab_boss = 70, crab_normal = 71, crab_normal_chestbody = 72,
    boar = 80, wolf = 90, bear = 100, zuzado_warrior = 110, zuzado_boss = 120, zuzado_archer = 130, tiger = 140,
    deer = 150, fox = 160, rabbit = 170, stone_giant = 180, troll = 190, stone_giant_appear = 200)
