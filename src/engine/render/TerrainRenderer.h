#pragma once

#include "engine/physics/Mesh.h"
#include "engine/physics/Terrain.h"
#include "engine/render/Renderer.h"

// Shows the ground of its object's Terrain, in pieces, so that what lies behind the camera costs nothing. The terrain's
// alphamaps tell how much of each colour is seen where.
class TerrainRenderer : public Renderer
{
public:
    // Again after the terrain's data changed.
    void Rebuild() { _pieces.clear(); }

    Bounds LocalBounds() const override;
    void Show(Drawing& drawing, Render::World& world) override;
    void Describe(Fields& fields) override;

private:
    void Build(const TerrainData& data);
    // Of every cell, or of wider ones.
    std::unique_ptr<Mesh> BuildPiece(const TerrainData& data, int firstColumn, int firstRow, int step = 1) const;
    Color ColorAt(const TerrainData& data, float x, float z) const;

    std::vector<Color> _colors; // one for each layer of the alphamaps; none: those of the terrain's surfaces
    float _unevenness = 0.07f;  // how much the brightness of the ground varies
    bool _isRoof = false;       // of a cave: seen from below
    std::vector<std::unique_ptr<Mesh>> _pieces;
};
