#pragma once

#include "control/combat/WeaponInteractor.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/SavableItem.h"

namespace Game
{
// The item selected on the hot bar if it is a tool of this kind; else none.
inline Ref<SavableItem> HeldTool(Models::HotBarModel& hotBar, PlayerWeaponID kind)
{
    const CellModel& cell = hotBar.EquipCell();
    const Ref<SavableItem> item = cell.IsEmpty() ? nullptr : cell.Item().get();
    return WeaponController::GetPlayerWeaponID(item) == kind ? item : nullptr;
}

inline bool HoldsUsableTool(Models::HotBarModel& hotBar, PlayerWeaponID kind)
{
    const Ref<SavableItem> item = HeldTool(hotBar, kind);
    return item && !item->IsBroken();
}
} // namespace Game
