#pragma once

#include "engine/physics/Mesh.h"

NAMED_ENUM(ShapeKind, Box, Sphere, Capsule, Cylinder, Cone, Plane, Quad, Lump)

// A mesh that data puts together from simple shapes: a tree is a trunk with some lumps of leaves.
class ShapeMesh : public Mesh
{
public:
    struct Part
    {
        ShapeKind shape = ShapeKind::Box;
        Vector3 position, rotation; // degrees
        Vector3 size{1, 1, 1};
        Color color;
        int sides = 0;          // of a cylinder or cone; 0: round
        float top = 1;          // the width of a cylinder's upper end, as a share of its lower one
        float rough = 0.3f;     // of a lump
        std::uint32_t seed = 1; // of a lump
        // Flat-shaded and in place. The coarser (0..2), the fewer triangles it has.
        Render::MeshData Make(int coarseness = 0) const;
        void Describe(Fields& fields);

    private:
        Render::MeshData MakeShape(int coarseness) const;
    };

    ShapeMesh();
    const std::vector<Part>& Parts() const { return _parts; }
    void SetParts(const std::vector<Part>& parts);
    void Describe(Fields& fields) override;

private:
    Render::MeshData Join(int coarseness) const;

    std::vector<Part> _parts;
};
