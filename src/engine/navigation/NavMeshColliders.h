#pragma once

class Collider;
class NavMeshGeometry;

// True for what holds a walker up or stops it for good: no triggers, nothing that moves by itself, no water.
bool StandsStill(const Collider& collider);
void AddTo(NavMeshGeometry& geometry, const Collider& collider);
