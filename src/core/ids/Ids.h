#pragma once

#include "engine/object/Enumeration.h"

// The ids of the game without their values. Include this where only their types are needed, as most headers do, and the
// id's own header where a value is named: then a new value builds few files anew.
#define ID_TYPE(Type)                                                                                                  \
    enum class Type : int;                                                                                             \
    const EnumNames& NamesOf(Type);

ID_TYPE(AbilityID)
ID_TYPE(AudioID)
ID_TYPE(AudioResourceID)
ID_TYPE(AudioSourceID)
ID_TYPE(ConstructionCategoryID)
ID_TYPE(ContainerID)
ID_TYPE(ControllerID)
ID_TYPE(ControllerProcessingID)
ID_TYPE(ControllersStateID)
ID_TYPE(EnemyID)
ID_TYPE(EnvironmentSceneID)
ID_TYPE(EquipmentCategory)
ID_TYPE(EquipmentSet)
ID_TYPE(ExpandGroup)
ID_TYPE(ItemCategoryID)
ID_TYPE(ItemRarity)
ID_TYPE(LayerID)
ID_TYPE(LocalizationKeyID)
ID_TYPE(LocalizationLanguageID)
ID_TYPE(MaterialID)
ID_TYPE(MinigameID)
ID_TYPE(ObjectiveID)
ID_TYPE(PlayerActions)
ID_TYPE(PlayerWeaponID)
ID_TYPE(PrefabID)
ID_TYPE(PurchaseID)
ID_TYPE(SpriteID)
ID_TYPE(ViewConfigID)
ID_TYPE(ViewID)
ID_TYPE(WorldObjectID)

// The values, in the id's own header.
#define ID_VALUES(Type, ...)                                                                                           \
    enum class Type : int                                                                                              \
    {                                                                                                                  \
        __VA_ARGS__                                                                                                    \
    };                                                                                                                 \
    inline constexpr char Type##Values[] = #__VA_ARGS__;
