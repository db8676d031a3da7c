#pragma once

#include "base/framework/BuildManager.h"
#include "base/framework/SocketBehaviour.h"

struct RaycastHit;

// What kind of part one is, and which others stand around a place.
namespace Framewright::Runtimes
{
constexpr float wallHeight = 2.8f; // metres
constexpr float storey = 4;        // metres above the player's feet; places there are upstairs

bool IsFloor(const PartBehaviour& part);     // a foundation, a ceiling or a roof
bool IsSloped(const PartBehaviour& part);    // a roof rather than a ceiling
bool IsFlatFloor(const PartBehaviour& part); // one to stand on
bool NeedsWall(const PartBehaviour& part);   // a ceiling, a roof or a gable

struct PartPlace
{
    Vector3 position;
    Quaternion rotation;
    Vector3 middle; // of its MeshBounds
};
PartPlace PlaceAt(const SocketBehaviour& socket, const PartBehaviour& part); // the socket must accept such parts

Ref<PartBehaviour> PartAt(const RaycastHit& hit); // to which the collider belongs that was hit, or none
Ref<PartBehaviour> FindWall(const Vector3& place, float near = 0.1f);
Ref<PartBehaviour> FindStairsBelow(const Vector3& ceiling);
Ref<PartBehaviour> FindCeilingOver(const Vector3& floor);
bool CarriesWall(const PartBehaviour& part); // it is a wall with another one on it

int CountFloorsBeside(const SocketBehaviour& socket); // at whose edge it lies, without its own part
// Whether a floor lies below the place, at most so many metres: by itself, a storey below a ceiling or roof.
bool IsOverFloor(const Vector3& place, float highest = 4.5f);

// Whether any of the sockets of parts in the box is meant.
template <class IsMeant>
bool IsAnySocketNear(const Bounds& box, IsMeant isMeant)
{
    return std::ranges::any_of(
        BuildManager::Instance()->PartsNear(box), [&](const Ref<PartBehaviour>& part)
        { return std::ranges::any_of(part->Sockets(), [&](const auto& socket) { return isMeant(*socket); }); });
}

// How far away a wall would close the last opening between two others, if the sight passes through there. An opening
// between two rooms is none.
std::optional<float> DistanceToGap(const PartBehaviour& wall, const PartPlace& place, const Ray& sight);
} // namespace Framewright::Runtimes
