#pragma once

#include "engine/render/passes/ShaderProgram.h"
#include "engine/render/Picture.h"

namespace Render
{
class WorldView;

// Draws what lies in the sun's way into a map of depths, from which other passes read the shadows.
class ShadowPass
{
public:
    static constexpr int size = 1024;

    ShadowPass();
    ~ShadowPass();
    ShadowPass(const ShadowPass&) = delete;
    ShadowPass& operator=(const ShadowPass&) = delete;

    // Tells the view about the sun, and whether it throws shadows.
    static void Prepare(WorldView& view, const World& world);
    void Draw(WorldView& view);
    unsigned Map() const { return _map; }

private:
    ShaderProgram _program;
    unsigned _map = 0, _buffer = 0;
};

} // namespace Render
