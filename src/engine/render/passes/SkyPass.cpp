/*
 * Fills the background with three vertices that have no data of their own, after handing the sky's
 * values to the shader. It does nothing unless the camera asks for a sky.
 */
#include "engine/render/passes/SkyPass.h"

#include "engine/render/passes/WorldView.h"
#include "engine/render/WorldShaders.h"

#include <epoxy/gl.h>

namespace Render
{

SkyPass::SkyPass() : _program(skyVertexShader, skyFragmentShader, skyFunction)
{
    glGenVertexArrays(1, &_emptyArray);
}

SkyPass::~SkyPass()
{
    glDeleteVertexArrays(1, &_emptyArray);
}

void SkyPass::Draw(const WorldView& view, const World& world, const Matrix4& viewProjection)
{
    if (world.camera.background != Background::Sky)
        return;
    view.SetLight(_program, world);
    _program.Set("fromClip", glm::inverse(viewProjection));
    _program.Set("clouds", world.sky.clouds);
    _program.Set("cloudColor", Rgb(world.sky.cloudColor));
    _program.Set("stars", world.sky.stars);
    _program.Set("moon", world.sky.moon);
    _program.Set("sunDisk", int(world.sky.sunDisk));
    glBindVertexArray(_emptyArray);
    // WaterPass::DrawMirror reverses which winding counts as the front, so the triangle must show
    // either way.
    glDisable(GL_CULL_FACE);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glEnable(GL_CULL_FACE);
}

} // namespace Render
