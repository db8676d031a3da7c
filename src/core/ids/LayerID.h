#pragma once

#include "core/ids/Ids.h"

// The layers on which views are placed; a view on None is only shown inside other views.
ID_VALUES(LayerID, None, Base, Window, Popup, First, Over)
