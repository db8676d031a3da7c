#pragma once

#include "engine/scene/Component.h"

class Collider;
class NavMeshGeometry;

// Lets agents climb onto the boxes of its object, as the player does.
class NavMeshStep : public Component
{
public:
    float rise = 1; // metres by which the ground beside them may be lower
    void Describe(Fields& fields) override { fields("rise", rise); }
};

// True for colliders that belong to the navigation mesh: no triggers, no bodies or creatures that move, no water.
bool StandsStill(const Collider& collider);
void AddTo(NavMeshGeometry& geometry, const Collider& collider);
