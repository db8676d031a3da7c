#pragma once

#include "engine/math/Shapes.h"

class Transform;

// Through the middle of the view, from where it is level with the player: what is between the camera and the player
// doesn't count. Without a camera it has no direction.
Ray AimRay(const Transform& player);
