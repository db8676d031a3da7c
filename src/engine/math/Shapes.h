#pragma once

#include "engine/math/Vectors.h"

// A line that starts at a point and runs on in a direction.
struct Ray
{
    Vector3 origin{0, 0, 0};
    Vector3 direction{0, 0, 1}; // must have unit length wherever distances matter

    Vector3 At(float distance) const { return origin + direction * distance; }
};

// A box along the axes, given by its centre and half its size.
struct Bounds
{
    Vector3 center{0, 0, 0};
    Vector3 extents{0, 0, 0};

    static Bounds FromMinMax(const Vector3& min, const Vector3& max)
    {
        return {(min + max) * 0.5f, (max - min) * 0.5f};
    }

    Vector3 Min() const { return center - extents; }
    Vector3 Max() const { return center + extents; }
    Vector3 Size() const { return extents * 2.0f; }

    void Encapsulate(const Vector3& point);
    void Encapsulate(const Bounds& other);
    bool Contains(const Vector3& point) const;
    bool Intersects(const Bounds& other) const;

    friend bool operator==(const Bounds&, const Bounds&) = default;
};

// A flat rectangle, given by its lower corner and its size.
struct Rect
{
    float x = 0, y = 0, width = 0, height = 0;

    Vector2 Min() const { return {x, y}; }
    Vector2 Max() const { return {x + width, y + height}; }
    Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    Vector2 Size() const { return {width, height}; }
    // The lower edges belong to the rectangle, the upper ones to its neighbour.
    bool Contains(const Vector2& point) const
    {
        return point.x >= x && point.y >= y && point.x < x + width && point.y < y + height;
    }
    bool Overlaps(const Rect& other) const
    {
        return x < other.x + other.width && other.x < x + width && y < other.y + other.height && other.y < y + height;
    }

    friend bool operator==(const Rect&, const Rect&) = default;
};
