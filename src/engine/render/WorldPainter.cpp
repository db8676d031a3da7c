/*
 * Draws a frame of the world as a fixed row of passes that share one view and the state of OpenGL.
 * Draw clears the frame buffer even if the world isn't visible, then gathers what is to be seen,
 * makes the helper images (mirror, shadow map, depth of the ground) and only then paints solid
 * things, sky and the transparent layers. Passes rely on the textures, blending and depth state
 * set before them, so their order matters. DrawFilters works on whatever frame buffer is bound.
 */
#include "engine/render/WorldPainter.h"

#include "engine/render/passes/FilterPass.h"
#include "engine/render/passes/OutlinePass.h"
#include "engine/render/passes/ShadowPass.h"
#include "engine/render/passes/SkyPass.h"
#include "engine/render/passes/SolidPass.h"
#include "engine/render/passes/SpotPass.h"
#include "engine/render/passes/VisibleInstances.h"
#include "engine/render/passes/WaterPass.h"
#include "engine/render/passes/WorldView.h"

#include <epoxy/gl.h>

namespace Render
{
namespace
{
unsigned MakeNoiseTexture()
{
    constexpr int size = 256;
    unsigned texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RG8, size, size, 0, GL_RG, GL_UNSIGNED_BYTE, MakeNoise(size).data());
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
    return texture;
}
} // namespace

// Draw unpacks these by position, so a field that is added, removed or moved needs the same change
// in its list of names.
struct WorldPainter::Parts
{
    ~Parts() { glDeleteTextures(1, &noise); }

    WorldView view;
    VisibleInstances visible;
    ShadowPass shadows;
    SolidPass solids;
    SkyPass sky;
    WaterPass water;
    OutlinePass outlines;
    SpotPass spots;
    FilterPass filters;
    unsigned noise = MakeNoiseTexture();
};

WorldPainter::WorldPainter() : _parts(std::make_unique<Parts>()) {}

WorldPainter::~WorldPainter() = default;

void WorldPainter::Draw(const World& world, const Meshes& meshes, unsigned frameBuffer, int width, int height)
{
    auto& [view, visible, shadows, solids, sky, water, outlines, spots, filters, noise] = *_parts;
    const Color& back = world.camera.backgroundColor;
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
    glClearColor(back.r, back.g, back.b, 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    if (!world.visible)
        return;

    view.Begin(world, meshes);
    ShadowPass::Prepare(view, world);
    visible.Sort(view, world);

    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glEnable(GL_CULL_FACE);
    glFrontFace(GL_CW);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, noise);
    water.DrawMirror(view, world, solids, sky);
    view.ChooseLamps(world.lights, world.fog);
    shadows.Draw(view);

    const Vector4& share = world.camera.viewport;
    const Vector2 size(float(width) * share.z, float(height) * share.w);
    // The size of a pixel in clip space, which is 2 wide: at 1280 pixels, 2 / 1280 = 0.0015625.
    // The maximum avoids a division by zero in an empty viewport.
    const Vector2 pixel = 2.f / glm::max(size, Vector2(1));
    glViewport(int(float(width) * share.x), int(float(height) * share.y), int(size.x), int(size.y));
    outlines.DrawGround(view, world, visible, width, height);
    // DrawGround binds a frame buffer of its own if anything is outlined.
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, shadows.Map());
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, noise);

    solids.Draw(view, world, visible);
    sky.Draw(view, world, view.viewProjection);
    glEnable(GL_BLEND);
    glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    // From here on things are tested against the depth of solid ones but leave none themselves.
    glDepthMask(GL_FALSE);
    water.Draw(view, world, visible, frameBuffer, width, height);
    solids.DrawClear(view, world, visible);
    outlines.Draw(view, world, visible, pixel);
    spots.Draw(view, world, pixel);
    glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    solids.DrawTraces(view, world, visible);
    outlines.DrawBodies(view, world, visible);

    // With the mask still off, the next frame's glClear would leave the old depth in place.
    // Culling has to end too: the filters' triangle runs counterclockwise, which counts as a back
    // face under GL_CW.
    glDepthMask(GL_TRUE);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_BLEND);
}

void WorldPainter::DrawFilters(const World& world, int width, int height)
{
    _parts->filters.Draw(world, width, height);
}

} // namespace Render
