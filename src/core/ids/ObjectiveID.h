#pragma once

#include "core/ids/Ids.h"

// Every objective that a player can be given.
ID_VALUES(
    ObjectiveID, None, TutorialPickupStoneHatchet, TutorialPickupCoconuts, TutorialConsumeCoconuts,
    TutorialConsumeBanana, TutorialMineStone, TutorialCraftHatchet, Collect250Wood, BuyShelter, Craft2Bandage,
    CraftWoodenClub, Collect4Banana, CraftBoneMace, Break5BlueBarrel, CraftWoodenSpear, Collect12AnimalFat,
    BuildWatercatcher, RepairAnyItem, CraftStoneSpear, Collect6Leather, CraftStoneKnife, Collect10Bone, Mine200Stone,
    Pickup15Coin, Break4RedBarrel, BuildLoom, UpgradeShelter, CraftHuntingBow, BuildLargeBox, Break10BlueBarrel,
    Pickup150Blueprints, BuildFurnace, Collect50MetalOre, CraftMetalSpear, Pickup35Sugarcane, Build5BigStoneWall,
    Collect15Bone, Kill3Zombie, CraftMetalKnife, BuildCampfire, ConsumeCookedChickenMeat_3, CraftStrongStoneHatchet,
    Collect400Wood, ConsumeCookedBoarMeat_2, CraftStrongStonePickaxe, Collect240Stone, Collect350Wood, Kill4Wolf,
    UpFoodLevel200, Break15BlueBarrel, CraftHatchet, CraftPickaxe, CraftSimpleCrossbow, __UNUSED__UpgradeShelterLevel3,
    Kill10Skeleton, Break5RedBarrel, Kill1Bear, ConsumeCookedBearMeat_1, Pickup250Blueprint, CraftBottleMiddle,
    Collect20Rope, CraftSwordSaber, Collect20Fat, Break10RedBarrel, Break15RedBarrel, UpWaterLevel100,
    CraftPistolHandmade, Collect12Leather, Kill6Zombie, Collect20Fuel, Kill5Boar, Collect200Stone, CraftRustedSword,
    Collect50Sugarcane, Kill10Chicken, UpWaterLevel200, Kill10Zombie, Collect20Cloth, Craft2BottleMiddle,
    Collect100MetalRusted, Collect25OreMetalEnriched, Consume10Coconut, Build10AnyDefence, Collect800Wood,
    CraftMuscetHandmade, UpFoodLevel100, Collect20Bone, Collect80Sugarcane, Collect15ChickenRawMeat,
    Collect500Blueprint, Kill12Zombie, Collect50OreMetalEnriched, Collect40Rope, Collect400Stone, Kill8Wolf,
    CraftPistolPirate, Collect100MetalOre, Collect24Leather, Collect25MetalFragment, Kill3Bear, Collect30Fat,
    Kill20Skeleton, Break20BlueBarrel, CraftMuscetLowquality, Kill10Boar, Collect40Cloth, Collect1200Wood,
    CraftMuscet3Barrel, Kill20Zombie, Consume15Coconut, Collect800Stone, Collect50MetalFragment, CraftBottleEpic,
    Pickup1000Blueprint, Collect1500Wood, CraftPistolEpic01, Collect35Fuel, UpHealthLevel200, Kill12Wolf, Collect40Bone,
    Collect120Sugarcane, Collect75MetalFragment, CraftMuscetEpic01, Kill6Bear, Kill30Skeleton, Collect80Rope,
    UpHealthLevel100, Collect120Fuel, Kill15Boar, Collect2000Wood, Collect150MetalOre, Collect50Leather,
    Collect150Sugarcane, Collect1200Stone, Collect70Fuel, Collect150MetalRusted, Kill35Chicken, Collect2000Stone,
    Collect2500Wood, Collect80Cloth, Collect75OreMetalEnriched, Pickup2000Blueprints, Kill10Bear, Collect50Fuel,
    Collect150MetalFragment, Collect250MetalOre, Collect150OreMetalEnriched, Collect3000Wood, Collect250MetalRusted,
    Collect300Rope, Collect150Cloth, Collect90Fuel, Collect2300Stone, Collect300Cloth, Collect150Rope, Collect25Bone,
    TombInteract, Collect10Banana, Collect15Banana, ConsumeCookedChickenMeat_6, ConsumeCookedChickenMeat_12,
    ConsumeCookedBoarMeat_4, ConsumeCookedBoarMeat_8, ConsumeCookedBearMeat_2, ConsumeCookedBearMeat_6,
    ConsumeCookedFish_5, ConsumeCookedFish_10, ConsumeCookedFish_15, TutorialBuildDock, TutorialBuildFoundation,
    TutorialBuildWalls, TutorialBuildRoof, TutorialBuildDoor)
