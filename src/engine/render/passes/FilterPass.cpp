/*
 * Paints up to two full-screen triangles over the bound frame buffer: first the gray picture, then
 * the screen colour, which therefore keeps its own hue. The gray step first has CopyPicture copy
 * the frame into a texture, since a shader can't reliably sample the buffer it paints to. That
 * texture is kept and gets new storage only when the size changes.
 */
#include "engine/render/passes/FilterPass.h"

#include "engine/render/WorldShaders.h"

#include <epoxy/gl.h>

namespace Render
{

FilterPass::FilterPass()
    : _gray(screenVertexShader, grayFragmentShader),
      _plain(screenVertexShader, plainFragmentShader)
{
    glGenVertexArrays(1, &_emptyArray);
}

FilterPass::~FilterPass()
{
    glDeleteVertexArrays(1, &_emptyArray);
    glDeleteTextures(1, &_copy);
}

void FilterPass::CopyPicture(int width, int height)
{
    if (_copy == 0)
        glGenTextures(1, &_copy);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, _copy);
    if (_copyWidth != width || _copyHeight != height)
    {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        // Without mipmaps, the default filter would leave the texture incomplete.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
        _copyWidth = width;
        _copyHeight = height;
    }
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, width, height);
}

void FilterPass::Draw(const World& world, int width, int height)
{
    glViewport(0, 0, width, height);
    glBindVertexArray(_emptyArray);
    glEnable(GL_BLEND);
    glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    if (world.visible && world.grayscale > 0)
    {
        CopyPicture(width, height);
        _gray.Use();
        _gray.Set("strength", std::min(world.grayscale, 1.f));
        glDrawArrays(GL_TRIANGLES, 0, 3);
    }
    // Unlike the gray, this also applies when the world isn't visible.
    if (world.screenColor.a > 0)
    {
        _plain.Use();
        _plain.Set("plainColor", world.screenColor);
        glDrawArrays(GL_TRIANGLES, 0, 3);
    }
    glDisable(GL_BLEND);
}

} // namespace Render
