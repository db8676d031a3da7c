#pragma once

#include "engine/scene/Component.h"

// Marks an object whose collider counts as ground to build on, though it is no terrain.
class SurfaceMarker : public Component
{
};

// Marks the ground made of blocks, which players can dig. It is on the objects of their colliders, or above them.
class VoxelTerrainMarker : public Component
{
};
