/*
 * Moves the place that a Detour path corridor holds and judges the result by where it ended up.
 * StepTo makes an ordinary step and repeats it with a changed target if it landed too far away.
 * StepOver instead cuts off the start of the path and puts the agent into a later polygon. Both
 * work on the corridor in place and keep no state.
 */
#include "engine/navigation/NavMeshGaps.h"

#include "engine/math/Math.h"
#include "engine/navigation/NavMesh.h"
#include "engine/navigation/NavMeshQuestions.h"

#include <DetourCommon.h>
#include <DetourNavMesh.h>
#include <DetourNavMeshQuery.h>
#include <DetourPathCorridor.h>

void StepTo(dtPathCorridor& corridor, const NavMesh& mesh, const dtQueryFilter& filter, Vector3 target)
{
    constexpr float gap = 0.01f;
    constexpr int tries = 4;
    const Vector3 here = ToVector(corridor.getPos()), way = target - here;
    // A step of 0.1 m may end up to 0.3 m away, as 8 * 0.01 + 0.01 = 0.09.
    const float farthest = 8 * (way.x * way.x + way.z * way.z) + 0.01f; // squared; a step along a wall may be longer
    corridor.movePosition(&target.x, &mesh.Query(), &filter);
    const auto isAstray = [&]
    {
        const Vector3 made = ToVector(corridor.getPos()) - here;
        return made.x * made.x + made.z * made.z > farthest;
    };
    // Four tries aim 1 cm further each; if the last is still astray, the agent is sent back to
    // where it began.
    for (int i = 0; i <= tries && isAstray(); ++i)
    {
        target = i < tries ? target + Math::Normalize(way * Vector3(1, 0, 1)) * gap : here;
        corridor.movePosition(&target.x, &mesh.Query(), &filter);
    }
}

bool StepOver(dtPathCorridor& corridor, const NavMesh& mesh)
{
    constexpr int ahead = 5; // polygons
    constexpr float gap = 0.1f, inside = 0.02f, storey = 1;
    const Vector3 here = ToVector(corridor.getPos()), target = ToVector(corridor.getTarget());
    const int length = corridor.getPathCount();
    // A copy, as reset() overwrites the corridor's own path.
    const std::vector<dtPolyRef> path(corridor.getPath(), corridor.getPath() + length);
    for (int i = std::min(ahead, length - 1); i >= 0; --i)
    {
        const dtPolyRef next = path[static_cast<std::size_t>(i)];
        const dtMeshTile* tile = nullptr;
        const dtPoly* polygon = nullptr;
        Vector3 entry, middle;
        if (dtStatusFailed(mesh.Query().closestPointOnPoly(next, &here.x, &entry.x, nullptr)) ||
            FlatDistance(entry, here) > gap || std::abs(entry.y - here.y) > storey)
            continue;
        mesh.Query().getAttachedNavMesh()->getTileAndPolyByRefUnsafe(next, &tile, &polygon);
        dtCalcPolyCenter(&middle.x, polygon->verts, polygon->vertCount, tile->verts);
        entry += Math::ClampMagnitude(middle - entry, inside);
        corridor.reset(next, &entry.x);
        // Of 8 polygons, i = 3 leaves 5. The target is given again because reset() has moved it to
        // the entry.
        corridor.setCorridor(&target.x, &path[static_cast<std::size_t>(i)], length - i);
        return true;
    }
    return false;
}
