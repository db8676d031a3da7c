#pragma once

#include "engine/math/Shapes.h"

#include <optional>

// How far along the ray it enters and leaves the box; none if it misses it.
std::optional<std::pair<float, float>> Cut(const Bounds& box, const Ray& ray);
