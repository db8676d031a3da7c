#pragma once

#include "engine/physics/Terrain.h"
#include "engine/render/Renderer.h"

// Shows the ground of its object's Terrain. The terrain's alphamaps tell how much of each colour is seen where.
class TerrainRenderer : public Renderer
{
public:
    // One for each layer of the alphamaps.
    void SetColors(std::vector<Color> colors);
    // Again after the terrain's data changed.
    void Rebuild() { _mesh.reset(); }

    Bounds LocalBounds() const override;
    void Show(Drawing& drawing, Render::World& world) override;
    void Describe(Fields& fields) override;

private:
    void Build(const TerrainData& data);

    std::vector<Color> _colors;
    std::unique_ptr<Mesh> _mesh;
};
