#pragma once

#include "core/ids/Ids.h"

// Kinds of objects that the world creates and saves.
ID_VALUES(
    WorldObjectID, None, CampFire, Furnance, items_box_wooden_small, items_box_wooden_large,
    loot_container_barrel_red_M, defense_barricade_wood, defense_wall_wood_middle, defense_wall_wood_high,
    defense_wall_stone_middle, defense_wall_stone_high, loot_container_barrel, loot_container_chest_basic,
    loot_container_barrel_red, loot_container_militarybox, Tomb, items_water_catcher, items_loom,
    loot_container_barrel_Day00, resource_pickup_stone_S, resources_sugarcane, pickup_banana_tree, Bag_Pickup,
    food_coconut, enemy_zombie_base, pickup_banana, pickup_apple, deleted, defense_door_wood, defense_door_stone,
    loot_container_chest_coast, loot_container_epic, brokable_door, construction_wood_foundation_square,
    construction_wood_foundation_strairs, construction_wood_foundation_triangle, construction_wood_roof_solid,
    construction_wood_roof_square, construction_wood_roof_triangle, construction_wood_stairs_L,
    construction_wood_stairs_straight, construction_wood_wall_door, construction_wood_wall_solid,
    construction_wood_wall_window, construction_wood_wall_triangle, construction_wood_roof_corner,
    construction_wood_wall_half, drop_container, drop_container_big, trap_bear, trap_thorns, bag_pickup_floating,
    construction_building_house, construction_building_forge, construction_building_tools,
    construction_building_workshop, construction_building_alchemy, construction_building_fence,
    construction_building_tower, pickup_stone, pickup_wood, items_box_wooden_middle)
