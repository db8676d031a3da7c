#pragma once

#include "engine/math/Vectors.h"

struct dtTileCacheLayer;
struct NavMeshLayer;

// A shape that is cut out of the navigation mesh: a box turned about y, or an upright cylinder if it has a radius.
struct NavMeshCut
{
    Vector3 center;
    Vector3 halfExtents;
    float yawRadians = 0;
    float radius = 0;
    enum class Gate
    {
        None,
        Shut, // only agents that open gates find a way through the middle of the box, along its z
        Open,
        Doorway, // a wall with an opening in its middle that nobody can shut
    } gate = Gate::None;
    bool IsGate() const { return gate == Gate::Shut || gate == Gate::Open; }

    friend bool operator==(const NavMeshCut&, const NavMeshCut&) = default;
};

// The areas of a gate's cells, beside that of ordinary ground.
inline constexpr unsigned char openGate = 1, shutGate = 2, doorway = 3;

// How far from its centre a cut changes the mesh.
float ReachOf(const NavMeshCut& cut);
// Removes the cells that an agent's centre can't enter because of the cut.
void Apply(const NavMeshCut& cut, dtTileCacheLayer& layer);
// Makes a way through the middle of a gate, where its posts leave an agent too little room to be found by itself.
void Open(const NavMeshCut& gate, const NavMeshLayer& ground, dtTileCacheLayer& layer);
