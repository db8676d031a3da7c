#pragma once

#include "engine/physics/Mesh.h"

class ShapeMesh;

// Where objects of the same build break: there is a piece around each of these points.
class ShatterPattern : public Asset
{
public:
    std::vector<Vector3> centers;
    void Describe(Fields& fields) override { fields("centers", centers); }
};

// The body of a mesh, cut into pieces on first use.
class ShatteredMesh : public Asset
{
public:
    struct Piece
    {
        Vector3 center; // it is the origin of the piece's mesh
        std::shared_ptr<Mesh> mesh;
    };
    const std::vector<Piece>& Pieces(); // without empty ones

    void Describe(Fields& fields) override;

private:
    void Shatter();

    Ref<ShapeMesh> _body;
    Ref<ShatterPattern> _pattern;
    std::vector<Piece> _pieces;
};
