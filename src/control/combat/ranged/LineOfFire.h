#pragma once

#include "engine/math/Shapes.h"

struct RaycastHit;

// Finds the first thing that a shot of the player's hits on this way: something solid that has no opening there, or
// whatever shows of a living creature, as its head and legs reach out of its collider.
bool FindInLineOfFire(const Ray& way, float reach, RaycastHit& hit);
