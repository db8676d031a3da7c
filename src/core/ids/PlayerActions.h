#pragma once

#include "core/ids/Ids.h"

// What a player can ask for with one key or button; see InputModel.
ID_VALUES(
    PlayerActions, None, Movement, View, Attack, StopAttack, Aim, Jump, Run, Inventory, Craft, Purchases, Settings,
    HotbarSwitch1, HotbarSwitch2, HotbarSwitch3, HotbarSwitch4, HotbarSwitch5, HotbarSwitch6, HotbarSwitchLeft,
    HotbarSwitchRight, Tomb, ItemPickUp, Loot, Furnace, Campfire, Loom, Shelter, WaterPickUp, Build, Cancel, Interact,
    InteractAlternative, ConsturctionMode, UIMenu_X, UIMenu_A, UIMenu_B, UIMenu_Y, UIMenu_CategoryRight,
    UIMenu_CategoryLeft)
