#pragma once

#include "engine/physics/Mesh.h"

class ShapeMesh;

// Where things of one build break: a piece lies around each of these points.
class ShatterPattern : public Asset
{
public:
    std::vector<Vector3> centers;
    void Describe(Fields& fields) override { fields("centers", centers); }
};

// The body of a mesh, cut into pieces when somebody first asks for them.
class ShatteredMesh : public Asset
{
public:
    struct Piece
    {
        Vector3 center; // its own mesh has it at zero
        std::shared_ptr<Mesh> mesh;
    };
    const std::vector<Piece>& Pieces(); // as many as have something of the body

    void Describe(Fields& fields) override;

private:
    void Shatter();

    Ref<ShapeMesh> _body;
    Ref<ShatterPattern> _pattern;
    std::vector<Piece> _pieces;
};
