/*
 * Finds nearest points and routes with the mesh's Detour query. FindNearest yields the pairs of
 * polygon and position that FindRoute takes as its ends. Both pass a visitor to queryPolygons,
 * which hands it the polygons around a point in batches. A search leaves its nodes in the query's
 * pool, where NearestReached looks them up, so no other search may run on that query in between.
 */
#include "engine/navigation/NavMeshQuestions.h"

#include "engine/navigation/NavMesh.h"

#include <DetourNavMeshQuery.h>
#include <DetourNode.h>

#include <limits>

// Polygon numbers are kept as plain unsigned and their arrays go straight to Detour, which would
// break if it were built with 64-bit references.
static_assert(std::is_same_v<dtPolyRef, unsigned>);

namespace
{
// The nearest point of the ground. As polygons are flat, their own heights could mislead to the wrong one.
class Nearest : public dtPolyQuery
{
public:
    Nearest(const NavMesh& mesh, const Vector3& from) : _mesh(mesh), _from(from) {}
    void process(const dtMeshTile*, dtPoly**, dtPolyRef* polygons, int count) override
    {
        for (int i = 0; i < count; ++i)
        {
            Vector3 point;
            _mesh.Query().closestPointOnPoly(polygons[i], &_from.x, &point.x, nullptr);
            const float x = point.x - _from.x, z = point.z - _from.z;
            // The flat distance can't exceed the full one, so this saves the height lookup. If the
            // best so far is 2 m away (4 squared), a polygon 3 m off along the ground (9) can't
            // win at any height.
            if (x * x + z * z >= _least)
                continue;
            point.y = _mesh.HeightAt(polygons[i], point);
            const float distance = x * x + z * z + (point.y - _from.y) * (point.y - _from.y);
            if (distance >= _least)
                continue;
            _least = distance;
            found = {polygons[i], point};
        }
    }
    MeshPoint found;

private:
    const NavMesh& _mesh;
    Vector3 _from;
    float _least = std::numeric_limits<float>::max();
};

// The nearest point to a target among the polygons that the last search reached.
class NearestReached : public dtPolyQuery
{
public:
    NearestReached(const NavMesh& mesh, const Vector3& target) : _mesh(mesh), _target(target) {}
    void process(const dtMeshTile*, dtPoly**, dtPolyRef* polygons, int count) override
    {
        for (int i = 0; i < count; ++i)
        {
            // The pool has a node for a polygon only if the last search came across it.
            if (!_mesh.Query().getNodePool()->findNode(polygons[i], 0))
                continue;
            Vector3 point;
            _mesh.Query().closestPointOnPoly(polygons[i], &_target.x, &point.x, nullptr);
            const Vector3 way = point - _target;
            if (glm::dot(way, way) >= _least)
                continue;
            _least = glm::dot(way, way);
            found = {polygons[i], point};
        }
    }
    MeshPoint found;

private:
    const NavMesh& _mesh;
    Vector3 _target;
    float _least = std::numeric_limits<float>::max();
};
} // namespace

float FlatDistance(const Vector3& a, const Vector3& b)
{
    const float x = a.x - b.x, z = a.z - b.z;
    return std::sqrt(x * x + z * z);
}

Vector3 ToVector(const float* point)
{
    return {point[0], point[1], point[2]};
}

MeshPoint FindNearest(const NavMesh& mesh, const Vector3& point, const Vector3& reach, const dtQueryFilter& filter)
{
    Nearest nearest(mesh, point);
    // Polygons are chosen by their bounding boxes, so the point found may lie somewhat outside the
    // reach. Callers with a strict limit must measure it themselves.
    mesh.Query().queryPolygons(&point.x, &reach.x, &filter, &nearest);
    return nearest.found;
}

MeshRoute FindRoute(const NavMesh& mesh, const MeshPoint& from, const MeshPoint& to, const dtQueryFilter& filter)
{
    MeshRoute route;
    const dtStatus status = mesh.Query().findPath(
        from.polygon, to.polygon, &from.position.x, &to.position.x, &filter, route.polygons.data(), &route.count,
        static_cast<int>(route.polygons.size()));
    // Read at once, since a second search would overwrite the pool.
    route.searched = mesh.Query().getNodePool()->getNodeCount();
    if (dtStatusFailed(status) || route.count == 0)
    {
        route.count = 0;
        return route;
    }
    const unsigned last = route.polygons[static_cast<std::size_t>(route.count - 1)];
    route.end = to.position;
    route.isComplete = last == to.polygon;
    // The route is cut when it has more than 256 polygons or the search ran out of nodes.
    route.isCut = dtStatusDetail(status, DT_BUFFER_TOO_SMALL) || dtStatusDetail(status, DT_OUT_OF_NODES);
    if (!route.isComplete && !route.isCut)
    {
        // The search prefers polygons whose middle is near the target, so it may end on the wrong side of a wall around
        // it.
        constexpr Vector3 around{8, 4, 8};
        NearestReached nearest(mesh, to.position);
        mesh.Query().queryPolygons(&to.position.x, &around.x, &filter, &nearest);
        // A second search is worthwhile only if it leads to another polygon than the first did.
        if (nearest.found.polygon && nearest.found.polygon != last)
        {
            nearest.found.position.y = mesh.HeightAt(nearest.found.polygon, nearest.found.position);
            const int searched = route.searched;
            route = FindRoute(mesh, from, nearest.found, filter);
            route.searched += searched;
            // The second search may well be complete, but only to its substitute target; the real
            // one is still out of reach.
            route.isComplete = false;
            return route;
        }
    }
    if (!route.isComplete)
    {
        // The end moves to the point of the last polygon that is closest to the target.
        mesh.Query().closestPointOnPoly(last, &to.position.x, &route.end.x, nullptr);
        route.end.y = mesh.HeightAt(last, route.end);
    }
    return route;
}
