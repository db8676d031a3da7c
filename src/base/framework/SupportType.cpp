/*
 * Tells whether a collider counts as the given kind of ground, by its class or by marker
 * components.
 */
#include "base/framework/SupportType.h"

#include "engine/physics/Collider.h"
#include "engine/physics/GroundMarkers.h"
#include "engine/scene/GameObject.h"

bool Framewright::Runtimes::IsSupport(const Collider& collider, SupportType type)
{
    switch (type)
    {
    case SupportType::VoxelTerrain:
        // The marker may sit on a parent, whereas a SurfaceMarker is sought from the collider
        // itself.
        return bool(collider.GetGameObject().GetComponentInParent<VoxelTerrainMarker>());
    case SupportType::Surface:
        return bool(collider.GetComponent<SurfaceMarker>());
    default:
        return dynamic_cast<const TerrainCollider*>(&collider);
    }
}
