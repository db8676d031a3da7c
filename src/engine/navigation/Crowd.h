#pragma once

#include "engine/math/Vectors.h"

#include <array>
#include <vector>

// Where all agents are, sorted into squares on the ground, to find who stands near whom.
class Crowd
{
public:
    struct Agent
    {
        Vector3 place;
        float radius;
        bool isWalking;
    };

    void Clear();
    void Add(const Agent& agent); // the first has the number 0
    // How the agent of this number is pushed by those near it, as a share of its speed. That is never all of it, so
    // that nobody is held up for ever. Who stands makes room only for others who stand in the same place.
    Vector3 PushOn(int agent) const;
    // How far from a place the agent stands when it stands beside whoever has taken it; 0 if nobody has.
    float RoomBeside(int agent, const Vector3& place) const;

private:
    static constexpr int side = 64; // squares; beyond them it begins anew
    static std::size_t SquareOf(int x, int z)
    {
        return static_cast<std::size_t>((z & (side - 1)) * side + (x & (side - 1)));
    }

    void ForEachNear(int agent, const auto& call) const;

    std::vector<Agent> _agents;
    std::array<int, side * side> _first; // agent in each square, or -1
    std::vector<int> _next;              // in the same square
};
