#pragma once

#include "engine/render/passes/ShaderProgram.h"
#include "engine/render/passes/TextureTarget.h"
#include "engine/render/Picture.h"

namespace Render
{
struct VisibleInstances;
class WorldView;

// Draws a rim around each outlined shape: eight copies, each shifted a little, with its silhouette left out.
class OutlinePass
{
public:
    OutlinePass();
    // Needed before Draw. Binds a frame buffer of its own.
    void DrawGround(WorldView& view, const World& world, const VisibleInstances& visible, int width, int height);
    void Draw(WorldView& view, const World& world, const VisibleInstances& visible, Vector2 pixel);
    // Fills some of them, also where a wall hides the thing. It comes after all else, as walls that give way leave
    // traces.
    void DrawBodies(WorldView& view, const World& world, const VisibleInstances& visible);

private:
    ShaderProgram _program, _bodyProgram, _groundProgram;
    TextureTarget _ground; // its depth, as if nothing stood on it
};

} // namespace Render
