#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Component.h"

NAMED_ENUM(
    CursorID, None, ItemPickupCursor, TableUpgradeCurcor, RestorableCursor, DestroyableCursor, LootObjectCursor,
    TombCursor, MinableCursor, Furnace, LoomCursor, PickupTimeDelayCursor, OpenDoorCursor, CoastLootCursor,
    ActivateObjectsCursor, ProgressCursor, DeadManLootCursor, BombDestroyCursor, ToggleInteractableCursor,
    ItemsRelatedInteractableCursor, QuestItemRelatedInteractableCursor, HouseBuildingCursor)

// Tells which cursor is shown while the player looks at this object, and what refusals call it.
class CursorIdentifier : public Component
{
public:
    enum CursorID CursorID() const { return _cursorID; }
    LocalizationKeyID ThingName() const { return _name; } // none for what has its name from an item or a house
    void Describe(Fields& fields) override;

private:
    enum CursorID _cursorID = CursorID::None;
    LocalizationKeyID _name{};
};
