/*
 * Breaks wire shapes down into straight lines and appends them to the list that the constructor
 * was given. Curves pass through DrawArc, and whatever is drawn ends in DrawLine. A line keeps the
 * color set at that moment, so set the color before drawing a shape.
 */
#include "engine/render/Gizmos.h"

#include "engine/render/Picture.h"

void Gizmos::DrawLine(const Vector3& from, const Vector3& to)
{
    _lines.push_back({from, to, color});
}

void Gizmos::DrawWireCube(const Vector3& center, const Quaternion& rotation, const Vector3& size)
{
    // The bits of i pick the sides: corner 5 (binary 101) lies at +x, -y, +z.
    const auto corner = [&](int i)
    { return center + rotation * (size * Vector3(i & 1 ? 0.5f : -0.5f, i & 2 ? 0.5f : -0.5f, i & 4 ? 0.5f : -0.5f)); };
    // An edge joins two corners that differ in one bit. Starting only where that bit is clear
    // draws the 12 edges once each.
    for (int i = 0; i < 8; ++i)
        for (const int axis : {1, 2, 4})
            if (!(i & axis))
                DrawLine(corner(i), corner(i | axis));
}

void Gizmos::DrawWireSphere(const Vector3& center, const Quaternion& rotation, float radius)
{
    const Vector3 x = rotation * Vector3(radius, 0, 0), y = rotation * Vector3(0, radius, 0),
                  z = rotation * Vector3(0, 0, radius);
    DrawArc(center, x, y, 360);
    DrawArc(center, y, z, 360);
    DrawArc(center, z, x, 360);
}

void Gizmos::DrawWireCapsule(const Vector3& center, const Quaternion& rotation, float radius, float height)
{
    const Vector3 x = rotation * Vector3(radius, 0, 0), y = rotation * Vector3(0, radius, 0),
                  z = rotation * Vector3(0, 0, radius);
    // Height 2 and radius 0.5 put the ends 0.5 from the center; below two radii it stays a sphere.
    const Vector3 toEnd = rotation * Vector3(0, std::max(height / 2 - radius, 0.0f), 0);
    for (const float end : {1.0f, -1.0f})
    {
        DrawArc(center + toEnd * end, x, z, 360);
        DrawArc(center + toEnd * end, x, y * end, 180);
        DrawArc(center + toEnd * end, z, y * end, 180);
    }
    for (const Vector3& side : {x, -x, z, -z})
        DrawLine(center + side - toEnd, center + side + toEnd);
}

void Gizmos::DrawArc(const Vector3& center, const Vector3& x, const Vector3& y, float degrees)
{
    constexpr float step = 15;
    Vector3 last = center + x;
    // Degrees must be a multiple of 15, or the arc stops short.
    for (float angle = step; angle <= degrees; angle += step)
    {
        const float radians = glm::radians(angle);
        const Vector3 next = center + x * std::cos(radians) + y * std::sin(radians);
        DrawLine(last, next);
        last = next;
    }
}
