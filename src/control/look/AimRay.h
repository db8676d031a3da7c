#pragma once

#include "engine/math/Shapes.h"

class Transform;

// The ray through the middle of the view. It starts level with the player, so that things between the camera and the
// player don't count. If a wall is between that start and the player, it starts at the player. Without a camera it has
// no direction.
Ray AimRay(const Transform& player);
