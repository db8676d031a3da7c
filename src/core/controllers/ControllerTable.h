#pragma once

#include "core/ids/ControllerID.h"

#include <span>

namespace Core::Controllers
{
struct ControllerRow
{
    ControllerID id;
    const char* interfaceName; // by which the game's people know it
    const char* className;
};

// Every controller, by id. Defined in game/, above all features.
std::span<const ControllerRow> ControllerTable();
} // namespace Core::Controllers
