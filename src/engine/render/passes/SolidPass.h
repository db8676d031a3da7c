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
    // Draws the faint shapes that objects leave where they give way. It comes last, since they hide nothing.
    void DrawTraces(WorldView& view, const World& world, const VisibleInstances& visible);
    // The program for such surfaces, ready to be used.
    enum class Part
    {
        Whole,
        Holed, // without what gives way
        Traces // only that
    };
    const ShaderProgram& Prepare(const WorldView& view, const World& world, Surface surface, Part part = Part::Whole);

private:
    void DrawOpened(WorldView& view, const World& world, const VisibleInstances& visible, Part part);

    std::array<ShaderProgram, 18> _programs; // by surface, with and without shadows, by part
};

} // namespace Render
