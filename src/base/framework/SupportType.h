#pragma once

#include "engine/object/Enumeration.h"

class Collider;

namespace Framewright::Runtimes
{
// What counts as ground for the parts of a building.
NAMED_ENUM(SupportType, All, Terrain, VoxelTerrain, Surface)

bool IsSupport(const Collider& collider, SupportType type);
} // namespace Framewright::Runtimes
