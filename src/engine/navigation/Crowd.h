#pragma once

#include "engine/math/Vectors.h"

#include <array>
#include <vector>

// Where all agents are, sorted into squares on the ground, to find who stands near whom.
class Crowd
{
public:
    static constexpr float Reach = 1.2f;

    void Clear();
    void Add(const Vector3& place); // of the next agent; the first has the number 0
    // How the agent of this number is pushed by those within reach, as a share of its speed.
    Vector3 PushOn(int agent) const;

private:
    static constexpr int side = 64; // squares; beyond them it begins anew
    static std::size_t SquareOf(int x, int z)
    {
        return static_cast<std::size_t>((z & (side - 1)) * side + (x & (side - 1)));
    }

    std::vector<Vector3> _places;
    std::array<int, side * side> _first; // agent in each square, or -1
    std::vector<int> _next;              // in the same square
};
