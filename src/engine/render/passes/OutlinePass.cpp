#include "engine/render/passes/OutlinePass.h"

#include "engine/render/passes/SolidPass.h"
#include "engine/render/passes/VisibleInstances.h"
#include "engine/render/passes/WorldView.h"
#include "engine/render/WorldShaders.h"

#include <epoxy/gl.h>

namespace Render
{

OutlinePass::OutlinePass()
    : _program(instanceVertexShader, plainFragmentShader),
      _bodyProgram(instanceVertexShader, bodyFragmentShader)
{
}

void OutlinePass::Draw(WorldView& view, const World& world, const VisibleInstances& visible, Vector2 pixel)
{
    if (visible.outlined.empty())
        return;
    constexpr int bit = SolidPass::outlineBit;
    _program.Use();
    _program.Set("viewProjection", view.viewProjection);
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
        glClear(GL_STENCIL_BUFFER_BIT);
        glStencilFunc(GL_ALWAYS, bit, bit);
        glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
        glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
        glDisable(GL_DEPTH_TEST);
        _program.Set("shift", Vector2());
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
                    const float angle = float(i) * 0.7853982f;
                    _program.Set("shift", Vector2(std::cos(angle), std::sin(angle)) * pixel * 2.5f);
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
    glStencilFunc(GL_EQUAL, bit, bit | SolidPass::skinBit); // figures hide it as usual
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
