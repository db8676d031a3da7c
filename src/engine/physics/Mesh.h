#pragma once

#include "engine/render/Picture.h"
#include "engine/scene/Asset.h"

class btBvhTriangleMeshShape;

// Triangles that can be drawn and collided with, made at run time. Shared by everything of the same form.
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
    // Colliders take it over when they are told of it anew: MeshCollider::SetMesh.
    void SetData(Render::MeshData data);
    void SetData(std::function<Render::MeshData()> make); // is asked when somebody first wants to see the data
    // Of fewer triangles, to be seen from far away. It may have another one; none where it isn't worth it.
    std::shared_ptr<Mesh> far;
    void Describe(Fields& fields) override;

    // Made when first asked for; none without triangles. For physics.
    std::shared_ptr<btBvhTriangleMeshShape> CollisionShape() const;

private:
    void Make() const;

    mutable Render::MeshData _data;
    mutable std::function<Render::MeshData()> _make; // until it was asked
    std::uint32_t _revision = 0;
    mutable std::shared_ptr<btBvhTriangleMeshShape> _shape;
};
