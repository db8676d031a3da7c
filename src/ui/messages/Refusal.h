#pragma once

#include "core/ids/Ids.h"

#include <optional>

namespace Game
{
// Why something can't be done now: a text Why_..., and what would help, if anything does.
struct Refusal
{
    std::string icon;
    LocalizationKeyID why{};
    LocalizationKeyID remedy{};
};
// None if it can be done.
using MaybeRefusal = std::optional<Refusal>;
} // namespace Game
