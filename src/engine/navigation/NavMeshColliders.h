#pragma once

class Collider;
class NavMeshGeometry;

// True for colliders that belong to the navigation mesh: no triggers, no bodies or creatures that move, no water.
bool StandsStill(const Collider& collider);
void AddTo(NavMeshGeometry& geometry, const Collider& collider);
