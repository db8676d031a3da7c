#pragma once

#include "engine/math/Vectors.h"

#include <array>
#include <vector>

// The places of all agents, sorted into squares on the ground, so that neighbours are found quickly.
class Crowd
{
public:
    struct Agent
    {
        Vector3 place;
        float radius;
        bool isWalking;
    };

    Crowd();
    void Clear();
    void Add(const Agent& agent); // agents are numbered from 0
    // How the agent of this number is pushed by those near it, as a share of its speed. The share stays below 1, so
    // that no agent is held up for ever. An agent that stands still makes room only for others that stand too close.
    Vector3 PushOn(int agent) const;
    // How far from a place the agent must stop if another agent already stands there; 0 if the place is free.
    float RoomBeside(int agent, const Vector3& place) const;

private:
    static constexpr int side = 64; // squares in each direction; places farther apart share squares
    static std::size_t SquareOf(int x, int z)
    {
        return static_cast<std::size_t>((z & (side - 1)) * side + (x & (side - 1)));
    }

    int& FirstBeside(const Agent& agent);
    void ForEachNear(int agent, const auto& call) const;

    std::vector<Agent> _agents;
    std::array<int, side * side> _first; // agent in each square, or -1
    std::vector<int> _next;              // in the same square
};
