/*
 * Turns lines and particles into triangles in clip space on the processor and draws them all with
 * one call. Draw empties the list, AddLines and AddParticles append to it through Add, and the
 * result is uploaded anew for each picture. Colours are multiplied by their alpha beforehand, so
 * that a single blend mode serves both things that cover and things that glow.
 */
#include "engine/render/passes/SpotPass.h"

#include "engine/render/OpenGl.h"
#include "engine/render/passes/WorldView.h"
#include "engine/render/WorldShaders.h"

#include <epoxy/gl.h>
#include <glm/geometric.hpp>

namespace Render
{

SpotPass::SpotPass() : _program(spotVertexShader, spotFragmentShader)
{
    glGenVertexArrays(1, &_array);
    glGenBuffers(1, &_buffer);
    glBindVertexArray(_array);
    glBindBuffer(GL_ARRAY_BUFFER, _buffer);
    // Attributes are recorded in the bound vertex array together with the bound buffer, so both
    // must be bound by now. The numbers 0 to 2 have to match the inputs of spotVertexShader.
    SetAttribute(0, 4, sizeof(Spot), offsetof(Spot, position));
    SetAttribute(1, 2, sizeof(Spot), offsetof(Spot, place));
    SetByteColor(2, sizeof(Spot), offsetof(Spot, color));
}

SpotPass::~SpotPass()
{
    glDeleteVertexArrays(1, &_array);
    glDeleteBuffers(1, &_buffer);
}

// Blending adds the colour to what remains of the background after alpha. A colour of 0.8 with
// alpha 0.5 over a background of 0.5 gives 0.4 + 0.25 = 0.65; if it glows, alpha is written as 0
// and the background stays whole, which gives 0.9.
void SpotPass::Add(
    const Vector4 (&corners)[4], const Vector2 (&places)[4], const Vector3& color, float alpha, bool glowing)
{
    // Two triangles share the edge between corners 1 and 2, so these must lie diagonally opposite
    // each other.
    for (const int corner : {0, 1, 2, 2, 1, 3})
        _spots.push_back(
            {corners[corner],
             places[corner],
             {ToByte(color.r * alpha), ToByte(color.g * alpha), ToByte(color.b * alpha),
              glowing ? uint8_t(0) : ToByte(alpha)}});
}

void SpotPass::AddLines(const WorldView& view, const World& world, Vector2 pixel)
{
    for (const Line& line : world.lines)
    {
        constexpr float nearest = 0.02f;
        Vector4 from = view.viewProjection * Vector4(line.from, 1), to = view.viewProjection * Vector4(line.to, 1);
        if (from.w < nearest && to.w < nearest)
            continue;
        // An end behind the eye has no place on the screen, so it moves along the line to where w
        // is 0.02. With w at -0.98 and 1.02 the share is 1 / 2, and -0.98 + 0.5 * 2 = 0.02.
        if (from.w < nearest)
            from = glm::mix(from, to, (nearest - from.w) / (to.w - from.w));
        else if (to.w < nearest)
            to = glm::mix(to, from, (nearest - to.w) / (from.w - to.w));
        // Measured in pixels, or the sides wouldn't be at right angles to the line in a picture
        // that isn't square.
        const Vector2 way = (Vector2(to) / to.w - Vector2(from) / from.w) / pixel;
        const float length = glm::length(way);
        // A line seen exactly end on has no direction, so it gets a fixed one instead of a
        // division by zero.
        const Vector2 side = (length > 0 ? Vector2(-way.y, way.x) / length : Vector2(0, 1)) * pixel * line.width * 0.5f;
        // The later division by w cancels this factor, so a line is equally wide on the screen at
        // both ends.
        const Vector4 atFrom(side * from.w, 0, 0), atTo(side * to.w, 0, 0);
        Add({from - atFrom, from + atFrom, to - atTo, to + atTo}, {{0, 0}, {0, 0}, {0, 0}, {0, 0}}, Rgb(line.color),
            line.color.a, false);
    }
}

namespace
{
// How bright a particle is there, as dust and splinters don't shine at night. Light comes to it from all sides.
Vector3 LightInAir(const WorldView& view, const World& world, const Vector3& place)
{
    const Vector3 above = Rgb(world.ambientSky), below = Rgb(world.ambientGround);
    Vector3 light = (above * above + below * below + view.sunColor) * 0.9f;
    for (const PointLight& lamp : world.lights)
    {
        const Vector3 way = lamp.position - place;
        // Also skips lamps with a range of 0, by which the fade would divide. Halfway to the range
        // the fade is 0.5, which leaves a quarter of the light.
        if (glm::dot(way, way) >= lamp.range * lamp.range)
            continue;
        const float fade = 1 - glm::length(way) / lamp.range;
        light += Rgb(lamp.color) * Rgb(lamp.color) * (lamp.intensity * fade * fade);
    }
    const Vector3 white((light.r + light.g + light.b) / 3);
    return glm::min(glm::sqrt(glm::mix(light, white, 0.5f)), Vector3(1));
}
} // namespace

void SpotPass::AddParticles(const WorldView& view, const World& world)
{
    const Matrix4& projection = world.camera.projection;
    const float fogLength = world.fog.end - world.fog.start;
    for (const Particle& particle : world.particles)
    {
        const Vector4 center = view.viewProjection * Vector4(particle.position, 1);
        if (center.w <= 0)
            continue;
        // Added to the centre before the division by w, so particles face the eye and shrink with
        // distance.
        const float x = projection[0][0] * particle.size * 0.5f, y = projection[1][1] * particle.size * 0.5f;
        const float away = glm::distance(particle.position, view.eye);
        const float fog = fogLength > 0 ? std::clamp((away - world.fog.start) / fogLength, 0.f, 1.f) : 0;
        const Vector3 own = Rgb(particle.color);
        // Fog blends into the colour of ordinary particles, but glowing ones lose alpha instead,
        // as adding the fog's colour to the picture would brighten it.
        const Vector3 color =
            particle.glowing ? own
                             : glm::mix(own * LightInAir(view, world, particle.position), Rgb(world.fog.color), fog);
        Add({center + Vector4(-x, -y, 0, 0), center + Vector4(-x, y, 0, 0), center + Vector4(x, -y, 0, 0),
             center + Vector4(x, y, 0, 0)},
            {{-1, -1}, {-1, 1}, {1, -1}, {1, 1}}, color,
            particle.color.a * view.sight.Thickness(particle) * (particle.glowing ? 1 - fog : 1), particle.glowing);
    }
}

void SpotPass::Draw(const WorldView& view, const World& world, Vector2 pixel)
{
    _spots.clear();
    AddLines(view, world, pixel);
    AddParticles(view, world);
    if (_spots.empty())
        return;
    _program.Use();
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // The winding of a line's triangles depends on which way it runs. Culling stays off
    // afterwards.
    glDisable(GL_CULL_FACE);
    glBindVertexArray(_array);
    glBindBuffer(GL_ARRAY_BUFFER, _buffer);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(_spots.size() * sizeof(Spot)), _spots.data(), GL_STREAM_DRAW);
    glDrawArrays(GL_TRIANGLES, 0, int(_spots.size()));
}

} // namespace Render
