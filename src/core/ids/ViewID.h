#pragma once

#include "core/ids/Ids.h"

// The templates of views. A template that is named like its view needs no id.
ID_VALUES(
    ViewID, None, Touchpad, Joystick, JumpButton, RunButton, CraftInteract, InventoryInteract, AimButton, AttackButton,
    PlaceButton, DeathFader, RotateButton, DebugTime, DebugTimeInteract, InventoryPlayer, HotBar, DividePopup,
    InventoryIsFillPopup, InventoryLoot, Craft, CraftCell, HealthBar, WaterBar, FoodBar, StaminaBar, DotCrosshair,
    OpenLootCursor, PickUpCursor, CampFireCursor, RestorableCursor, SettingsButton, HouseAttackedInfo, ShelterHealthBar,
    ShelterCursor, CampFire, FurnaceCursor, Furnace, Settings, ShelterPopup, ResourceCost, ShelterCursorUpgrade,
    ShelterCursorActivate, Lose, Blood, AddStatEffect, AddStatsEffect, DestroyableCursor, CreatureHealth, Purchases,
    CoinsInfo, VersionControl, DiscordButton, ReceiveDamage, AddCellGold, AddCellWatch, UnlockSlotsGold,
    UnlockSlotsWatch, BoostGoldButton, BoostWatchButton, TombCursor, Black, TombPopup, RestartGamePopup,
    PickUpTimeDelayCursor, PickUpTimeDelayTimerCursor, LoomCursor, Loom, MessageCraftResource, MessageAppendResource,
    MessageAttentionResource, MessageDestroyResource, ResourceMessages, MessagesFloatingText, MineableCursor, RatePopup,
    GameSparksStart, GameSparksAccount, MessageAppendCoin, CampFireHealthCursor, FurnaceHealthCursor, LoomHealthCursor,
    GodMode, PickUpTimeDelayHealthCursor, PickUpTimeDelayTimerHealthCursor, DeathPlayer, Repair, ColdStatus, InfoPanel,
    InfoPanelDefence, InfoPanelFood, InfoPanelMedicine, InfoPanelTool, InfoPanelWeapon, PlayerStatus, ThirstStatus,
    HungerStatus, NotificationContainer, LoadingCircle, ObjectiveAttackProcess, ObjectiveInfo, ObjectiveProcess,
    ObjectiveTimeDelay, ObjectiveButton, AutoSaveInfo, TutorialDark, Objectives, TutorialDeathPlayer,
    NoSpaceForSavePopup, MessageAppendBlueprint, TutorialComplete, Bleeding, Poisoning, AttackSessionCompleted,
    AttackDelayStatus, VersionInfo, SaveInfo, ObjectiveView, OpenLootHealthCursor, OpenDoorCursor, OpenDoorHealthCursor,
    HotBarRepairingContainerView, HotRepairingView, FishingInit, FishingBiting, FishingPulling, MiniGameExit, Tokens,
    StarterPackPopupView, StarterPackView, StarterPackIconView, OpenTreasureLootCursor, TreasureLootPopup,
    TreasureHuntInit, TreasureShovel, InternerError, HuntDebug, ActivateObjectsCursor, ScenesTransition, ProgressCursor,
    TreasureLootTimerCursor, BombDestroyCursor, ToggleInteractableCursor, BuildingSwitchButton, BuildingHotBar,
    ConstructionInfoPopupView, NoSpaceForSaveExit, ProtectShelterPopup, QuestObjective, AttackWarningPopup,
    TutorialObjectivesDarkScreen, RequiredItems, SpecialMessage, ConstructionTutorial, TeleporHome,
    TutorialFoundationView, QuestionPopup, TutorialSimpleDark, NotificationPopup, FishHealth, FishingLink,
    ReplaceButton, EncountersDebug, ActivitiesLog, ActivitiesLogButton, InfoPanelEquipment, HouseBuildingCursor,
    HouseBuilding, BuildingToken, WarmBar, CitizensInfo, ZoneMessage, TeleportEffect, DragItem, TaskView, LearnInput)
