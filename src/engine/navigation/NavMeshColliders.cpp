/*
 * Turns colliders into the shapes from which the navigation mesh is built. StandsStill tells
 * whether a collider counts, and AddTo finds out its kind and hands it to the geometry as a box, a
 * cylinder, a convex body or plain triangles. AddTo doesn't ask StandsStill itself, so that is up
 * to the caller. Nothing is kept here between calls, as the results gather in the NavMeshGeometry.
 */
#include "engine/navigation/NavMeshColliders.h"

#include "engine/navigation/NavMeshAgent.h"
#include "engine/navigation/NavMeshGeometry.h"
#include "engine/navigation/NavMeshObstacle.h"
#include "engine/physics/CharacterController.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Mesh.h"
#include "engine/physics/Rigidbody.h"
#include "engine/physics/Terrain.h"
#include "engine/render/TerrainRenderer.h"

REGISTER_TYPE(NavMeshStep)

namespace
{
void AddTerrain(NavMeshGeometry& geometry, const TerrainData& data, const Vector3& corner)
{
    // Fewer than two samples a side enclose no square, and a single one would make the step below
    // divide by zero.
    const int side = data.Resolution();
    if (side < 2)
        return;
    // There is one gap less than there are samples: 5 samples over a width of 100 lie 25 apart.
    const Vector3 step(
        data.size.x / static_cast<float>(side - 1), data.size.y, data.size.z / static_cast<float>(side - 1));
    std::vector<Vector3> vertices;
    std::vector<int> indices;
    vertices.reserve(data.Heights().size());
    indices.reserve(data.Heights().size() * 6);
    for (int z = 0; z < side; ++z)
        for (int x = 0; x < side; ++x)
        {
            // The number of vertices so far equals z * side + x, so the heights are read row by
            // row along x.
            const float height = data.Heights()[vertices.size()];
            vertices.push_back(corner + Vector3(static_cast<float>(x), height, static_cast<float>(z)) * step);
            if (x == 0 || z == 0)
                continue;
            // Each sample beyond the first row and column closes the square behind it. With side
            // 3, x = 1 and z = 1 give far 4 and near 1, hence the triangles 0 3 1 and 1 3 4, which
            // both face up.
            const int far = z * side + x, near = far - side;
            indices.insert(indices.end(), {near - 1, far - 1, near, near, far - 1, far});
        }
    // The vertices are in world space already. Only the position of the terrain's object went into
    // them, not its rotation or scale.
    geometry.AddTriangles(vertices, indices, Matrix4(1));
}

void AddMesh(NavMeshGeometry& geometry, const MeshCollider& collider)
{
    const Ref<Mesh> mesh = collider.GetMesh();
    if (!mesh)
        return;
    const auto& data = mesh->Data();
    // A copy, since the swaps below mustn't change the mesh that others share.
    std::vector<int> indices(data.indices.begin(), data.indices.end());
    // The normals tell which side of a triangle is outside.
    if (data.normals.size() == data.positions.size())
        for (std::size_t i = 0; i + 2 < indices.size(); i += 3)
        {
            const auto at = [&](std::size_t corner) -> const Vector3&
            { return data.positions[static_cast<std::size_t>(indices[i + corner])]; };
            // The order of the corners decides where this points. If it comes out as (0, -1, 0)
            // where the first corner's normal is (0, 1, 0), the product is -1, and swapping two
            // corners turns the triangle over.
            const Vector3 face = glm::cross(at(1) - at(0), at(2) - at(0));
            if (glm::dot(face, data.normals[static_cast<std::size_t>(indices[i])]) < 0)
                std::swap(indices[i + 1], indices[i + 2]);
        }
    const Matrix4& toWorld = collider.GetTransform().LocalToWorld();
    if (collider.IsConvex())
        geometry.AddConvex(data.positions, indices, toWorld);
    else
        geometry.AddTriangles(data.positions, indices, toWorld);
}
} // namespace

bool StandsStill(const Collider& collider)
{
    if (collider.IsTrigger() || collider.AttachedBody() || dynamic_cast<const CharacterController*>(&collider))
        return false;
    const GameObject& object = collider.GetGameObject();
    const Ref<NavMeshObstacle> obstacle = object.GetComponentInParent<NavMeshObstacle>();
    if (obstacle && (obstacle->isGate || obstacle->isDoorway))
        return false; // the obstacle cuts out the posts
    // Any layer with "Water" in its name counts, whatever stands around the word, but the capital
    // matters.
    return Layers::LayerToName(object.Layer()).find("Water") == std::string::npos &&
           !object.GetComponentInParent<NavMeshAgent>();
}

void AddTo(NavMeshGeometry& geometry, const Collider& collider)
{
    const Matrix4& toWorld = collider.GetTransform().LocalToWorld();
    if (const auto* const box = dynamic_cast<const BoxCollider*>(&collider))
    {
        geometry.AddBox(box->Center(), box->Size() * 0.5f, toWorld);
        if (const auto step = collider.GetComponent<NavMeshStep>())
            geometry.AddBank(box->Center(), box->Size() * 0.5f, step->rise, toWorld);
    }
    else if (const auto* const sphere = dynamic_cast<const SphereCollider*>(&collider))
        geometry.AddCylinder(sphere->Center(), sphere->Radius(), sphere->Radius(), toWorld);
    else if (const auto* const capsule = dynamic_cast<const CapsuleCollider*>(&collider))
    {
        // The height includes the round ends, so it can't be less than the diameter: radius 0.5
        // and height 0.6 give 0.5, not 0.3.
        const float halfHeight = std::max(capsule->Height() / 2, capsule->Radius());
        Vector3 halfExtents(capsule->Radius());
        // The direction is the index of the long axis. Radius 0.5, height 2 and direction 2 give
        // half extents of 0.5, 0.5 and 1.
        halfExtents[capsule->Direction()] = halfHeight;
        if (capsule->Direction() == 1)
            geometry.AddCylinder(capsule->Center(), capsule->Radius(), halfHeight, toWorld);
        else
            geometry.AddBox(capsule->Center(), halfExtents, toWorld);
    }
    else if (const auto* const mesh = dynamic_cast<const MeshCollider*>(&collider))
        AddMesh(geometry, *mesh);
    else if (const auto* const terrain = dynamic_cast<const TerrainCollider*>(&collider))
    {
        if (const Ref<TerrainData> data = terrain->Data())
            AddTerrain(geometry, *data, collider.GetTransform().Position());
        if (const auto shown = collider.GetComponent<TerrainRenderer>(); shown && shown->IsRoof())
            geometry.MakeRoof();
    }
}
