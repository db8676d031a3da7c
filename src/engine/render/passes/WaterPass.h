#pragma once

#include "engine/render/passes/ShaderProgram.h"
#include "engine/render/passes/TextureTarget.h"
#include "engine/render/Picture.h"

namespace Render
{
class SkyPass;
class SolidPass;
struct VisibleInstances;
class WorldView;

// Draws water, and before it what it mirrors.
class WaterPass
{
public:
    ~WaterPass();

    // Drawn only if water was seen in the last picture, and then only every other time: waves hide the delay.
    void DrawMirror(WorldView& view, const World& world, SolidPass& solids, SkyPass& sky);
    void Draw(
        WorldView& view, const World& world, const VisibleInstances& visible, unsigned frameBuffer, int width,
        int height);

private:
    const ShaderProgram& Prepare(
        const WorldView& view, const World& world, unsigned frameBuffer, int width, int height);
    void AskWhetherSeen(Vector2 size);

    std::array<ShaderProgram, 4> _programs; // with and without reflection and depth
    TextureTarget _mirror, _depth;
    Matrix4 _toMirror = {}; // of the current mirror image
    unsigned _query = 0;    // counts the visible pixels of water
    Vector3 _lastMirroredEye;
    bool _wasSeen = true, _isMirrorNew = false;
};

} // namespace Render
