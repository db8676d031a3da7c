#pragma once

#include "engine/render/Picture.h"

#include <memory>

namespace Render
{

// Draws the world of a picture into a frame buffer that has colour, depth and stencil.
class WorldPainter
{
public:
    WorldPainter();
    ~WorldPainter();

    void Draw(const World& world, const Meshes& meshes, unsigned frameBuffer, int width, int height);
    // Applies grayscale and the full-screen colour to the contents of the bound frame buffer.
    void DrawFilters(const World& world, int width, int height);

private:
    struct Parts;
    std::unique_ptr<Parts> _parts;
};

} // namespace Render
