#pragma once

#include "engine/physics/Mesh.h"

// The skin of a figure, of flat facets, each patch of them in one colour: how tools write what they have shaped.
class FacetMesh : public Mesh
{
public:
    struct Patch
    {
        Color color;
        std::string facets; // the numbers of their corners, three for each
        void Describe(Fields& fields);
    };

    void Describe(Fields& fields) override;

private:
    Render::MeshData Build() const;

    std::string _points; // in millimetres: x, y and z of each
    std::vector<Patch> _patches;
};
