/*
 * Picks the lamps that matter most to a view and prepares them for the shader. Choose weighs each
 * lamp, sorts them and stores the strongest in _all. Reaching and Pick work on that selection: bit
 * i of a mask means entry i of _all, so a mask is valid only until the next Choose.
 */
#include "engine/render/Lamps.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>

namespace Render
{
namespace
{
constexpr float faintest = 0.004f; // no eye sees less light than this
constexpr float full = 1.5f;       // a lamp shines fully if it is this many times as strong as those left out

Vector3 Light(const PointLight& lamp)
{
    // Squaring approximates the step from display colour to linear light: 0.5 becomes 0.25.
    const Vector3 color(lamp.color.r, lamp.color.g, lamp.color.b);
    return color * color * lamp.intensity;
}

// How much a lamp matters to a view: the strongest light that it throws on anything in it, less what the fog takes, and
// less for a small spot in the distance.
float StrengthOf(const PointLight& lamp, const Fog& fog, const Frustum& view, const Vector3& eye)
{
    if (lamp.range <= 0 || lamp.intensity <= 0)
        return 0;
    // 1 for a lamp inside the view, falling to 0 when it is a whole range outside and its light no
    // longer gets in.
    const float near = std::max(1 - view.Outside(lamp.position) / lamp.range, 0.f);
    const float away = glm::distance(lamp.position, eye), size = std::min(lamp.range / std::max(away, 1e-3f), 1.f);
    const float length = fog.end - fog.start;
    const float mist = length > 0 ? std::clamp((away - lamp.range - fog.start) / length, 0.f, 1.f) : 0;
    const Vector3 light = Light(lamp);
    const float share = near * size * (1 - mist);
    return share * share * std::max({light.r, light.g, light.b});
}
} // namespace

Frustum::Frustum(const Matrix4& viewProjection)
{
    const Matrix4 rows = glm::transpose(viewProjection);
    for (int i = 0; i < 6; ++i)
    {
        // Each row x, y and z gives two planes, w + row and w - row. Dividing by the length of the
        // normal turns the plane equation into a distance.
        const Vector4 plane = rows[3] + rows[i / 2] * (i % 2 ? -1.f : 1.f);
        planes[i] = plane / std::max(glm::length(Vector3(plane)), 1e-12f);
    }
}

bool Frustum::Touches(const Vector3& center, float radius) const
{
    for (const Vector4& plane : planes)
        if (glm::dot(Vector3(plane), center) + plane.w < -radius)
            return false;
    return true;
}

float Frustum::Outside(const Vector3& point) const
{
    float outside = 0;
    for (const Vector4& plane : planes)
        outside = std::max(outside, -glm::dot(Vector3(plane), point) - plane.w);
    return outside;
}

void Lamps::Choose(std::span<const PointLight> lamps, const Fog& fog, const Matrix4& viewProjection, const Vector3& eye)
{
    const Frustum view(viewProjection);
    // These pointers lead into the caller's span and are used only during this call.
    _seen.clear();
    for (const PointLight& lamp : lamps)
        if (const float strength = StrengthOf(lamp, fog, view, eye); strength > faintest)
            _seen.push_back({&lamp, strength});
    std::sort(_seen.begin(), _seen.end(), [](const Seen& a, const Seen& b) { return a.strength > b.strength; });
    _all.count = int(std::min(_seen.size(), most));
    // Strongest first, so entry `most` is the strongest lamp left out.
    const float leftOut = _seen.size() > most ? _seen[most].strength : faintest;
    for (size_t i = 0; i < size_t(_all.count); ++i)
    {
        const PointLight& lamp = *_seen[i].lamp;
        // Fades a lamp in as it rises above those left out. With leftOut 0.1, a strength of 0.12
        // gives (1.2 - 1) / 0.5 = 0.4, and 0.15 or more gives 1.
        const float share = std::min((_seen[i].strength / leftOut - 1) / (full - 1), 1.f);
        // The range is above 0 here, since StrengthOf gives other lamps 0.
        _all.places[i] = Vector4(lamp.position, 1 / lamp.range);
        _all.colors[i] = Light(lamp) * share;
    }
}

uint32_t Lamps::Reaching(const Bounds& box) const
{
    uint32_t reaching = 0;
    for (size_t i = 0; i < size_t(_all.count); ++i)
    {
        // The way from the box to the lamp, 0 along each axis on which the lamp lies within the
        // box.
        const Vector3 way = glm::max(glm::abs(Vector3(_all.places[i]) - box.center) - box.extents, 0.f);
        reaching |= uint32_t(glm::length(way) * _all.places[i].w < 1) << i;
    }
    return reaching;
}

Lamps::Lit Lamps::Pick(uint32_t lamps) const
{
    Lit picked;
    for (size_t i = 0; i < size_t(_all.count); ++i)
        if (lamps >> i & 1)
        {
            picked.places[size_t(picked.count)] = _all.places[i];
            picked.colors[size_t(picked.count++)] = _all.colors[i];
        }
    return picked;
}

} // namespace Render
