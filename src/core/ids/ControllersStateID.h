#pragma once

#include "core/ids/Ids.h"

// How a list of controllers is applied.
ID_VALUES(ControllerProcessingID, None = 0, EnableOnlyThese = 2, EnableNotThese = 3, AddThese = 4, RemoveThese = 5)

ID_VALUES(ControllersStateID, None, PreInit, StartUp, Default)
