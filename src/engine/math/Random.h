#pragma once

#include "engine/math/Vectors.h"

#include <cstddef>
#include <cstdint>
#include <deque>
#include <span>
#include <stdexcept>

// The source of all chance in the game. The same seed gives the same draws on every machine. A test can script the next
// draws: `random.Script({0.25, 3})` makes the next draw a quarter of its range, and the one after it the integer 3.
class Random
{
public:
    // One scripted draw: a fraction 0..1 of whatever range is asked for, or an exact integer.
    struct Draw
    {
        Draw(double fraction) : fraction(fraction) {}
        Draw(int integer) : integer(integer), isInteger(true) {}

        double fraction = 0;
        int integer = 0;
        bool isInteger = false;
    };

    explicit Random(std::uint64_t seed = 1) { Seed(seed); }

    // Starts a new sequence and forgets scripted draws.
    void Seed(std::uint64_t seed);
    // Adds draws that come before those of the generator. An integer outside the range asked for, or one where a float
    // is drawn, throws std::logic_error: the game makes another draw than the test expects.
    void Script(std::initializer_list<Draw> draws);
    std::size_t ScriptedDrawsLeft() const { return _script.size(); }

    // 0..1, both ends included.
    float Value();
    // Both ends included.
    float Range(float min, float max);
    // The upper end excluded; min when the range is empty.
    int Range(int min, int max);
    // Both ends included.
    int RangeInclusive(int min, int max);
    // True with the given chance 0..1; never at 0, always at 1.
    bool Chance(float chance);

    // Evenly distributed points. Circles take two draws, spheres three, their surface two.
    Vector2 InsideUnitCircle();
    Vector3 InsideUnitSphere();
    Vector3 OnUnitSphere();

    // An index drawn with the given weights; see WeightedIndex.
    std::size_t Weighted(std::span<const float> weights);

    // An element of an array, vector or span. An empty one throws.
    template <class List>
    auto& Element(List& list)
    {
        if (std::size(list) == 0)
            throw std::out_of_range("a random element of an empty list");
        return list[static_cast<std::size_t>(Range(0, static_cast<int>(std::size(list))))];
    }

private:
    std::uint64_t Next();
    int Integer(std::int64_t min, std::int64_t count);

    std::uint64_t _state[4];
    std::deque<Draw> _script;
};

// The first index whose running sum of weights reaches r. The last index if none does; an empty list throws.
std::size_t WeightedIndex(std::span<const float> weights, float r);
