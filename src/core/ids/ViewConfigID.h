#pragma once

#include "core/ids/Ids.h"

// Everything that can be shown on the screen: a view with its controller and its layer. See ViewConfigData.
ID_VALUES(
    ViewConfigID, None, Touchpad, Joystick, JumpButton, RunButton, CraftInteract, InventoryInteract, AimButton,
    AttackButton, PlaceButton, DeathFader, RotateButton, DebugTime, DebugTimeInteract, InventoryPlayer, HotBar,
    DividePopup, InventoryIsFillPopup, InventoryLoot, Craft, CraftCell, HealthBar, WaterBar, FoodBar, StaminaBar,
    DotCrosshair, OpenLootCursor, PickUpCursor, CampFireCursor, RestorableCursor, SettingsButton, HouseAttackedInfo,
    ShelterHealthBar, ShelterCursorBuy, CampFire, FurnaceCursor, Furnace, Settings, ShelterPopup, ResourceCost,
    ShelterCursorUpgrade, ShelterCursorActivate, Lose, Blood, AddStatEffect, AddStatsEffect, DestroyableCursor,
    CreatureHealth, Purchases, CoinsInfo, VersionControl, DiscordButton, ReceiveDamage, AddCellGold, AddCellWatch,
    UnlockSlotsGold, UnlockSlotsWatch, BoostGoldButton, BoostWatchButton, TombCursor, Black, TombPopup,
    RestartGamePopup, PickUpTimeDelayCursor, PickUpTimeDelayTimerCursor, LoomCursor, Loom, MessageCraftResource,
    MessageAppendResource, MessageAttentionResource, MessageDestroyResource, ResourceMessages, MessagesFloatingText,
    MineableCursor, RatePopup, GameSparksStart, GameSparksAccount, MessageAppendCoin, CampFireHealthCursor,
    FurnaceHealthCursor, LoomHealthCursor, GodMode, PickUpTimeDelayHealthCursor, PickUpTimeDelayTimerHealthCursor,
    DeathPlayer, Repair, ColdStatus, InfoPanel, InfoPanelDefence, InfoPanelFood, InfoPanelMedicine, InfoPanelTool,
    InfoPanelWeapon, PlayerStatus, ThirstStatus, HungerStatus, NotificationContainer, LoadingCircle,
    ObjectiveAttackProcess, ObjectiveTimeDelay, ObjectiveButton, AutoSaveInfo, TutorialDark, Objectives,
    TutorialDeathPlayer, NoSpaceForSavePopup, SpawnWaveInfo, TutorialObjective, MessageAppendBlueprint,
    TutorialCompleted, Bleeding, Poisoning, AttackSessionCompleted, AttackDelayStatus, VersionInfo, SaveInfo,
    ObjectiveView, NotificationObjectiveView, OpenLootHealthCursor, OpenDoorCursor, OpenDoorHealthCursor,
    HotBarRepairingContainerView, HotRepairingView, FishingInit, FishingBiting, FishingPulling, MiniGameExit, Tokens,
    EventObjectiveView, StarterPackPopupView, StarterPackInsidePurchases, StarterPackIconView, OpenCoastLootCursor,
    CoastLootPopup, TreasureHuntInit, TreasureShovel, InternerError, HuntDebug, ActivateObjectsCursor, ScenesTransition,
    ProgressCursor, TreasureLootTimerCursor, DeadManLootPopup, DeadManLootCursor, TreasureHuntLootPopup,
    BombDestroyCursor, ToggleInteractableCursor, BuildingSwitchButton, BuildingHotBar, PlacePartButton,
    RotatePartButton, ConstructionInfoPopupView, NoSpaceForSaveExitConfig, ProtectShelterPopupConfig,
    ShelterAttackModeConfig, QuestObjective, AttackWarningPopup, TutorialObjectivesDarkScreenConfig,
    RequiredItemsCursorViewConfig, OpenConstructionButtonConfig, RecivedQuestItemConfig, ConstructionTutorialConfig,
    TeleporHomeConfig, QuestRequiredItemsCursorViewConfig, TutorialFoundationViewConfig, QuestionPopupConfig,
    TutorialSimpleDarkConfig, LowPerformancePopupConfig, UserIDQuestionPopupConfig, FishHealthConfig, FishingLinkConfig,
    ReplaceButtonConfig, PlaceReplacedButtonConfig, EncountersDebugConfig, ActivitiesLogConfig,
    ActivitiesLogButtonConfig, InfoPanelEquipmentConfig, HouseBuildingCursorConfig, HouseBuildingConfig,
    BuildingTokenConfig, WarmBarViewConfig, CitizensInfoViewConfig, ZoneMessageConfig, TeleportEffectConfig,
    DragItemConfig, TaskViewConfig, LearnInputConfig, StandInCard, DebugMenuWindow, UserReportPopup, RefusalConfig)
