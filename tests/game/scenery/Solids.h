#pragma once

#include "engine/math/Shapes.h"
#include "engine/render/Picture.h"

// The pieces of which visible things are made, each convex and of one colour. Finds those that hang in the air, and
// faces in one plane, of which now one is seen and now the other.
class Solids
{
public:
    struct Fault
    {
        std::size_t thing = 0, other = 0; // the same for a fault within one thing
        Vector3 place;
    };
    // Whether a place is in the ground, or this close to it.
    using Ground = std::function<bool(const Vector3& place, float gap)>;

    // The corners of a small flat area, kept without memory of their own: thousands are made.
    class Polygon
    {
    public:
        std::size_t Count() const { return _count; }
        const Vector3& operator[](std::size_t i) const { return _corners[i]; }
        void Add(const Vector3& corner) { _corners.at(_count++) = corner; }

    private:
        std::array<Vector3, 9> _corners;
        std::size_t _count = 0;
    };

    // What stands around also carries and hides these pieces.
    explicit Solids(Ground isInGround, const Solids* around = nullptr)
        : _isInGround(std::move(isInGround)),
          _around(around)
    {
    }
    void Add(const Render::MeshData& piece, std::size_t thing);

    // One for each group of pieces that touch each other, but neither the ground nor anything that it carries.
    std::vector<Fault> FindFloating() const;
    std::vector<Fault> FindFlickering() const;

private:
    struct Area
    {
        Polygon outline;
        Vector3 normal;
    };
    struct Face
    {
        std::array<Vector3, 3> corners;
        Vector3 normal;
        float distance = 0; // from the origin, along the normal
    };
    struct Piece
    {
        std::vector<Vector3> corners;
        std::vector<Face> faces;
        Vector3 low, high;
        Color color;
        std::size_t thing = 0;

        bool IsNear(const Piece& other, float gap) const;
        bool Holds(const Vector3& place) const;
    };

    static bool Touch(const Piece& a, const Piece& b);
    // Visits all pairs that may be this close to each other.
    void ForEachPair(float gap, const std::function<void(std::size_t, std::size_t)>& visit) const;
    // The areas in which faces of both lie in one plane and look the same way.
    static std::vector<Area> SharedAreas(const Piece& a, const Piece& b);

    Ground _isInGround;
    const Solids* _around;
    std::vector<Piece> _pieces;
};
