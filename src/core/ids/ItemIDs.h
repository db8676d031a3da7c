#pragma once

#include "core/ids/Ids.h"

// What kind of item it is, what it can do and how it wears; items name these in their properties.

ID_VALUES(ItemRarity, None, Eazy, Mid, Rare)

ID_VALUES(ItemCategoryID, None, Defence, Medicine, Food, Weapon, Tool, Equipment)

ID_VALUES(
    AbilityID, none, SuperDurability, SuperGathering, SuperStamina, SuperAim, DecreaseDizziness, DecreasePoisoning,
    DecreaseBleeding, SuperFraction, IncreasePoisoning, IncreaseDezziness, GatheringBonus, SuperDamage, SuperReload,
    GroupDamage, IncreaseHealth, IncreaseFood, IncreaseWater, IncreaseStamina, IncreaseSpeed, RegenHealth)

// The tools and weapons that the player can hold.
ID_VALUES(
    PlayerWeaponID, None, tool_hook, tool_hook_water, tool_hammer, tool_hatchet, tool_hatchet_stone,
    tool_hatchet_stone_strong, tool_pickaxe, tool_pickaxe_stone, tool_pickaxe_stone_strong, weapon_club_wooden,
    weapon_crossbow_simple, weapon_bow_hunting, weapon_knife_metal, weapon_knife_stone, weapon_mace_bone,
    weapon_muscet_3barrel, weapon_muscet_epic_01, weapon_muscet_handmade, weapon_pistol_handmade, weapon_pistol_01,
    weapon_pistol_epic_01, weapon_spear_metal_melee, weapon_muscet_lowquality, weapon_spear_stone_melee,
    weapon_spear_wooden_melee, weapon_sword_rusted, weapon_sword_saber, tool_fishing_rod, weapon_mystic_scythe,
    tool_shovel, weapon_knife_bone, weapon_shield_wood)

ID_VALUES(ConstructionCategoryID, None, Foundation, Wall, Roof, Ladder, Buildings)

// Where a piece of equipment is worn.
ID_VALUES(EquipmentCategory, None, Head, Chest, Shoes)

ID_VALUES(EquipmentSet, None, Sailor, Doctor)

// The containers that are live at the moment; see ContainersModel.
ID_VALUES(ContainerID, None, Inventory, HotBar, Loom, Loot, Furnace, CampFire, Equipment)

// Containers whose cells are bought together.
ID_VALUES(
    ExpandGroup, None, loot_container_barrel, loot_container_chest_basic, loot_container_chest_food,
    loot_container_militarybox, camp_fire, furnace, loom)
