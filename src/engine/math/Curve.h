#pragma once

#include <initializer_list>
#include <vector>

class Fields;

// A point of a Curve. Tangents are slopes: value per time. An infinite one makes the curve step instead of slope.
struct CurveKey
{
    float time = 0;
    float value = 0;
    float inTangent = 0;
    float outTangent = 0;

    void DescribeMember(const char* name, Fields& fields);

    friend bool operator==(const CurveKey&, const CurveKey&) = default;
};

// A smooth line through keys that a designer sets. Before the first key and after the last, it keeps their values.
class Curve
{
public:
    Curve() = default;
    // Keys without tangents are flat at their point, so the curve eases in and out of each.
    Curve(std::initializer_list<CurveKey> keys) : Curve(std::vector<CurveKey>(keys)) {}
    explicit Curve(std::vector<CurveKey> keys);
    // Straight lines from point to point; tangents of the given keys are replaced.
    static Curve Linear(std::vector<CurveKey> keys);
    static Curve Constant(float value) { return {{0, value}}; }

    // 0 for a curve without keys.
    float Evaluate(float time) const;
    const std::vector<CurveKey>& Keys() const { return _keys; }

    friend bool operator==(const Curve&, const Curve&) = default;

    // In files: [[0, 1], [0.5, 3], …], the time and value of each point, optionally followed by its two tangents.
    // Straight lines are {"linear": [[0, 1], …]}, and a single number is a constant.
    void DescribeMember(const char* name, Fields& fields);

private:
    std::vector<CurveKey> _keys; // ordered by time
};
