/*
 * Defines NamesOf for the id types that Ids.h declares, giving access to the names of their values
 * at run time. ID_VALUES in each id's header makes both the enum and a text of the same list, and
 * ID_NAMES builds an EnumNames from that text, so the two can't drift apart.
 */
#include "core/ids/AudioID.h"
#include "core/ids/AudioResourceID.h"
#include "core/ids/ControllerID.h"
#include "core/ids/ControllersStateID.h"
#include "core/ids/EnemyID.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/ids/ItemIDs.h"
#include "core/ids/LayerID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/LocalizationLanguageID.h"
#include "core/ids/ObjectiveID.h"
#include "core/ids/PlayerActions.h"
#include "core/ids/PurchaseID.h"
#include "core/ids/ResourceIDs.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/ViewID.h"
#include "core/ids/WorldObjectID.h"

// The parameter has no name because it only selects the overload. Type##Values turns EnemyID into
// EnemyIDValues, whose text keeps explicit numbers such as "skeleton_lite = 20". The static is
// built on the first call and then shared, so the returned reference stays valid for later
// callers.
#define ID_NAMES(Type)                                                                                                 \
    const EnumNames& NamesOf(Type)                                                                                     \
    {                                                                                                                  \
        static const EnumNames names(Type##Values);                                                                    \
        return names;                                                                                                  \
    }

// A new id type needs a line here besides its ID_TYPE and ID_VALUES; without it, code that calls
// its NamesOf compiles but doesn't link.
ID_NAMES(AbilityID)
ID_NAMES(AudioID)
ID_NAMES(AudioResourceID)
ID_NAMES(AudioSourceID)
ID_NAMES(ConstructionCategoryID)
ID_NAMES(ContainerID)
ID_NAMES(ControllerID)
ID_NAMES(ControllerProcessingID)
ID_NAMES(ControllersStateID)
ID_NAMES(EnemyID)
ID_NAMES(EnvironmentSceneID)
ID_NAMES(EquipmentCategory)
ID_NAMES(EquipmentSet)
ID_NAMES(ExpandGroup)
ID_NAMES(ItemCategoryID)
ID_NAMES(ItemRarity)
ID_NAMES(LayerID)
ID_NAMES(LocalizationKeyID)
ID_NAMES(LocalizationLanguageID)
ID_NAMES(MaterialID)
ID_NAMES(MinigameID)
ID_NAMES(ObjectiveID)
ID_NAMES(PlayerActions)
ID_NAMES(PlayerWeaponID)
ID_NAMES(PrefabID)
ID_NAMES(PurchaseID)
ID_NAMES(SpriteID)
ID_NAMES(ViewConfigID)
ID_NAMES(ViewID)
ID_NAMES(WorldObjectID)
