#include "engine/render/passes/OutlinePass.h"

#include "engine/render/passes/SolidPass.h"
#include "engine/render/passes/VisibleInstances.h"
#include "engine/render/passes/WorldView.h"
#include "engine/render/WorldShaders.h"

#include <epoxy/gl.h>

namespace Render
{

OutlinePass::OutlinePass() : _program(instanceVertexShader, plainFragmentShader) {}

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

} // namespace Render
