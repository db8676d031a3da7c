#pragma once

#include "engine/render/passes/ShaderProgram.h"
#include "engine/render/Picture.h"

namespace Render
{
struct VisibleInstances;
class WorldView;

// Draws everything that isn't water, also what is half transparent.
class SolidPass
{
public:
    // Bits of the stencil.
    static constexpr int outlineBit = 1, skinBit = 2;

    void Draw(WorldView& view, const World& world, const VisibleInstances& visible);
    void DrawClear(WorldView& view, const World& world, const VisibleInstances& visible);
    // The program for such surfaces, ready to be used.
    const ShaderProgram& Prepare(const WorldView& view, const World& world, Surface surface, bool hasHoles = false);

private:
    void DrawHoled(WorldView& view, const World& world, const VisibleInstances& visible);

    std::array<ShaderProgram, 12> _programs; // with and without shadows and holes, by surface
};

} // namespace Render
