#pragma once

#include "engine/math/Shapes.h"

class GameObject;
class Transform;

// The ray through the middle of the view. It starts level with the player, so that things between the camera and the
// player don't count. If a wall is between that start and the player, it starts at the player. Without a camera it has
// no direction.
Ray AimRay(const Transform& player);

// Whether the middle of the view is on something near that isn't part of this one, nor the ground.
bool IsDotOnOther(const Transform& player, const GameObject& thing);
