#pragma once

#include "core/ids/Ids.h"

class Collider;
class Component;

namespace Game
{
// Tells the player why nothing comes of what he tries with a thing or a creature: by its name, if it has one. Its
// outline shows for a moment which one is meant.
void TellAbout(const Component& thing, const std::string& icon, LocalizationKeyID why, LocalizationKeyID help = {});
// Only the outline.
void OutlineRefused(const Component& thing);
// Tells him that he has to step closer to it.
void TellTooFar(const Collider& thing);
// The same if he has to turn round to it.
void TellToTurn(const Collider& thing);
} // namespace Game
