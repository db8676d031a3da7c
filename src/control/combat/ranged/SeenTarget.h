#pragma once

#include "engine/math/Vectors.h"
#include "engine/object/Object.h"

class Transform;
struct Ray;

// A place that the player looks at. If it is on a creature or a thing, it moves with it.
struct SeenTarget
{
    Vector3 place;
    Ref<Transform> thing;
    Vector3 thingPlace; // when the player saw it

    Vector3 Position() const;
};

// What this line of sight meets, or a place far away on it.
SeenTarget FindOnSight(const Ray& sight);
// What the player means when he begins to aim: the creature or target that the dot is on, else a creature close to the
// dot, as few put the dot on their prey before they aim, else the place that the dot is on.
SeenTarget FindMeantTarget(const Transform& player);
