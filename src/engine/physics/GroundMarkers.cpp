/*
 * Registers two component types that add no data or behaviour to Component.
 */
#include "engine/physics/GroundMarkers.h"

REGISTER_TYPE(SurfaceMarker)
REGISTER_TYPE(VoxelTerrainMarker)
