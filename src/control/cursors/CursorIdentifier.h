#pragma once

#include "engine/scene/Component.h"

NAMED_ENUM(
    CursorID, None, ItemPickupCursor, TableUpgradeCurcor, RestorableCursor, DestroyableCursor, LootObjectCursor,
    TombCursor, MinableCursor, Furnace, LoomCursor, PickupTimeDelayCursor, OpenDoorCursor, CoastLootCursor,
    ActivateObjectsCursor, ProgressCursor, DeadManLootCursor, BombDestroyCursor, ToggleInteractableCursor,
    ItemsRelatedInteractableCursor, QuestItemRelatedInteractableCursor, HouseBuildingCursor)

// Tells which cursor is shown while the player looks at this object.
class CursorIdentifier : public Component
{
public:
    enum CursorID CursorID() const { return _cursorID; }
    void Describe(Fields& fields) override { fields("_cursorID", _cursorID); }

private:
    enum CursorID _cursorID = CursorID::None;
};

namespace Game
{
// Whether the player can use the thing now, as its cursor shows. What is empty, picked or locked, and what is only for
// blows, doesn't count.
bool OffersItself(GameObject& thing);
} // namespace Game
