#pragma once

#include "base/framework/Box.h"

class Transform;

namespace Sundrift::Building
{
class BuildingPiece;

// The room of a house in which the player stands, or into which he looks through a doorway, as far as he sees it. The
// camera often looks into it from outside, through its roof and walls, which give way.
class Room
{
public:
    // None outdoors, nor where a whole side is open. Walls are on one of these layers.
    static std::optional<Room> MeantBy(const Transform& player, int walls);

    // The place on its floor that the player sees in the middle of the view, or the nearest one at its walls. None if
    // he looks out where a wall is missing.
    std::optional<Vector3> FloorUnder(const Ray& view) const;
    // Moves a thing off the walls that it reaches into, also out of corners and doorways. The box is around it.
    void KeepInside(Transform& thing, const Box& box) const;
    // Moves a piece to the nearest place where nothing on these layers is in its way, if there is one. One of its own
    // kind stays in its way, as the second of two quick clicks must put nothing down.
    void KeepOffOthers(const BuildingPiece& piece, int blockers) const;

private:
    static std::optional<Room> Around(const Vector3& place, int walls);
    static std::optional<Room> BehindDoorway(const Transform& player, int walls);
    Room(const Vector3& middle, float floor, int walls) : _middle(middle), _floor(floor), _walls(walls) {}

    float FirstAhead(const Ray& view) const;
    // How far a place is beyond the walls that the player sees, or 0.
    float Beyond(const Vector3& place) const;
    std::optional<Vector3> FloorAt(const Vector3& place) const;
    // The place that somebody reaches who walks there from the player and slides along walls.
    Vector3 WalkTowards(const Vector3& place) const;

    Vector3 _middle; // above the player, or the threshold that he looks across, where no door or window opens the walls
    float _floor;    // its height
    int _walls;
};
} // namespace Sundrift::Building
