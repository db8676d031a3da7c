/*
 * Keeps the corners of particles and lines in one list, together with the buffer they are uploaded
 * to. Draw is the only way in, and it refills the list each time.
 */
#pragma once

#include "engine/render/passes/ShaderProgram.h"
#include "engine/render/Picture.h"

namespace Render
{
class WorldView;

// Draws particles and lines.
class SpotPass
{
public:
    SpotPass();
    ~SpotPass();
    SpotPass(const SpotPass&) = delete;
    SpotPass& operator=(const SpotPass&) = delete;

    void Draw(const WorldView& view, const World& world, Vector2 pixel);

private:
    struct Spot // a corner of one
    {
        // In clip space, not yet divided by w.
        Vector4 position;
        // From -1 to 1 across a particle, and 0 all over a line.
        Vector2 place;
        // Already multiplied by alpha; glowing spots store an alpha of 0.
        uint8_t color[4];
    };
    void Add(const Vector4 (&corners)[4], const Vector2 (&places)[4], const Vector3& color, float alpha, bool glowing);
    void AddLines(const WorldView& view, const World& world, Vector2 pixel);
    void AddParticles(const WorldView& view, const World& world);

    ShaderProgram _program;
    std::vector<Spot> _spots;
    unsigned _array = 0, _buffer = 0;
};

} // namespace Render
