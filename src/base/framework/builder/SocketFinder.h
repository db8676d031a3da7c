#pragma once

#include "base/framework/builder/SocketOffers.h"
#include "engine/math/Shapes.h"

namespace Framewright::Runtimes
{
// Finds the socket that the player means for a part: mostly the one nearest to the dot. Whoever puts part after part
// without looking elsewhere means to close the walls around his floor and the ceiling over his room first.
class SocketFinder
{
public:
    SocketFinder(const SocketOffers& offers, const Ref<SocketBehaviour>& last) : _offers(offers), _last(last) {}

    // Each returns none if there is no such socket.
    Ref<SocketBehaviour> Find() const;
    // At the part that the ray meets, however far aside the socket is.
    Ref<SocketBehaviour> FindOnLine(const Ray& ray, float reach) const;
    // For the ceiling of the room in which the player stands, wherever he looks.
    Ref<SocketBehaviour> FindAboveHead() const;
    // For a floor that would leave a gap to another one, too narrow for a third.
    Ref<SocketBehaviour> FindBesideFloor(const Vector3& place) const;

private:
    Ref<SocketBehaviour> FindWithin(float reach) const;
    Ref<SocketBehaviour> FindUnderFeet(float reach) const;
    // For a wall at the floor that the dot is on, or instead of one between two rooms: an outer edge in reach, though
    // he looks past it.
    Ref<SocketBehaviour> FindOpenEdge(const Ref<SocketBehaviour>& instead) const;
    // For a gable, if the wall that the dot is on has one already: on another wall of the house in the picture.
    Ref<SocketBehaviour> FindOpenSide() const;
    // For a ceiling, while the player stands in the house: over another room in the picture.
    Ref<SocketBehaviour> FindOpenRoom() const;
    Ref<SocketBehaviour> FindLeast(const std::vector<Ref<PartBehaviour>>& parts, auto effort) const;
    float DegreesPerMetre() const;
    float DegreesFromEdge(const Transform& edge) const;
    float DegreesAside(const SocketBehaviour& socket, bool isFloorAtDot) const;
    float DegreesAsideOfWall(const SocketBehaviour& socket, bool isFloorAtDot) const;
    bool IsOverTheDot(const SocketBehaviour& socket, float top) const;
    bool IsOpenElsewhere(const SocketBehaviour& place) const;

    const SocketOffers& _offers;
    const PartBehaviour& _part = _offers.part;
    const BuilderSight& _sight = _offers.sight;
    const Ref<SocketBehaviour>& _last; // that was found in the frame before
};
} // namespace Framewright::Runtimes
