#pragma once

#include "engine/math/Shapes.h"
#include "engine/object/Object.h"

class Collider;
class NavMeshObstacle;
class Transform;
struct RaycastHit;

namespace Sundrift::Building
{
class BuildingPiece;

// The way that a wall faces.
Vector3 Flat(const Vector3& normal);

// Fits the preview of a piece to what is around it: fences go on from their ends, other things stand straight at a
// wall, clear of it, and may lie along a slope. Made anew for each frame.
class PieceFitter
{
public:
    // The masks say on which layers there is ground to stand on, and on which there are things that are in the way.
    PieceFitter(BuildingPiece& piece, int ground, int blockers);

    // Whether the aim ends at a flat wall, before which the piece can stand.
    bool FindWallAhead(const Ray& aim, RaycastHit& wall, float reach) const;
    void Fit() const;
    Vector3 FreeRoom() const; // around the middle of its bounds: half the size of the box in which nothing may be
    // The doorway without a door that the aim is nearest to, or none; and how a gate fills it.
    Ref<NavMeshObstacle> FindDoorway(const Ray& aim) const;
    void Fill(const NavMeshObstacle& doorway) const;

private:
    bool FindWall(const Ray& ahead, RaycastHit& wall, float reach) const;
    bool IsSameKind(const Collider& other) const;
    std::optional<Vector3> FindFlatWall(const Ray& ahead, float reach) const;
    void JoinFence() const;
    void TurnToWall() const;
    void KeepOffWalls() const;
    void PutOnGround() const;
    void LeanOnSlope() const;

    BuildingPiece& _piece;
    Transform& _place;
    int _ground, _blockers;
};
} // namespace Sundrift::Building
