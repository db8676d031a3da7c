#pragma once

#include "core/ids/Ids.h"
#include "engine/math/Shapes.h"
#include "engine/object/Object.h"

class Component;
class Transform;

namespace Game::Views
{
// Adds the places of all panels, buttons and texts that the player sees, in pixels, for a view whose own texts have to
// find room among them. Leaves out that view, and what fills much of the screen, as a shade does.
void FindShownPlaces(const Component& view, std::vector<Rect>& places);
// The views of these kinds that are shown now.
std::vector<Ref<Transform>> FindShownViews(std::initializer_list<ViewConfigID> kinds);
} // namespace Game::Views
