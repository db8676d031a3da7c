/*
 * Draws water, along with the mirror image and the copy of depth that its shader reads. DrawMirror
 * renders the reflected world into a texture, borrowing the view and putting its eye, matrix and
 * shadow flag back. Draw then counts how many samples of water are visible, and that count decides
 * whether later pictures get a mirror at all. So a mirror appears only some pictures after the
 * water does.
 */
#include "engine/render/passes/WaterPass.h"

#include "engine/render/passes/SkyPass.h"
#include "engine/render/passes/SolidPass.h"
#include "engine/render/passes/VisibleInstances.h"
#include "engine/render/passes/WorldView.h"
#include "engine/render/WorldShaders.h"

#include <epoxy/gl.h>
#include <glm/geometric.hpp>

namespace Render
{

WaterPass::~WaterPass()
{
    glDeleteQueries(1, &_query);
}

void WaterPass::DrawMirror(WorldView& view, const World& world, SolidPass& solids, SkyPass& sky)
{
    const Reflection& reflection = world.water.reflection;
    const bool isOther = _mirror.SetSize(reflection.size, reflection.size);
    const Vector3 mirroredEye(glm::inverse(reflection.view)[3]);
    const bool isElsewhere = glm::distance(mirroredEye, _lastMirroredEye) > 1;
    // If neither size nor place has changed, the last value is flipped, so the mirror is redrawn
    // in every other picture and the old one is shown in between. A jump of the eye by more than 1
    // redraws it at once.
    _isMirrorNew = reflection.size > 0 && _wasSeen && (isOther || isElsewhere || !_isMirrorNew);
    if (!_isMirrorNew)
        return;
    _lastMirroredEye = mirroredEye;
    const Vector3 ownEye = std::exchange(view.eye, mirroredEye);
    const Matrix4 ownView = std::exchange(view.viewProjection, reflection.projection * reflection.view);
    // With shadows off, solids.Prepare picks a form that reads no shadow map.
    const bool ownShadows = std::exchange(view.hasShadows, false);
    _toMirror = view.viewProjection;

    const Frustum seen(view.viewProjection);
    for (GpuMesh& mesh : view.meshes)
        mesh.mirrored.clear();
    for (const Instance& instance : world.instances)
    {
        // Each bit of layers stands for one layer: a value of 5 shows the layers 0 and 2.
        if (size_t(instance.mesh) >= view.meshes.size() || instance.color.a < 1 || instance.surface == Surface::Water ||
            (unsigned(reflection.layers) >> instance.layer & 1) == 0)
            continue;
        const auto [center, radius] = view.Around(instance);
        if (radius > smallest * glm::distance(center, view.eye) && seen.Touches(center, radius))
            view.FarMesh(view.FarMesh(view.meshes[size_t(instance.mesh)]))
                .mirrored.push_back(WorldView::ToGpu(instance));
    }

    glBindFramebuffer(GL_FRAMEBUFFER, _mirror.frameBuffer);
    glViewport(0, 0, _mirror.width, _mirror.height);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    glFrontFace(GL_CCW); // a mirror image reverses all triangles
    view.ChooseLamps(reflection.hasLamps ? std::span(world.lights) : std::span<const PointLight>(), world.fog);
    const ShaderProgram& program = solids.Prepare(view, world, Surface::Solid);
    for (size_t i = 0; i < view.meshes.size(); ++i)
        view.Submit(program, i, view.meshes[i].mirrored.data(), view.meshes[i].mirrored.size());
    sky.Draw(view, world, world.camera.projection * reflection.view);
    glFrontFace(GL_CW);
    // Later passes draw with the same view, so the mirrored values must not remain in it.
    view.eye = ownEye;
    view.viewProjection = ownView;
    view.hasShadows = ownShadows;
}

const ShaderProgram& WaterPass::Prepare(
    const WorldView& view, const World& world, unsigned frameBuffer, int width, int height)
{
    const bool hasMirror = world.water.reflection.size > 0 && _wasSeen, hasDepth = world.camera.seesDepth;
    // The index runs from 0 to 3; a mirror without depth gives 2.
    ShaderProgram& program = _programs[size_t(hasMirror * 2 + hasDepth)];
    if (!program)
        program = ShaderProgram(
            instanceVertexShader, waterFragmentShader,
            (Define("MIRROR", hasMirror) + Define("DEPTH", hasDepth) + skyFunction).c_str());
    view.SetLight(program, world);
    const Vector3 above = Rgb(world.ambientSky);
    program.Set("waterColor", Rgb(world.water.color));
    program.Set("mirroredColor", Rgb(world.water.mirroredColor));
    // Light adds up in squared values, and the root turns the sum back into a colour. A sun below
    // the horizon adds nothing.
    program.Set("foamColor", glm::sqrt(above * above + view.sunColor * std::max(view.toSun.y, 0.f)));
    program.Set("toGlitter", world.water.toGlitter);
    program.Set("toMirror", _toMirror);
    program.Set("mirror", 2);
    program.Set("depths", 3);
    glActiveTexture(GL_TEXTURE3); // so that a new texture is bound to the right unit
    if (hasDepth)
    {
        _depth.SetSize(width, height, true);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, frameBuffer);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _depth.frameBuffer);
        // The shader can't reliably read the depth buffer it is being tested against, so it gets a
        // copy. Such a copy requires the same depth format on both sides.
        glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
        glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
    }
    glBindTexture(GL_TEXTURE_2D, _depth.texture);
    glActiveTexture(GL_TEXTURE2);
    glBindTexture(GL_TEXTURE_2D, _mirror.texture);
    glActiveTexture(GL_TEXTURE0);
    const Matrix4& projection = world.camera.projection;
    // These two terms of the projection are enough to turn a stored depth back into a distance.
    program.Set("depthTerms", Vector2(projection[2][2], projection[3][2]));
    return program;
}

void WaterPass::AskWhetherSeen(Vector2 size)
{
    constexpr float least = 0.005f; // the share of the picture that is water; with less, water mirrors only the sky
    // The first call only creates the query, as there is no result to read yet.
    if (_query == 0)
    {
        glGenQueries(1, &_query);
        return;
    }
    int isReady = 0, pixels = 0;
    glGetQueryObjectiv(_query, GL_QUERY_RESULT_AVAILABLE, &isReady);
    // Waiting would stall until the graphics card catches up, so the last answer stands until a
    // new one is ready.
    if (!isReady)
        return;
    glGetQueryObjectiv(_query, GL_QUERY_RESULT, &pixels);
    // In a picture of 1920 by 1080, more than 10368 samples must pass.
    _wasSeen = float(pixels) > least * size.x * size.y;
}

void WaterPass::Draw(
    WorldView& view, const World& world, const VisibleInstances& visible, unsigned frameBuffer, int width, int height)
{
    const ShaderProgram& program = Prepare(view, world, frameBuffer, width, height);
    const Vector4& share = world.camera.viewport;
    // Must come before glBeginQuery, which discards the earlier result.
    AskWhetherSeen({float(width) * share.z, float(height) * share.w});
    glBeginQuery(GL_SAMPLES_PASSED, _query);
    glEnable(GL_STENCIL_TEST);
    glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
    // The stencil splits the picture into pixels without and with skin, so each gets its own
    // onSkin and no pixel is covered in both rounds. The marks come from SolidPass::Draw, which
    // has to run first.
    for (const int skin : {0, SolidPass::skinBit})
    {
        glStencilFunc(GL_EQUAL, skin, SolidPass::skinBit);
        program.Set("onSkin", skin);
        for (const uint32_t index : visible.water)
            view.Submit(program, world.instances[index]);
    }
    glDisable(GL_STENCIL_TEST);
    glEndQuery(GL_SAMPLES_PASSED);
}

} // namespace Render
