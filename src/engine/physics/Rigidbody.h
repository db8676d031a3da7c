#pragma once

#include "engine/scene/Component.h"

class btRigidBody;
struct BodyProxy;

enum class ForceMode
{
    Force,          // over the physics step, divided by the mass
    Acceleration,   // over the physics step, whatever the mass
    Impulse,        // at once, divided by the mass
    VelocityChange, // at once, whatever the mass
};

// Axes of the world that a body can't move along or turn about; add them up.
namespace BodyConstraints
{
inline constexpr int None = 0;
inline constexpr int FreezePositionX = 2;
inline constexpr int FreezePositionY = 4;
inline constexpr int FreezePositionZ = 8;
inline constexpr int FreezePosition = 14;
inline constexpr int FreezeRotationX = 16;
inline constexpr int FreezeRotationY = 32;
inline constexpr int FreezeRotationZ = 64;
inline constexpr int FreezeRotation = 112;
inline constexpr int FreezeAll = 126;
} // namespace BodyConstraints

// Lets an object fall, be pushed and collide, with the colliders on it and below it as its form. A kinematic body moves
// only when its transform is set, and pushes others. Angular velocities are in radians.
class Rigidbody : public Component
{
public:
    Vector3 Velocity() const;
    void SetVelocity(const Vector3& velocity);
    Vector3 AngularVelocity() const;
    void SetAngularVelocity(const Vector3& velocity);

    void AddForce(const Vector3& force, ForceMode mode = ForceMode::Force);
    void AddForceAtPosition(const Vector3& force, const Vector3& worldPoint, ForceMode mode = ForceMode::Force);
    void AddTorque(const Vector3& torque, ForceMode mode = ForceMode::Force);

    float Mass() const { return _mass; }
    void SetMass(float mass);
    // The share of speed lost in a second, for small times.
    float Drag() const { return _drag; }
    void SetDrag(float drag);
    float AngularDrag() const { return _angularDrag; }
    bool UsesGravity() const { return _useGravity; }
    void SetUseGravity(bool useGravity);
    bool IsKinematic() const { return _isKinematic; }
    void SetKinematic(bool isKinematic);
    // When off, the body passes through everything and sets off no triggers. Rays still find it.
    bool DetectsCollisions() const { return _detectCollisions; }
    void SetDetectCollisions(bool detect);
    int Constraints() const { return _constraints; }
    void SetConstraints(int constraints); // BodyConstraints
    Vector3 WorldCenterOfMass() const;    // the middle of its form
    // The highest speed at which it is pushed out of objects that it overlaps.
    float MaxDepenetrationVelocity() const { return _maxDepenetrationVelocity; }
    void SetMaxDepenetrationVelocity(float velocity) { _maxDepenetrationVelocity = velocity; }
    // Stored only; the drawn pose is always that of the last step.
    bool IsInterpolated() const { return _isInterpolated; }
    void SetInterpolated(bool isInterpolated) { _isInterpolated = isInterpolated; }

    bool IsSleeping() const;
    void WakeUp();

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;
    BodyProxy* Proxy() const { return _proxy.get(); } // for physics

private:
    friend class PhysicsWorld;
    void Changed();
    btRigidBody* Synced() const; // none while it is disabled

    float _mass = 1;
    float _drag = 0;
    float _angularDrag = 0.05f;
    bool _useGravity = true;
    bool _isKinematic = false;
    bool _detectCollisions = true;
    bool _isInterpolated = false;
    int _constraints = BodyConstraints::None;
    float _maxDepenetrationVelocity = 10;
    Vector3 _velocityWhenOff; // the velocity that it starts with when enabled
    Vector3 _angularVelocityWhenOff;
    std::shared_ptr<BodyProxy> _proxy; // none while it is disabled
};
