#pragma once

#include "engine/math/Shapes.h"
#include "engine/scene/GameObject.h"

class Collider;
class Renderer;

namespace Game
{
// What the player sees of a thing: its own look and that of its parts, or else of the larger thing to which it belongs.
std::vector<Ref<Renderer>> SeenParts(const Component& thing);
// The same as a box. The place from where a thing can be used may be far larger.
Bounds SeenBounds(const Component& thing);
} // namespace Game
