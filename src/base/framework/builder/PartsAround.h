#pragma once

#include "engine/math/Vectors.h"
#include "engine/object/Object.h"

// What kind of part one is, and which others stand around a place.
namespace Framewright::Runtimes
{
class PartBehaviour;
class SocketBehaviour;

constexpr float wallHeight = 2.8f; // metres

bool IsFloor(const PartBehaviour& part);  // a foundation, a ceiling or a roof
bool IsSloped(const PartBehaviour& part); // a roof rather than a ceiling

struct PartPlace
{
    Vector3 position;
    Quaternion rotation;
    Vector3 middle; // of its MeshBounds
};
PartPlace PlaceAt(const SocketBehaviour& socket, const PartBehaviour& part); // the socket must accept such parts

// Each returns a part, or none.
Ref<PartBehaviour> FindWall(const Vector3& place);
Ref<PartBehaviour> FindStairsBelow(const Vector3& ceiling);
Ref<PartBehaviour> FindCeilingOver(const Vector3& floor);
Ref<PartBehaviour> FindFloorAt(const Vector3& place);

bool IsOverFloor(const Vector3& place, float highest = 4.5f); // so many metres; else by less than two storeys
} // namespace Framewright::Runtimes
