#pragma once

#include "engine/render/Picture.h"
#include "engine/scene/Asset.h"

class btBvhTriangleMeshShape;

// Triangles that can be drawn and collided with, made at run time. Objects of the same form share one mesh.
class Mesh : public Asset
{
public:
    Mesh() = default;
    explicit Mesh(Render::MeshData data) : _data(std::move(data)) {}

    const Render::MeshData& Data() const
    {
        if (_make)
            Make();
        return _data;
    }
    std::uint32_t Revision() const { return _revision; } // grows with each change of the data
    // Colliders use the new data only after another call of MeshCollider::SetMesh.
    void SetData(Render::MeshData data);
    void SetData(std::function<Render::MeshData()> make); // called when the data is first needed
    // A mesh of fewer triangles, for views from far away. It may have a `far` too; none where it isn't worth it.
    std::shared_ptr<Mesh> far;
    void Describe(Fields& fields) override;

    // For physics. Made on first use; none without triangles.
    std::shared_ptr<btBvhTriangleMeshShape> CollisionShape() const;

private:
    void Make() const;

    mutable Render::MeshData _data;
    mutable std::function<Render::MeshData()> _make; // empty once it was called
    std::uint32_t _revision = 0;
    mutable std::shared_ptr<btBvhTriangleMeshShape> _shape;
};
