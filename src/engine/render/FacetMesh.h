#pragma once

#include "engine/physics/Mesh.h"

// The skin of a figure, made of flat facets in patches of one colour. The figure tools write their meshes in this form.
class FacetMesh : public Mesh
{
public:
    struct Patch
    {
        Color color;
        std::string facets; // the indices of their corners, three for each
        void Describe(Fields& fields);
    };

    void Describe(Fields& fields) override;

private:
    Render::MeshData Build() const;

    std::string _points; // in millimetres: x, y and z of each
    std::vector<Patch> _patches;
};
