#pragma once

#include "engine/math/Vectors.h"

#include <vector>

namespace Render
{
struct Line;
}

// Draws guide lines over the world for designers: the edges of zones, ranges and the like. They show only while
// Drawing::showsGizmos is set. All places are in the world.
class Gizmos
{
public:
    explicit Gizmos(std::vector<Render::Line>& lines) : _lines(lines) {}

    Color color{1, 1, 1, 1};

    void DrawLine(const Vector3& from, const Vector3& to);
    void DrawWireCube(const Vector3& center, const Quaternion& rotation, const Vector3& size);
    void DrawWireSphere(const Vector3& center, const Quaternion& rotation, float radius);
    // Upright without a rotation. The height is the whole length, ends included.
    void DrawWireCapsule(const Vector3& center, const Quaternion& rotation, float radius, float height);

private:
    // Starts at center + x and turns towards center + y.
    void DrawArc(const Vector3& center, const Vector3& x, const Vector3& y, float degrees);

    std::vector<Render::Line>& _lines;
};

// Components derive from it to draw guide lines.
class IDrawsGizmos
{
public:
    virtual ~IDrawsGizmos() = default;
    virtual void OnDrawGizmos(Gizmos& gizmos) = 0;
};
