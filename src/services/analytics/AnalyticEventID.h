#pragma once

#include "engine/object/Enumeration.h"

// All events that are reported. Their names are sent exactly as written here.
NAMED_ENUM(
    AnalyticEventID, None, GameSessionStart, ItemsCrafted, ItemsCraftedGlobalDays, BuyShelter, DeathShelter,
    ItemUnlocked, BuildItem, CoinsSpend, CoinsSink, WatchRevardedVideo, ShelterDeath, PlayerDeath, GameReset,
    GamePlayAgain, KillEnemy, KillAnimal, GetResourcesGlobalDays, ShelterLifeDays, GlobalDays, FirstProgression,
    FirstInteractionUI, UpdateShelterLevel01, UpdateShelterLevel02, PressButtonStart, Get_IAP_Tier01, Get_IAP_Tier02,
    Get_IAP_Tier03, Get_IAP_Tier04, Get_IAP_Tier05, Get_IAP_Tier06, GetBlueprint, Unlock_, Mission_Started,
    Mission_Completed, Mission_Failed, NotEnoughCoins, OpenStore, CoinsGet, GetEventsMission, SpawnObjectInZero,
    TutorialStep, NotEnoughStorageSpace, NotEnoughStorageSpaceCritical, _PromoInapPurchase, StraterPackOpenView00,
    StraterPackOpenView01, StraterPackOpenView02, StraterPackOpenViewNotif, GetOceanChest, GetTreasureHuntChest,
    GetWaterfallChest, TreasureHuntGetBottle, TreasureHuntStartDigging, FishingStart, FishingCatchFish, FishingGetFish,
    WaterfallChunk01, WaterfallChunk02, WaterfallChunk03, WaterfallChunk04, WaterfallExit, WaterfallUnlocked,
    PlaceConstructionPart, Quest_Main_QQ_Started, Quest_Main_QQ_Completed, Quest_Main_QQ_Stage_SS,
    Quest_Optional_QQ_Started, Quest_Optional_QQ_Completed, Quest_Optional_QQ_Stage_SS, ConstructionEnabled, OpenCraft,
    TutorialFirstCraftBoost, PlayerLocation, CompleteTutorialStep_XX, CollectCoin, Missions_Completed,
    PredefinedMissions_Completed, AllMedallionsCollected, StartedGameFromNotification,
    RedirectedFromNotificationToObjectives, RedirectToNetharborButtonClick, RedirectToDiscordButtonClick,
    Encounter_Init, Encounter_Unload, Encounter_Compleate, HouseBuildingStart, HouseBuildingComplete, PuzzleActivated,
    PickUp, TwonHallDeath)
