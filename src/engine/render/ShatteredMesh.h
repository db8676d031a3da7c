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

// The body of another mesh, cut into pieces. As a mesh it shows what is left of it without the first pieces.
class ShatteredMesh : public Mesh
{
public:
    struct Piece
    {
        Vector3 center; // its own mesh has it at zero
        std::shared_ptr<Mesh> mesh;
    };
    const std::vector<Piece>& Pieces() const { return _pieces; } // as many as have something of the body

    void Shatter(const ShapeMesh& body, const std::vector<Vector3>& centers);
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    Ref<ShapeMesh> _body;
    Ref<ShatterPattern> _pattern;
    int _lostPieces = 0;
    std::vector<Piece> _pieces;
};
