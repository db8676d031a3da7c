#pragma once

#include "engine/math/Shapes.h"
#include "engine/render/Picture.h"

#include <array>
#include <span>

namespace Render
{

// The six planes around the space that a matrix shows, pointing inwards.
struct Frustum
{
    Vector4 planes[6];

    explicit Frustum(const Matrix4& viewProjection);

    bool Touches(const Vector3& center, float radius) const;
    // How far a point is outside, in metres; less near an edge. 0 inside.
    float Outside(const Vector3& point) const;
};

// The lamps that light what a view shows. Their light rises and falls smoothly as the eye turns and moves: one that is
// left out has faded before.
class Lamps
{
public:
    static constexpr size_t most = 24;

    // In the form that the shader needs.
    struct Lit
    {
        std::array<Vector4, most> places; // w = 1 / range
        std::array<Vector3, most> colors; // linear
        int count = 0;
    };

    void Choose(std::span<const PointLight> lamps, const Fog& fog, const Matrix4& viewProjection, const Vector3& eye);
    // A bit for each lamp whose light reaches into the box.
    uint32_t Reaching(const Bounds& box) const;
    Lit Pick(uint32_t lamps) const;

private:
    struct Seen
    {
        const PointLight* lamp;
        float strength;
    };
    std::vector<Seen> _seen;
    Lit _all;
};

} // namespace Render
