/*
 * Moves each vertex of a mesh down or up onto the ground by a ray cast, then shows the result as a
 * new mesh. A vertex with no ground in reach keeps its place.
 */
#include "activities/treasure_hunt/GroundDecal.h"

#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"

namespace Game
{
REGISTER_TYPE(GroundDecal)

void GroundDecal::ProjectMesh()
{
    constexpr float startsAbove = 3, reach = 10;
    const Ref<MeshRenderer> filter = GetComponent<MeshRenderer>();
    if (!filter)
        return Log::Info("MeshFilter Not Found at " + Name());
    if (!filter->GetMesh())
        return Log::Info("Mesh Not Found at " + Name());
    // Works on a copy, so the source mesh keeps its shape.
    Render::MeshData data = filter->GetMesh()->Data();
    const Transform& place = GetTransform();
    for (Vector3& vertex : data.positions)
    {
        RaycastHit hit;
        // The ray covers 3 above the vertex to 7 below it. For a vertex at height 5 it runs from 8
        // to -2, and ground at 4 puts the vertex at 4.1 with the default height.
        const Ray down{place.TransformPoint(vertex) + Math::Up * startsAbove, -Math::Up};
        if (Physics::Raycast(down, hit, reach, Layers::Visible, Triggers::Ignore))
            vertex = place.InverseTransformPoint(hit.point + Math::Up * height);
        else
            Log::Info("Projection Error, no hit");
    }
    // _bakedMesh holds the ownership, as the renderer is handed a bare pointer.
    _bakedMesh = Share<Mesh>(std::move(data));
    filter->SetMesh(_bakedMesh.get());
}
} // namespace Game
