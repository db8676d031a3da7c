#pragma once

#include "engine/math/Vectors.h"

#include <vector>

namespace Render
{
struct Line;
}

// Draws guide lines over the world for those who build it: the edges of zones, ranges and the like. Seen only while
// Drawing::showsGizmos is set. All places are of the world.
class Gizmos
{
public:
    explicit Gizmos(std::vector<Render::Line>& lines) : _lines(lines) {}

    Color color{1, 1, 1, 1};

    void DrawLine(const Vector3& from, const Vector3& to);
    void DrawWireCube(const Vector3& center, const Quaternion& rotation, const Vector3& size);
    void DrawWireSphere(const Vector3& center, const Quaternion& rotation, float radius);
    // Upright where the rotation is none. The height is the whole length, ends included.
    void DrawWireCapsule(const Vector3& center, const Quaternion& rotation, float radius, float height);

private:
    // Through center + x, then center + y, and on.
    void DrawArc(const Vector3& center, const Vector3& x, const Vector3& y, float degrees);

    std::vector<Render::Line>& _lines;
};

// What a component derives from to draw guide lines.
class IDrawsGizmos
{
public:
    virtual ~IDrawsGizmos() = default;
    virtual void OnDrawGizmos(Gizmos& gizmos) = 0;
};
