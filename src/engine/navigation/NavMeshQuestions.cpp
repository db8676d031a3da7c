#include "engine/navigation/NavMeshQuestions.h"

#include "engine/navigation/NavMesh.h"

#include <DetourNavMeshQuery.h>
#include <DetourNode.h>

static_assert(std::is_same_v<dtPolyRef, unsigned>);

MeshPoint FindNearest(const NavMesh& mesh, const Vector3& point, const Vector3& reach)
{
    MeshPoint nearest;
    mesh.Query().findNearestPoly(&point.x, &reach.x, &mesh.Filter(), &nearest.polygon, &nearest.position.x);
    if (nearest.polygon)
        nearest.position.y = mesh.HeightAt(nearest.polygon, nearest.position);
    return nearest;
}

MeshRoute FindRoute(const NavMesh& mesh, const MeshPoint& from, const MeshPoint& to)
{
    MeshRoute route;
    const dtStatus status = mesh.Query().findPath(
        from.polygon, to.polygon, &from.position.x, &to.position.x, &mesh.Filter(), route.polygons.data(), &route.count,
        static_cast<int>(route.polygons.size()));
    route.searched = mesh.Query().getNodePool()->getNodeCount();
    if (dtStatusFailed(status) || route.count == 0)
    {
        route.count = 0;
        return route;
    }
    const unsigned last = route.polygons[static_cast<std::size_t>(route.count - 1)];
    route.end = to.position;
    route.isComplete = last == to.polygon;
    route.isCut = dtStatusDetail(status, DT_BUFFER_TOO_SMALL) || dtStatusDetail(status, DT_OUT_OF_NODES);
    if (!route.isComplete)
    {
        mesh.Query().closestPointOnPoly(last, &to.position.x, &route.end.x, nullptr);
        route.end.y = mesh.HeightAt(last, route.end);
    }
    return route;
}
