#pragma once

#include <string>

namespace Game::Tutorial
{
// Whether the player is hungry or thirsty enough to be led to a food and taught to use it: has less than half of what
// it mainly gives.
bool NeedsFood(const std::string& itemName);
} // namespace Game::Tutorial
