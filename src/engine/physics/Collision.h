#pragma once

#include "engine/object/Object.h"

class Collider;
class Rigidbody;

// A contact between a moving body and a solid collider, as OnCollisionEnter, Stay and Exit report it.
struct Collision
{
    Ref<Collider> collider;   // the other one
    Ref<Rigidbody> body;      // of the other one; may be none
    Vector3 relativeVelocity; // of the other against this one, before they touched
    float impulse = 0;        // how hard they pushed each other in this step
};
