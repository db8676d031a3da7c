#pragma once

#include "core/ids/Ids.h"

// Everything that the player can buy or earn: with coins, by watching an advert, or in the store.
ID_VALUES(
    PurchaseID, None, PlayerInventoryExpandGold, CraftBoostGold, CraftSlotBuyGold, CampFireBoostGold,
    CampFireSlotBuyGold, FurnaceBoostGold, FurnaceSlotBuyGold, BasicChaestSlotBuyGold, FoodChaestSlotBuyGold,
    MilitaryChaestSlotBuyGold, EpicChaestSlotBuyGold, HealthAddonGold, FoodAddonGold, WaterAddonGold, TombTakeItemsGold,
    CoinOne, GoldenPackTier01, GoldenPackTier02, GoldenPackTier03, GoldenPackTier04, GoldenPackWatch,
    InventoryExpandWatch, CraftBoostWatch, CraftSlotBuyWatch, CampFireBoostWatch, CampFireSlotBuyWatch,
    FurnaceBoostWatch, FurnaceSlotBuyWatch, BasicChaestSlotBuyWatch, FoodChaestSlotBuyWatch, MilitaryChaestSlotBuyWatch,
    EpicChaestSlotBuyWatch, HealthAddonWatch, FoodAddonWatch, WaterAddonWatch, TombExitVideoInter, AfterDethVideoInter,
    LoomBoostGold, LoomSlotBuyGold, LoomBoostWatch, LoomSlotBuyWatch, RateGameGiftGold, ResurrectPlayerGold,
    ResurrectPlayerWatch, RepairItemWatch, RepairItemLowGold01, RepairItemLowGold02, RepairItemLowGold03,
    RepairItemMidGold01, RepairItemMidGold02, RepairItemMidGold03, RepairItemHighGold01, RepairItemHighGold02,
    RepairItemHighGold03, FirstInteractionVideoInter, Min3thVideoInter, GetDailyTaskWatch, GetDailyTaskGold,
    SurvivalPack, DominationPack, GoldenPackTier05, OceanLootX2Watch, OceanRespinSlotGold, OceanLootX2Gold,
    TreasureHuntX2Watch, TreasureHuntRerollSlotGold, TreasureHuntX2Gold, WaterfallChestX2Watch,
    WaterfallChestRerollSlotGold, WaterfallChestX2Gold, InventoryExpandForeverGold, DailyTaskRespinSlotGold,
    TeleportGold, OpenNetharborLink, ReplaceBuildingGold, SkipBuildingProcessGold, GoldenPackTier06)
