#pragma once

#include "core/ids/Ids.h"
#include "engine/input/WindowEvents.h"

class Collider;
class Component;

namespace Game
{
// Tells the player why nothing comes of what he tries with a thing or a creature: by its name, if it has one. Its
// outline shows for a moment which one is meant.
void TellAbout(const Component& thing, const std::string& icon, LocalizationKeyID why, LocalizationKeyID help = {});
// Only the outline.
void OutlineRefused(const Component& thing);
// Tells him that he has to step closer to it, or that a wall is between them.
void TellTooFar(const Collider& thing);
// The same if he has to turn round to it.
void TellToTurn(const Collider& thing);
// Names the key that uses it, and what that does: other keys, and blows, do nothing to it.
void TellOfKey(const Collider& thing);
// "E: Take"
std::string KeyWithWords(Key key, const std::string& words);
} // namespace Game
