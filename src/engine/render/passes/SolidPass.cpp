/*
 * Draws the lists that VisibleInstances::Sort has filled, so that must run before. Prepare picks
 * one of 18 forms of the shader and loads light and shadow values, and the drawing methods then
 * submit instances with it. Draw also marks skin in the stencil, which WaterPass reads later.
 * DrawOpened serves both Draw, for objects with holes, and DrawTraces, for what is left in those
 * holes.
 */
#include "engine/render/passes/SolidPass.h"

#include "engine/render/passes/ShadowPass.h"
#include "engine/render/passes/VisibleInstances.h"
#include "engine/render/passes/WorldView.h"
#include "engine/render/WorldShaders.h"

#include <epoxy/gl.h>
#include <glm/gtc/matrix_transform.hpp>

namespace Render
{
namespace
{
// Marks pixels of skin, on which water has no foam.
void SubmitMarked(
    WorldView& view, const ShaderProgram& program, size_t index, const GpuInstance* instances, size_t count)
{
    // The test always passes and serves only to set the value to write. Other things write 0
    // instead of leaving the stencil alone, so that whatever is drawn in front of skin takes its
    // mark away.
    glStencilFunc(GL_ALWAYS, view.meshes[index].isSkin ? SolidPass::skinBit : 0, SolidPass::skinBit);
    view.Submit(program, index, instances, count);
}
} // namespace

const ShaderProgram& SolidPass::Prepare(const WorldView& view, const World& world, Surface surface, Part part)
{
    // Surface number 1 with shadows and Part::Traces gives (1 * 2 + 1) * 3 + 2 = 11. The 18 places
    // suffice for surface numbers 0 to 2, so no higher one may come in here.
    ShaderProgram& solid = _programs[size_t((int(surface) * 2 + view.hasShadows) * 3 + int(part))];
    if (!solid) // built only when it is first needed
        solid = ShaderProgram(
            instanceVertexShader, solidFragmentShader,
            (Define("SHADOWS", view.hasShadows && part != Part::Traces) + Define("HOLES", part != Part::Whole) +
             Define("TRACES", part == Part::Traces) + Define("GRAIN", surface == Surface::Ground) +
             Define("SHINE", surface == Surface::Metal) + "#define TEXEL " + std::to_string(1.f / ShadowPass::size) +
             "\n" + (part != Part::Whole ? solidnessFunction : ""))
                .c_str());
    view.SetLight(solid, world);
    const Vector3 above = Rgb(world.ambientSky), below = Rgb(world.ambientGround);
    // Squaring turns a stored colour into roughly linear light, so 0.5 counts as 0.25.
    solid.Set("ambientSky", above * above);
    solid.Set("ambientGround", below * below);
    // Clip coordinates run from -1 to 1 but texture coordinates and stored depths from 0 to 1, so
    // each is halved and then moved by 0.5: -1 becomes 0 and 1 stays 1.
    const Matrix4 toTexture = glm::scale(glm::translate(Matrix4(1), Vector3(0.5f)), Vector3(0.5f));
    solid.Set("toShadow", toTexture * view.shadowProjection);
    return solid;
}

void SolidPass::Draw(WorldView& view, const World& world, const VisibleInstances& visible)
{
    glEnable(GL_STENCIL_TEST);
    // The mark is written only where the depth test passes too, so hidden skin leaves none.
    glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    DrawOpened(view, world, visible, Part::Holed);
    // Going surface by surface prepares a program at most once for each, and not at all if no
    // visible mesh has that surface. Within a surface the meshes still come nearest first, as in
    // kinds.
    for (const Surface surface : {Surface::Metal, Surface::Ground, Surface::Solid})
    {
        const ShaderProgram* program = nullptr;
        for (const VisibleInstances::Far& kind : visible.kinds)
        {
            const GpuMesh& mesh = view.meshes[kind.index];
            if (mesh.surface != surface)
                continue;
            if (!program)
                program = &Prepare(view, world, surface);
            SubmitMarked(view, *program, kind.index, mesh.seen.data(), mesh.seen.size());
        }
    }
    glDisable(GL_STENCIL_TEST);
}

// Draws objects that may hide the subject or are close to the eye.
void SolidPass::DrawOpened(WorldView& view, const World& world, const VisibleInstances& visible, Part part)
{
    const auto isHoled = [](const GpuMesh& mesh) { return !mesh.holed.empty(); };
    if (visible.opened.empty() && std::none_of(view.meshes.begin(), view.meshes.end(), isHoled))
        return;
    const ShaderProgram& holed = Prepare(view, world, Surface::Solid, part);
    const Sight& sight = view.sight;
    holed.Set("sight", sight.Direction());
    holed.Set("ahead", sight.Ahead());
    holed.Set("across", sight.Across());
    holed.Set("feet", sight.ToSubject().y - Sight::middle);
    const auto set = [&](const Opening& opening)
    {
        constexpr float barely = 0.01f;
        const float start = opening.nearby * Opening::gone, end = std::max(opening.nearby, barely);
        // With x as factor and y as offset, distance * x - y rises from 0 at start to 1 at end.
        // For a nearby of 0, start is 0 and end is 0.01, which gives (100, 0) instead of a
        // division by zero.
        holed.Set("nearness", Vector2(1, start) / (end - start));
        holed.Set("holeRadius", opening.hole);
        holed.Set("wholeGives", opening.whole);
        holed.Set("left", opening.left);
        holed.Set("trace", opening.trace);
        holed.Set("subjectAway", sight.Length() - opening.figure);
    };
    set(Sight::smallThing);
    // Sort puts an instance into holed only if its opening equals smallThing, so one set of values
    // serves them all and each mesh needs just one call.
    for (size_t i = 0; i < view.meshes.size(); ++i)
        SubmitMarked(view, holed, i, view.meshes[i].holed.data(), view.meshes[i].holed.size());
    for (const VisibleInstances::Opened& one : visible.opened)
    {
        const Instance& instance = world.instances[one.instance];
        if (part == Part::Traces && one.opening.trace <= 0)
            continue;
        const GpuInstance gpuInstance = WorldView::ToGpu(instance);
        set(one.opening);
        const GpuMesh& mesh = view.meshes[size_t(instance.mesh)];
        // The box and the room belong to a single instance, which is why opened ones are drawn one
        // at a time.
        const Bounds box{mesh.center, mesh.extents}, room = sight.RoomIn(instance, box);
        const Matrix4 toBox = sight.ToBox(instance, box);
        holed.Set("toBox", toBox);
        holed.Set("subjectInBox", Vector3(toBox * Vector4(sight.ToSubject(), 1)));
        holed.Set("roomMin", room.Min());
        holed.Set("roomMax", room.Max());
        SubmitMarked(view, holed, size_t(instance.mesh), &gpuInstance, 1);
        if (!instance.isMassive || part == Part::Traces)
            continue;
        glCullFace(GL_FRONT); // the inside comes second, as most of it is hidden
        SubmitMarked(view, holed, size_t(instance.mesh), &gpuInstance, 1);
        glCullFace(GL_BACK);
    }
}

void SolidPass::DrawTraces(WorldView& view, const World& world, const VisibleInstances& visible)
{
    // First only their depth, a little farther away, so that no more than one layer of them shows. Leaves are too thin
    // to hide their trunk.
    constexpr float leaves = 0.2f;
    // DrawOpened prepares this same program again, and a program keeps its uniforms, so the value
    // set here still holds for its draws.
    Prepare(view, world, Surface::Solid, Part::Traces).Set("thinnest", leaves);
    // SpotPass::Draw leaves culling off, so it can't be taken for granted here.
    glEnable(GL_CULL_FACE);
    glDepthMask(GL_TRUE);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(1, 2);
    DrawOpened(view, world, visible, Part::Traces);
    // Half the first offset brings the nearest layer just in front of its own stored depth, so it
    // passes the test while layers well behind it fail.
    glPolygonOffset(0.5f, 1); // still behind what is solid, so that no time goes into that
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    // Depth writing is still off on return and must be turned on before the next clear of depth,
    // which the mask would otherwise block.
    glDepthMask(GL_FALSE);
    Prepare(view, world, Surface::Solid, Part::Traces).Set("thinnest", 0.f);
    DrawOpened(view, world, visible, Part::Traces);
    glDisable(GL_POLYGON_OFFSET_FILL);
}

void SolidPass::DrawClear(WorldView& view, const World& world, const VisibleInstances& visible)
{
    if (visible.clear.empty())
        return;
    // The list is sorted from far to near for blending, so instances are submitted singly in that
    // order and not gathered by mesh.
    const ShaderProgram& program = Prepare(view, world, Surface::Solid);
    for (const VisibleInstances::Far& far : visible.clear)
        view.Submit(program, world.instances[far.index]);
}

} // namespace Render
