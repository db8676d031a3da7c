#pragma once

#include "engine/object/Enumeration.h"

// Where a view is placed; what stands on None is shown only inside other views.
NAMED_ENUM(LayerID, None, Base, Window, Popup, First, Over)
