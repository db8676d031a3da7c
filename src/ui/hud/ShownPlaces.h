#pragma once

#include "engine/math/Shapes.h"

class Component;

namespace Game::Views
{
// Adds the places of all panels, buttons and texts that the player sees, in pixels, for a view whose own texts have to
// find room among them. Leaves out that view, and what fills much of the screen, as a shade does.
void FindShownPlaces(const Component& view, std::vector<Rect>& places);
} // namespace Game::Views
