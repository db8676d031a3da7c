#pragma once

#include "engine/render/passes/ShaderProgram.h"
#include "engine/render/Picture.h"

namespace Render
{
class WorldView;

// Draws sky, sun, moon, stars and clouds wherever nothing else has been drawn.
class SkyPass
{
public:
    SkyPass();
    ~SkyPass();
    SkyPass(const SkyPass&) = delete;
    SkyPass& operator=(const SkyPass&) = delete;

    void Draw(const WorldView& view, const World& world, const Matrix4& viewProjection);

private:
    ShaderProgram _program;
    unsigned _emptyArray = 0; // the shader makes the only triangle
};

} // namespace Render
