#pragma once

#include "engine/object/Object.h"

class GameObject;

// An object that can be hit.
class IDamageable
{
public:
    virtual ~IDamageable() = default;
    // The amount of health to take, and the object that dealt the hit, or none.
    virtual void Damage(float value, Ref<GameObject> from) = 0;
};
