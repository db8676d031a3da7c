#pragma once

#include "engine/scene/Component.h"

// On the object of a collider that counts as ground to build on, though it is no terrain.
class SurfaceMarker : public Component
{
};

// On or above the objects of the colliders that make up a ground of blocks, which players can dig.
class VoxelTerrainMarker : public Component
{
};
