#pragma once

class GameObject;

namespace Game
{
// Whether a floor can be built over this: it disappears until the floor is gone.
bool IsUndergrowth(const GameObject& object);
} // namespace Game
