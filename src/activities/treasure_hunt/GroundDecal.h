#pragma once

#include "engine/physics/Mesh.h"
#include "engine/scene/Component.h"

namespace Game
{
// Lays the mesh of its object onto the ground below it.
class GroundDecal : public Component
{
public:
    void ProjectMesh();
    const std::shared_ptr<Mesh>& BakedMesh() const { return _bakedMesh; } // none until it is laid
    void Describe(Fields& fields) override { fields("height", height); }

private:
    float height = 0.1f; // above the ground
    std::shared_ptr<Mesh> _bakedMesh;
};
} // namespace Game
