#pragma once

#include "engine/input/WindowEvents.h"
#include "engine/math/Vectors.h"

#include <optional>
#include <string>

namespace Game
{
// Hands that find their way: they turn to a place and walk there with the keys and the mouse, as a player does.
class ScriptedWalk
{
public:
    struct Target
    {
        std::string name;    // an object's, or "marker" for the nearest of those that lead the player
        Vector2 place{0, 0}; // east and north, if there is no name
        bool isHit = false;  // with what is in hand, until it is gone
        double seconds = 60; // for which it is tried
    };
    explicit ScriptedWalk(Target target) : _target(std::move(target)) {}

    // Pushes what is to happen in this frame. False when it is over.
    bool Step(double seconds);

private:
    std::optional<Vector3> FindPlace();
    Vector3 NextCorner(const Vector3& from, const Vector3& to);
    void Face(const Vector3& place, bool isLooking) const;
    void Hold(Key key, bool isHeld, bool& wasHeld) const;
    void Hit();
    void LetGo();

    Target _target;
    double _time = 0, _goneSince = 0, _triedAt = 0, _arrivedAt = 0, _tappedAt = 0;
    int _kind = -1; // of the marker
    Vector3 _stuckAt{0, 0, 0};
    bool _walks = false, _jumps = false, _isPressed = false;
};
} // namespace Game
