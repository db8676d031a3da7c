/*
 * Keeps a body's settings and passes them to its object in the physics library, which can be
 * reached only while the component is enabled. Setters store a value and then report the change to
 * the PhysicsWorld. Velocities and forces go straight to the library's object, but only after a
 * Sync has brought it up to date. While the component is disabled, velocities are kept in two
 * members for the next OnEnable, and forces are dropped.
 */
#include "engine/physics/Rigidbody.h"

#include "engine/object/Fields.h"
#include "engine/physics/Convert.h"
#include "engine/physics/Physics.h"
#include "engine/physics/PhysicsWorld.h"

#include <btBulletDynamicsCommon.h>

REGISTER_TYPE(Rigidbody)

void Rigidbody::OnEnable()
{
    // Add has to come first, as it supplies the object that takes the velocities. The stored ones
    // are cleared as they are handed over, so they are used only once.
    _proxy = Physics::Current().World().Add(*this);
    _proxy->object->setLinearVelocity(ToBullet(std::exchange(_velocityWhenOff, {})));
    _proxy->object->setAngularVelocity(ToBullet(std::exchange(_angularVelocityWhenOff, {})));
}

void Rigidbody::OnDisable()
{
    // Remove still works on the proxy, so it is let go only afterwards.
    if (_proxy)
        Physics::Current().World().Remove(*_proxy);
    _proxy.reset();
}

void Rigidbody::Changed()
{
    if (_proxy)
        Physics::Current().World().BodyChanged(*_proxy);
}

btRigidBody* Rigidbody::Synced() const
{
    if (!_proxy)
        return nullptr;
    Physics::Current().World().Sync(); // its mass and inertia may be out of date
    return _proxy->object.get();
}

Vector3 Rigidbody::Velocity() const
{
    return _proxy ? ToVector(_proxy->object->getLinearVelocity()) : _velocityWhenOff;
}

void Rigidbody::SetVelocity(const Vector3& velocity)
{
    if (btRigidBody* const body = Synced())
    {
        // The factor holds back axes that the body can't move along: (3, 4, 0) with a factor of
        // (1, 0, 1) becomes (3, 0, 0). The library doesn't do this itself when a velocity is set.
        body->setLinearVelocity(ToBullet(velocity) * body->getLinearFactor());
        // A sleeping body would keep its new velocity without moving.
        body->activate();
    }
    else
        _velocityWhenOff = velocity;
}

Vector3 Rigidbody::AngularVelocity() const
{
    return _proxy ? ToVector(_proxy->object->getAngularVelocity()) : _angularVelocityWhenOff;
}

void Rigidbody::SetAngularVelocity(const Vector3& velocity)
{
    if (btRigidBody* const body = Synced())
    {
        body->setAngularVelocity(ToBullet(velocity) * body->getAngularFactor());
        body->activate();
    }
    else
        _angularVelocityWhenOff = velocity;
}

void Rigidbody::AddForce(const Vector3& force, ForceMode mode)
{
    // At the centre of mass the arm is zero, so the force doesn't turn the body.
    AddForceAtPosition(force, WorldCenterOfMass(), mode);
}

void Rigidbody::AddForceAtPosition(const Vector3& force, const Vector3& worldPoint, ForceMode mode)
{
    btRigidBody* const body = Synced();
    if (!body || _isKinematic)
        return;
    const bool isWeightless = mode == ForceMode::Acceleration || mode == ForceMode::VelocityChange;
    // The library divides by the mass, so multiplying by it first cancels that out. An
    // acceleration of 3 on a mass of 2 gives a push of 6, and 6 / 2 is 3 again.
    const btVector3 push = ToBullet(force) * (isWeightless ? _mass : 1.0f);
    const btVector3 arm = ToBullet(worldPoint) - body->getCenterOfMassPosition();
    body->activate();
    // An impulse changes the velocity at once, while forces add up until the next step.
    if (mode == ForceMode::Impulse || mode == ForceMode::VelocityChange)
        body->applyImpulse(push, arm);
    else
        body->applyForce(push, arm);
}

void Rigidbody::AddTorque(const Vector3& torque, ForceMode mode)
{
    btRigidBody* const body = Synced();
    if (!body || _isKinematic)
        return;
    body->activate();
    btVector3 turn = ToBullet(torque);
    // What the mass is to a push, the inertia is to a turn. It depends on the body's form and
    // current rotation, so it is taken from the synced object. With an inertia of 0.4 about the
    // axis, 5 becomes a torque of 2.
    if (mode == ForceMode::Acceleration || mode == ForceMode::VelocityChange)
        turn = body->getInvInertiaTensorWorld().inverse() * turn;
    if (mode == ForceMode::Impulse || mode == ForceMode::VelocityChange)
        body->applyTorqueImpulse(turn);
    else
        body->applyTorque(turn);
}

void Rigidbody::SetMass(float mass)
{
    // Must stay above zero, because the library takes a body without mass for one that never
    // moves.
    _mass = std::max(mass, 1e-4f);
    Changed();
}

void Rigidbody::SetDrag(float drag)
{
    // Doesn't go through Changed; it clears the proxy's stepOfDamping instead.
    _drag = std::max(drag, 0.0f);
    if (_proxy)
        _proxy->stepOfDamping = 0;
}

void Rigidbody::SetUseGravity(bool useGravity)
{
    // Setting the same value again causes no update; the setters below work alike.
    if (std::exchange(_useGravity, useGravity) != useGravity)
        Changed();
}

void Rigidbody::SetKinematic(bool isKinematic)
{
    if (std::exchange(_isKinematic, isKinematic) != isKinematic)
        Changed();
}

void Rigidbody::SetDetectCollisions(bool detect)
{
    if (std::exchange(_detectCollisions, detect) != detect)
        Changed();
}

void Rigidbody::SetConstraints(int constraints)
{
    if (std::exchange(_constraints, constraints) != constraints)
        Changed();
}

Vector3 Rigidbody::WorldCenterOfMass() const
{
    // Syncs first, since colliders that were moved or changed can shift the centre.
    if (const btRigidBody* const body = Synced())
        return ToVector(body->getCenterOfMassPosition());
    return GetTransform().Position();
}

bool Rigidbody::IsSleeping() const
{
    // A disabled body counts as asleep.
    return !_proxy || !_proxy->object->isActive();
}

void Rigidbody::WakeUp()
{
    // Passing true wakes kinematic bodies too, which a plain activate() leaves alone.
    if (_proxy)
        _proxy->object->activate(true);
}

void Rigidbody::Describe(Fields& fields)
{
    fields("mass", _mass);
    fields("drag", _drag);
    fields("angularDrag", _angularDrag);
    fields("useGravity", _useGravity);
    fields("isKinematic", _isKinematic);
    fields("detectCollisions", _detectCollisions);
    fields("isInterpolated", _isInterpolated);
    fields("constraints", _constraints);
    fields("maxDepenetrationVelocity", _maxDepenetrationVelocity);
    if (!fields.IsReading())
        return;
    // Reading fills the members directly, past the setters, so their limits are applied again
    // here.
    _mass = std::max(_mass, 1e-4f);
    _drag = std::max(_drag, 0.0f);
    _angularDrag = std::max(_angularDrag, 0.0f);
    Changed();
}
