#pragma once

#include "engine/math/Vectors.h"

class btQuaternion;
class btVector3;

// Converts between the engine's vectors and those of the physics library, which only .cpp files include.
template <class Vector = btVector3>
Vector ToBullet(const Vector3& v)
{
    return Vector(v.x, v.y, v.z);
}
template <class Rotation = btQuaternion>
Rotation ToBullet(const Quaternion& q)
{
    return Rotation(q.x, q.y, q.z, q.w);
}
template <class Vector>
Vector3 ToVector(const Vector& v)
{
    return {v.x(), v.y(), v.z()};
}
template <class Rotation>
Quaternion ToQuaternion(const Rotation& q)
{
    return Quaternion(q.w(), q.x(), q.y(), q.z());
}
