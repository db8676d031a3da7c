#pragma once

#include "engine/scene/Component.h"

class Camera;
class Collider;
class MeshRenderer;

namespace Game
{
// Walls that nobody looks into from outside: where they hide the player or cover the view they vanish as a whole. A
// door can open them for good; from then on they fade as others do, and only then is anything taken out of them.
class ClosedRoom : public Component
{
public:
    void SetOpen(bool isOpen);

    void Awake() override;
    void LateUpdate() override;
    void Describe(Fields& fields) override;

private:
    bool IsInTheWay(const Camera& camera) const;

    Ref<GameObject> _look;                  // all that vanishes, if not all of it does
    std::vector<Ref<MeshRenderer>> _others; // that belong to it, and aren't below it
    Ref<GameObject> _effects;               // fire and smoke, which come and go below this
    std::vector<Ref<MeshRenderer>> _walls;
    std::vector<Ref<Collider>> _solid;  // of its walls
    std::vector<Ref<Collider>> _things; // inside; hands reach further than the walls are thick
    bool _isOpen = false;
    float _vanished = 0;     // 0..1
    double _comesBackAt = 0; // at the earliest
};
} // namespace Game
