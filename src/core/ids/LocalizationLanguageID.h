#pragma once

#include "core/ids/Ids.h"

// The languages of the game, in the order in which the player chooses among them. Devices call them by these names.
ID_VALUES(
    LocalizationLanguageID, None, English, Russian, German, Spanish, Greek, French, Dutch, Turkish, Romanian, Korean,
    Portuguese)
