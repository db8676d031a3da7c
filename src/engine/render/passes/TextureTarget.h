#pragma once

namespace Render
{

// A picture that surfaces can show, or the depth of everything in one.
struct TextureTarget
{
    unsigned frameBuffer = 0, texture = 0, depthBuffer = 0;
    int width = 0, height = 0;

    TextureTarget() = default;
    ~TextureTarget() { Free(); }
    TextureTarget(const TextureTarget&) = delete;
    TextureTarget& operator=(const TextureTarget&) = delete;

    // True if the size has changed; 0 frees the texture.
    bool SetSize(int newWidth, int newHeight, bool isDepth = false);
    void Free();
};

} // namespace Render
