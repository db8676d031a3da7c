/*
 * Draws rims around the outlined instances with the help of the stencil buffer and a separate
 * depth image of the ground. DrawGround fills that image first, Draw marks silhouettes and paints
 * shifted copies around them, and DrawBodies fills the silhouettes that Draw left behind, so the
 * three must run in this order with nothing changing the outline bit between the last two. All
 * work from visible.outlined, whose entries are indices into world.instances.
 */
#include "engine/render/passes/OutlinePass.h"

#include "engine/render/passes/SolidPass.h"
#include "engine/render/passes/VisibleInstances.h"
#include "engine/render/passes/WorldView.h"
#include "engine/render/WorldShaders.h"

#include <epoxy/gl.h>
#include <glm/geometric.hpp>

namespace Render
{

OutlinePass::OutlinePass()
    : _program(instanceVertexShader, outlineFragmentShader),
      _bodyProgram(instanceVertexShader, bodyFragmentShader),
      _groundProgram(instanceVertexShader, "void main() {}")
{
}

void OutlinePass::DrawGround(
    WorldView& view, const World& world, const VisibleInstances& visible, int width, int height)
{
    if (visible.outlined.empty())
        return;
    // Tells whether a ground's ball touches the line of sight from the eye to an outlined thing,
    // widened by that thing's radius. The clamp limits the line to its two ends: ground behind the
    // eye gives a negative value and is measured from the eye itself. The small minimum avoids
    // dividing by zero when the thing is at the eye.
    const auto hidesOutlined = [&](const Ball& ground)
    {
        return std::ranges::any_of(
            visible.outlined,
            [&](uint32_t index)
            {
                const Ball thing = view.Around(world.instances[index]);
                const Vector3 way = thing.center - view.eye;
                const float along = glm::dot(ground.center - view.eye, way) / std::max(glm::dot(way, way), 1e-6f);
                const Vector3 nearest = view.eye + way * std::clamp(along, 0.f, 1.f);
                return glm::distance(ground.center, nearest) < ground.radius + thing.radius;
            });
    };
    _ground.SetSize(width, height, true);
    glBindFramebuffer(GL_FRAMEBUFFER, _ground.frameBuffer);
    glClear(GL_DEPTH_BUFFER_BIT);
    _groundProgram.Use();
    _groundProgram.Set("viewProjection", view.viewProjection);
    for (const Instance& instance : world.instances)
        if (instance.isGround && size_t(instance.mesh) < view.meshes.size() && hidesOutlined(view.Around(instance)))
            view.Submit(_groundProgram, instance);
}

void OutlinePass::Draw(WorldView& view, const World& world, const VisibleInstances& visible, Vector2 pixel)
{
    if (visible.outlined.empty())
        return;
    glActiveTexture(GL_TEXTURE3);
    glBindTexture(GL_TEXTURE_2D, _ground.texture);
    glActiveTexture(GL_TEXTURE0);
    constexpr int bit = SolidPass::outlineBit;
    _program.Use();
    _program.Set("viewProjection", view.viewProjection);
    _program.Set("depths", 3);
    glEnable(GL_STENCIL_TEST);
    glStencilMask(bit);
    for (const bool isOnTop : {false, true}) // those on top also show in front of other outlined objects
    {
        const auto draw = [&](auto drawOne)
        {
            for (const uint32_t index : visible.outlined)
                if (world.instances[index].isOutlineOnTop == isOnTop)
                    drawOne(world.instances[index]);
        };
        // The stencil mask also limits this clear, so only the outline bit is lost and DrawBodies
        // can still test the skin bit. After the second turn, just the silhouettes of those on top
        // remain.
        glClear(GL_STENCIL_BUFFER_BIT);
        glStencilFunc(GL_ALWAYS, bit, bit);
        glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
        glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
        // Hidden parts count towards the silhouette too, otherwise rims would appear inside a
        // shape where something covers it.
        glDisable(GL_DEPTH_TEST);
        _program.Set("shift", Vector2());
        _program.Set("moved", Vector2());
        draw([&](const Instance& instance) { view.Submit(_program, instance); });
        glStencilFunc(GL_NOTEQUAL, bit, bit);
        glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
        (isOnTop ? glDisable : glEnable)(GL_DEPTH_TEST);
        draw(
            [&](const Instance& instance)
            {
                _program.Set("plainColor", instance.outline);
                for (int i = 0; i < 8; ++i)
                {
                    // Steps of 45 degrees: i = 2 moves the copy 2.5 pixels straight up. The
                    // fragment shader gets the same offset in pixels, to look up the ground's
                    // depth where the thing really is.
                    const float angle = float(i) * 0.7853982f;
                    const Vector2 moved = Vector2(std::cos(angle), std::sin(angle)) * 2.5f; // pixels
                    _program.Set("moved", moved);
                    _program.Set("shift", moved * pixel);
                    view.Submit(_program, instance);
                }
            });
    }
    glStencilMask(~0u);
    _program.Set("shift", Vector2());
    glEnable(GL_DEPTH_TEST);
    glDisable(GL_STENCIL_TEST);
}

// The rims on top have left their silhouettes in the stencil. Each pixel is painted once.
void OutlinePass::DrawBodies(WorldView& view, const World& world, const VisibleInstances& visible)
{
    constexpr int bit = SolidPass::outlineBit;
    const auto showsBody = [&](uint32_t index) { return world.instances[index].showsBodyOnTop; };
    if (std::ranges::none_of(visible.outlined, showsBody))
        return;
    _bodyProgram.Use();
    _bodyProgram.Set("viewProjection", view.viewProjection);
    _bodyProgram.Set("shift", Vector2());
    glDisable(GL_DEPTH_TEST);
    glEnable(GL_STENCIL_TEST);
    glStencilMask(bit);
    // Passes where the outline bit is set and the skin bit is not.
    glStencilFunc(GL_EQUAL, bit, bit | SolidPass::skinBit); // figures hide it as usual
    // Painting clears the outline bit, so faces or bodies that overlap don't blend twice.
    glStencilOp(GL_KEEP, GL_KEEP, GL_ZERO);
    for (const uint32_t index : visible.outlined)
        if (showsBody(index))
        {
            _bodyProgram.Set("plainColor", world.instances[index].outline);
            view.Submit(_bodyProgram, world.instances[index]);
        }
    glStencilMask(~0u);
    glDisable(GL_STENCIL_TEST);
    glEnable(GL_DEPTH_TEST);
}

} // namespace Render
