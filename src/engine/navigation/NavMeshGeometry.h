#pragma once

#include "engine/math/Vectors.h"

#include <span>
#include <vector>

// The shapes that stand still in the world, from which the navigation mesh is built: triangles to walk on or bump into,
// and convex solids, which have no walkable inside.
class NavMeshGeometry
{
public:
    // Agents walk on the side from which a triangle's corners run like (0,0,0), (0,0,1), (1,0,0) seen from above.
    void AddTriangles(std::span<const Vector3> vertices, std::span<const int> indices, const Matrix4& toWorld);
    void AddBox(const Vector3& center, const Vector3& halfExtents, const Matrix4& toWorld);
    // Makes a way onto a box from ground that lies up to `rise` lower: a gentle bank all around it.
    void AddBank(const Vector3& center, const Vector3& halfExtents, float rise, const Matrix4& toWorld);
    // The cylinder stands upright in its own space.
    void AddCylinder(const Vector3& center, float radius, float halfHeight, const Matrix4& toWorld);
    void AddConvex(std::span<const Vector3> vertices, std::span<const int> indices, const Matrix4& toWorld);
    // Makes all triangles the roof of a cave, which nobody can get onto, nor onto anything above it.
    void MakeRoof() { _isRoof = true; }

    struct Solid // a range of indices
    {
        std::size_t first;
        std::size_t end;
        bool isBank = false; // only fills up the ground below its top
        friend bool operator==(const Solid&, const Solid&) = default;
    };
    friend bool operator==(const NavMeshGeometry&, const NavMeshGeometry&) = default;
    const std::vector<Vector3>& Vertices() const { return _vertices; }
    const std::vector<int>& Indices() const { return _indices; }
    const std::vector<Solid>& Solids() const { return _solids; } // in the order they were added
    bool IsRoof() const { return _isRoof; }

private:
    void AddPrism(std::span<const Vector3> bottom, std::span<const Vector3> top, const Matrix4& toWorld);

    std::vector<Vector3> _vertices;
    std::vector<int> _indices;
    std::vector<Solid> _solids;
    bool _isRoof = false;
};
