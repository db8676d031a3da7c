/*
 * Creates a frame buffer that draws into a texture, either colour with a depth buffer beside it or
 * depth and stencil alone. SetSize rebuilds everything when the size changes and otherwise costs
 * next to nothing, so it can be called for each picture.
 */
#include "engine/render/passes/TextureTarget.h"

#include <epoxy/gl.h>

namespace Render
{

// Only the size is compared, so a target has to keep to one value of isDepth. After a rebuild the
// new frame buffer stays bound, and the caller must bind the one it wants next.
bool TextureTarget::SetSize(int newWidth, int newHeight, bool isDepth)
{
    if (newWidth == width && newHeight == height)
        return false;
    Free();
    width = newWidth;
    height = newHeight;
    if (width <= 0 || height <= 0)
        return true;
    glGenFramebuffers(1, &frameBuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
    glGenTextures(1, &texture);
    int bound = 0; // the texture bound before
    glGetIntegerv(GL_TEXTURE_BINDING_2D, &bound);
    glBindTexture(GL_TEXTURE_2D, texture);
    if (isDepth)
        glTexImage2D(
            GL_TEXTURE_2D, 0, GL_DEPTH24_STENCIL8, width, height, 0, GL_DEPTH_STENCIL, GL_UNSIGNED_INT_24_8, nullptr);
    else
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    // A blend of two depths at an edge would belong to no surface.
    const int filter = isDepth ? GL_NEAREST : GL_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glFramebufferTexture2D(
        GL_FRAMEBUFFER, isDepth ? GL_DEPTH_STENCIL_ATTACHMENT : GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    glBindTexture(GL_TEXTURE_2D, unsigned(bound));
    if (isDepth)
    {
        glDrawBuffer(GL_NONE);
        return true;
    }
    glGenRenderbuffers(1, &depthBuffer);
    glBindRenderbuffer(GL_RENDERBUFFER, depthBuffer);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depthBuffer);
    return true;
}

void TextureTarget::Free()
{
    // OpenGL ignores the name 0, so this also works for a target that was never built or is
    // already freed.
    glDeleteFramebuffers(1, &frameBuffer);
    glDeleteTextures(1, &texture);
    glDeleteRenderbuffers(1, &depthBuffer);
    frameBuffer = texture = depthBuffer = 0;
}

} // namespace Render
