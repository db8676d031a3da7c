#pragma once

#include "engine/object/Object.h"

#include <array>
#include <span>

class Collider;
class Rigidbody;

struct ContactPoint
{
    Vector3 point;
    Vector3 normal; // away from the other collider
};

// A touch between a moving body and something solid, as OnCollisionEnter, Stay and Exit tell it.
struct Collision
{
    Ref<Collider> collider;   // the other one
    Ref<Rigidbody> body;      // of the other one; may be none
    Vector3 relativeVelocity; // of the other against this one, before they touched
    float impulse = 0;        // how hard they pushed each other in this step
    std::span<const ContactPoint> Contacts() const { return {contacts.data(), contactCount}; } // none on exit

    std::array<ContactPoint, 4> contacts;
    std::size_t contactCount = 0;
};
