#pragma once

#include "engine/physics/Mesh.h"
#include "engine/physics/Terrain.h"
#include "engine/render/Renderer.h"

// Shows the ground of its object's Terrain, in pieces, so that those behind the camera cost nothing. The terrain's
// alphamaps say how much of each colour is seen where.
class TerrainRenderer : public Renderer
{
public:
    // Call it again after the terrain's data has changed.
    void Rebuild() { _pieces.clear(); }
    bool IsRoof() const { return _isRoof; } // of a cave: seen from below

    Bounds LocalBounds() const override;
    void Show(Drawing& drawing, Render::World& world) override;
    void Describe(Fields& fields) override;

private:
    void Build(const TerrainData& data);
    // Uses every cell, or only every step-th.
    std::unique_ptr<Mesh> BuildPiece(const TerrainData& data, int firstColumn, int firstRow, int step = 1) const;
    Color ColorAt(const TerrainData& data, float x, float z) const;

    std::vector<Color> _colors; // one for each layer of the alphamaps; empty: those of the terrain's surfaces
    float _unevenness = 0.07f;  // how much the brightness of the ground varies
    bool _isRoof = false;
    std::vector<std::unique_ptr<Mesh>> _pieces;
};
