#pragma once

#include "engine/object/Enumeration.h"

// The languages of the game, in the order in which the player chooses among them. Devices call them by these names.
NAMED_ENUM(
    LocalizationLanguageID, None, English, Russian, German, Spanish, Greek, French, Dutch, Turkish, Romanian, Korean,
    Portuguese)
