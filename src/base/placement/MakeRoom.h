#pragma once

#include "engine/math/Vectors.h"

class GameObject;

namespace Game
{
// Call this for whatever comes up in the world: a house, the ship's new cabin, a boulder that grows back. What it has
// closed in, such as a chest or a tomb, is put before it in the next frame, once the scene is loaded.
void MakeRoomFor(const GameObject& risen, const Vector3& front);
} // namespace Game
