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

// Fits the preview of a piece to what is around it: it stands straight at a wall, clear of it, and may lie along a
// slope. Made anew for each frame.
class PieceFitter
{
public:
    // The masks say on which layers there is ground to stand on, and on which there are things that are in the way.
    PieceFitter(BuildingPiece& piece, int ground, int blockers);

    // Whether the aim ends at a flat wall, before which the piece can stand.
    bool FindWallAhead(const Ray& aim, RaycastHit& wall, float reach) const;
    void Fit() const;
    // Whether it stands before a palisade like itself, not beside it.
    bool IsBeforeItsOwnKind() const;
    // The doorway that the aim rests on, with the wall around it, or through which the way to the piece leads, or else
    // one in view without a door, or none; and how a gate fills it.
    Ref<NavMeshObstacle> FindDoorway(const Ray& aim, float reach) const;
    void Fill(const NavMeshObstacle& doorway) const;
    // Whether a gate stands before a wall of a house, where it shuts nothing. In a row of palisades it does.
    bool IsBesideDoorway() const;

private:
    Ref<NavMeshObstacle> FindOpenDoorway(const Ray& aim) const;
    bool FindWall(const Ray& ahead, RaycastHit& wall, float reach) const;
    bool IsSameKind(const Collider& other) const;
    std::optional<Vector3> FindFlatWall(const Ray& ahead, float reach) const;
    void TurnToWall() const;
    void KeepOffWalls() const;
    Ref<BuildingPiece> Neighbour(const Collider& other) const;
    bool IsBefore(const BuildingPiece& next) const;
    bool JoinRow() const;
    void LeanOnSlope() const;

    BuildingPiece& _piece;
    Transform& _place;
    int _ground, _blockers;
};
} // namespace Sundrift::Building
