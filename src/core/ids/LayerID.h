#pragma once

#include "core/ids/Ids.h"

// Where a view is placed; what stands on None is shown only inside other views.
ID_VALUES(LayerID, None, Base, Window, Popup, First, Over)
