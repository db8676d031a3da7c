#pragma once

#include "engine/math/Shapes.h"

class Transform;

// Through the middle of the view, from where it is level with the player: what is between the camera and the player
// doesn't count. If a wall is between that place and the player, it goes from the player. Without a camera it has no
// direction.
Ray AimRay(const Transform& player);
