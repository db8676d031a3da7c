/*
 * Draws come from the front of the script while it has entries, otherwise from the generator.
 * Value and Integer alone choose between the two, and the other draws build on them, so a script
 * steers them all. How many draws a method takes, and in which order, is part of its behaviour: a
 * change shifts every later result of the same seed.
 */
#include "engine/math/Random.h"

#include "engine/math/Math.h"

#include <algorithm>
#include <bit>

void Random::Seed(std::uint64_t seed)
{
    _script.clear();
    for (std::uint64_t& word : _state) // splitmix64, so that similar seeds start far apart
    {
        // The four inputs differ and the mixing is one-to-one, so at most one word can be 0. From
        // an all-zero state the generator would never leave 0.
        seed += 0x9E3779B97F4A7C15u;
        std::uint64_t mixed = (seed ^ (seed >> 30)) * 0xBF58476D1CE4E5B9u;
        mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EBu;
        word = mixed ^ (mixed >> 31);
    }
}

void Random::Script(std::initializer_list<Draw> draws)
{
    _script.insert(_script.end(), draws);
}

std::uint64_t Random::Next() // xoshiro256**
{
    std::uint64_t result = std::rotl(_state[1] * 5, 7) * 9;
    std::uint64_t shifted = _state[1] << 17;
    _state[2] ^= _state[0];
    _state[3] ^= _state[1];
    _state[1] ^= _state[2];
    _state[0] ^= _state[3];
    _state[2] ^= shifted;
    _state[3] = std::rotl(_state[3], 45);
    return result;
}

float Random::Value()
{
    // A float holds 24 bits exactly; dividing by the largest such number makes 1 reachable.
    if (_script.empty())
        return static_cast<float>(Next() >> 40) / static_cast<float>((1 << 24) - 1);
    Draw draw = _script.front();
    _script.pop_front();
    if (draw.isInteger)
        throw std::logic_error("an integer is scripted where a float is drawn");
    return static_cast<float>(draw.fraction);
}

float Random::Range(float min, float max)
{
    float t = Value();
    // The clamp removes rounding errors beyond the ends and also accepts min above max.
    return std::clamp(min * (1 - t) + max * t, std::min(min, max), std::max(min, max));
}

int Random::Range(int min, int max)
{
    // Subtracts in 64 bits, as the span of two ints can overflow an int.
    return Integer(min, std::int64_t(max) - min);
}

int Random::RangeInclusive(int min, int max)
{
    return Integer(min, std::int64_t(max) - min + 1);
}

int Random::Integer(std::int64_t min, std::int64_t count)
{
    count = std::max<std::int64_t>(count, 1);
    // Scales 32 random bits by count and keeps the upper half: with a count of 6, the middle value
    // 2^31 gives 3.
    if (_script.empty())
        return static_cast<int>(
            min + static_cast<std::int64_t>((Next() >> 32) * static_cast<std::uint64_t>(count) >> 32));
    Draw draw = _script.front();
    _script.pop_front();
    // With a count of 6, the fraction 0.5 gives 3, while 1 would give 6 and is held at 5.
    if (!draw.isInteger)
        return static_cast<int>(min + std::min(static_cast<std::int64_t>(draw.fraction * double(count)), count - 1));
    if (draw.integer < min || draw.integer >= min + count)
        throw std::logic_error("a scripted integer is outside the range that is drawn from");
    return draw.integer;
}

bool Random::Chance(float chance)
{
    // Drawn even when the outcome is certain, so the sequence advances equally for any chance. As
    // Value can be exactly 1, a chance of 1 needs its own test.
    float value = Value();
    return chance >= 1 || value < chance;
}

Vector2 Random::InsideUnitCircle()
{
    // Area grows with the square of the radius; without the root, points would crowd at the
    // centre.
    float radius = std::sqrt(Value());
    float angle = Value() * 2 * Math::Pi;
    return Vector2(std::cos(angle), std::sin(angle)) * radius;
}

Vector3 Random::OnUnitSphere()
{
    // Slices of a sphere with equal height have equal surface, so an even height spreads the
    // points evenly.
    float y = Value() * 2 - 1;
    float angle = Value() * 2 * Math::Pi;
    float radius = std::sqrt(std::max(0.0f, 1 - y * y));
    return {std::cos(angle) * radius, y, std::sin(angle) * radius};
}

Vector3 Random::InsideUnitSphere()
{
    Vector3 direction = OnUnitSphere();
    // The cube root does for volume what the square root does for the circle's area.
    return direction * std::cbrt(Value());
}

std::size_t Random::Weighted(std::span<const float> weights)
{
    float total = 0;
    for (float weight : weights)
        total += weight;
    return WeightedIndex(weights, Range(0.0f, total));
}

std::size_t WeightedIndex(std::span<const float> weights, float r)
{
    if (weights.empty())
        throw std::out_of_range("a weighted pick from an empty list");
    float sum = 0;
    for (std::size_t i = 0; i < weights.size(); ++i)
    {
        sum += weights[i];
        // For weights 1, 2, 1 and r = 3 the sums run 1, 3, so index 1 is picked.
        if (sum >= r)
            return i;
    }
    // Reached when r exceeds the sum, or when a NaN makes each comparison fail.
    return weights.size() - 1;
}
