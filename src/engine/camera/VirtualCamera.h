#pragma once

#include "engine/math/Shapes.h"
#include "engine/physics/Layers.h"
#include "engine/scene/GameObject.h"

// A place from which the world can be seen. The one of the highest priority is live: a CameraBrain takes its camera
// there. This simplest kind stays where it is, and turns towards the object that it looks at.
class VirtualCamera : public Component
{
public:
    int priority = 10;
    float fieldOfView = 60;
    Ref<Transform> follow;
    Ref<Transform> lookAt;

    virtual void Move(float seconds);                             // to where it should be by now
    virtual std::optional<Vector3> Subject() const { return {}; } // the middle of a figure that must be seen

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;
};

// A value that input turns: it changes by `speed` for each second and unit of input.
struct CameraAxis
{
    float value = 0;
    float input = 0; // set it each frame
    float speed = 180;
    bool isInverted = false;

    void Move(float seconds) { value += (isInverted ? -input : input) * speed * seconds; }
    void Describe(Fields& fields);
};

// Stands behind the object it follows and a little beside it, looks in the same direction, and never gets behind a
// wall. The object that it looks at only has to stay in view.
class ChaseCamera : public VirtualCamera
{
public:
    Vector3 beside; // in the followed object's space
    float distance = 2;
    LayerMask collisionMask = Layers::MaskOf({"Default", "Terrain", "Scenery"});
    float distanceToWalls = 0.2f;

    void Move(float seconds) override;
    std::optional<Vector3> Subject() const override;
    void Describe(Fields& fields) override;
};

// Circles the object it follows, on one of three rings or between them, and never gets behind a wall.
class FreeLookCamera : public VirtualCamera
{
public:
    struct Orbit
    {
        float height = 0, radius = 4;
        void Describe(Fields& fields);
    };

    CameraAxis x;                               // heading in degrees, 0..360; 0 looks along +z
    CameraAxis y{.value = 0.5f, .speed = 1.5f}; // 0 on the lowest ring, 1 on the highest
    std::array<Orbit, 3> orbits{{{0.3f, 3.2f}, {1.6f, 4.6f}, {4.2f, 3.2f}}}; // from the lowest
    Vector3 offset{0, 1.4f, 0}; // from the followed object to the point that the camera circles and looks at
    float beside = 0;           // metres that it stands to the right of that point, so that the figure hides less
    float rise = 0;             // metres that it stands above its rings
    float lowest = -std::numeric_limits<float>::infinity(); // height in the world below which it never goes
    float smoothTime = 0.06f;
    LayerMask collisionMask = Layers::MaskOf({"Default", "Terrain", "Scenery"});
    float distanceToWalls = 0.25f;

    float Heading() const { return x.value; }
    // Jumps to where it should be, as after a teleport.
    void Snap() { _isPlaced = false; }

    void Move(float seconds) override;
    std::optional<Vector3> Subject() const override;
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    Orbit OrbitAt(float height) const;
    float FreeWaySoon(const Ray& way, float length) const;
    bool IsSeenFrom(const Vector3& eye) const;

    bool _isPlaced = false;
    Vector3 _center, _velocity;
    float _distance = 0, _lastHeading = 0;
    float _turning = 0; // degrees a second
};
