#pragma once

#include "engine/scene/Component.h"

class Camera;
class Collider;
class MeshRenderer;

namespace Game
{
// Walls of a room that nobody looks into from outside. Where they hide the player or cover the view, all of them vanish
// together, except for a faint shape. A door can open the room for good; then its walls fade as others do, and its
// things can be taken.
class ClosedRoom : public Component
{
public:
    void SetOpen(bool isOpen);

    void Awake() override;
    void LateUpdate() override;
    void Describe(Fields& fields) override;

private:
    bool IsInTheWay(const Camera& camera) const;

    Ref<GameObject> _look;                  // the part that vanishes; none: the whole object
    std::vector<Ref<MeshRenderer>> _others; // walls that vanish with it, but aren't its children
    Ref<GameObject> _effects;               // the parent of fire and smoke, which come and go
    std::vector<Ref<MeshRenderer>> _walls;
    std::vector<Ref<Collider>> _solid;  // the colliders of its walls
    std::vector<Ref<Collider>> _things; // things inside, out of reach until it is open: hands reach through walls
    bool _isOpen = false;
    float _vanished = 0;     // 0..1
    double _comesBackAt = 0; // the earliest time
};
} // namespace Game
