/*
 * Evaluates a smooth cubic between neighbouring keys, and describes curves to files in three
 * forms. Whatever builds a curve from keys goes through the sorting constructor, because Evaluate
 * finds its segment by binary search.
 */
#include "engine/math/Curve.h"

#include "engine/object/Fields.h"

#include <algorithm>
#include <cmath>

Curve::Curve(std::vector<CurveKey> keys) : _keys(std::move(keys))
{
    // Stable, so keys at the same time keep their given order and form a jump from the first to
    // the last of them.
    std::stable_sort(_keys.begin(), _keys.end(), [](auto& a, auto& b) { return a.time < b.time; });
}

Curve Curve::Linear(std::vector<CurveKey> keys)
{
    Curve curve(std::move(keys));
    for (std::size_t i = 1; i < curve._keys.size(); ++i)
    {
        CurveKey &a = curve._keys[i - 1], &b = curve._keys[i];
        // Both ends of a segment get its slope: from (0, 1) to (0.5, 3) that is 4. Keys at the
        // same time get 0 instead of a division by zero.
        a.outTangent = b.inTangent = b.time > a.time ? (b.value - a.value) / (b.time - a.time) : 0;
    }
    return curve;
}

float Curve::Evaluate(float time) const
{
    if (_keys.size() == 1)
        return _keys.front().value;
    // Finds the first key strictly later than time, so below a.time <= time < b.time holds and
    // length can't be 0.
    auto next = std::upper_bound(_keys.begin(), _keys.end(), time, [](float t, auto& key) { return t < key.time; });
    // An empty curve ends here too, since its begin is also its end.
    if (next == _keys.begin())
        return _keys.empty() ? 0 : _keys.front().value;
    if (next == _keys.end())
        return _keys.back().value;
    const CurveKey &a = next[-1], &b = *next;
    if (!std::isfinite(a.outTangent) || !std::isfinite(b.inTangent))
        return a.value;
    float length = b.time - a.time;
    float t = (time - a.time) / length;
    float t2 = t * t, t3 = t2 * t;
    // Tangents are per unit of time while t runs from 0 to 1, hence the factor length. With flat
    // keys (0, 0) and (1, 1), time 0.25 gives 0.1875 - 0.03125 = 0.15625.
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * length * a.outTangent + (3 * t2 - 2 * t3) * b.value +
           (t3 - t2) * length * b.inTangent;
}

void CurveKey::DescribeMember(const char* name, Fields& fields)
{
    std::array numbers{time, value, inTangent, outTangent};
    fields(name, numbers);
    *this = {numbers[0], numbers[1], numbers[2], numbers[3]};
}

void Curve::DescribeMember(const char* name, Fields& fields)
{
    struct StraightLines
    {
        std::vector<CurveKey> keys;
        void Describe(Fields& inner) { inner("linear", keys); }
    };
    const Fields::Form form = fields.FormOf(name);
    if (form == Fields::Form::Number)
    {
        float value = 0;
        fields(name, value);
        *this = Constant(value);
    }
    else if (form == Fields::Form::Object)
    {
        StraightLines lines;
        fields(name, lines);
        *this = Linear(std::move(lines.keys));
    }
    else
    {
        // The keys may arrive in any order, so they are moved out and sorted by the constructor.
        fields(name, _keys);
        *this = Curve(std::move(_keys));
    }
}
