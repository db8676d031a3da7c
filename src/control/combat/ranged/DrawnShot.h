#pragma once

#include "engine/math/Shapes.h"
#include "engine/scene/Component.h"

class LineRenderer;
class MeshRenderer;

// What one sees of a shot on its way. The shot itself flies exactly behind the dot, where nobody sees it, and hits
// almost at once. So its child with this component comes from the weapon into the line of sight, with a streak behind
// it, and takes long enough to be seen before near things, too.
class DrawnShot : public Component
{
public:
    // The shot has just been fired this way, and will hit something after that many metres.
    void Begin(const Vector3& weapon, const Ray& way, float length);

    void LateUpdate() override;
    void Describe(Fields& fields) override;

private:
    Vector3 At(double seconds) const;

    float _speed = 110;      // metres a second
    float _shortest = 0.1f;  // seconds that it takes at least
    Ref<MeshRenderer> _shot; // shown from the end of the flight
    Vector3 _aside;          // from the way to the weapon
    Ray _way;                // begins beside the weapon
    float _length = 0;
    double _begunAt = 0, _duration = 0;
};
