/*
 * Implements the helpers for numbers, vectors and rotations on top of glm. Vectors without a
 * usable length get a defined result instead of a division by zero, mostly through NormalizeAny
 * and its threshold. Angles come in and go out as degrees and turn into radians only around the
 * trigonometry. Nothing is remembered between calls: the noise table is a constant, and the
 * velocity of SmoothDamp belongs to the caller.
 */
#include "engine/math/Math.h"

#include <algorithm>
#include <array>
#include <numeric>

namespace Math
{
namespace
{
constexpr float Shortest = 0.00001f;

template <class Vector>
Vector NormalizeAny(const Vector& vector)
{
    float length = glm::length(vector);
    // The comparison also fails for a NaN length, which therefore gives zero.
    return length > Shortest ? vector / length : Vector(0);
}

float Wrap360(float degrees)
{
    return Repeat(degrees, 360);
}

Vector3 AnyPerpendicular(const Vector3& direction)
{
    // Prefers an upright axis, so that a walking figure turns round instead of tumbling.
    Vector3 axis = ProjectOnPlane(Up, direction);
    // For a unit direction, 0.0001 is the squared sine of the angle to the vertical, so Right
    // takes over within about 0.6 degrees of it.
    return Normalize(glm::dot(axis, axis) > 0.0001f ? axis : ProjectOnPlane(Right, direction));
}

// Shuffles 0..255 with a small fixed generator while compiling. Any change to its constants or
// loop changes all noise.
constexpr std::array<std::uint8_t, 256> MakeNoiseTable()
{
    std::array<std::uint8_t, 256> table{};
    for (int i = 0; i < 256; ++i)
        table[i] = static_cast<std::uint8_t>(i);
    std::uint32_t state = 12345;
    for (int i = 255; i > 0; --i)
    {
        state = state * 1664525u + 1013904223u;
        // Takes the upper bits, because the low bits of such a generator repeat after short
        // periods.
        std::swap(table[i], table[(state >> 16) % (i + 1)]);
    }
    return table;
}
constexpr std::array<std::uint8_t, 256> NoiseTable = MakeNoiseTable();

// The slope at a corner of the grid, times the offset (x, y) from that corner.
float NoiseSlope(int cornerX, int cornerY, float x, float y)
{
    constexpr float d = 0.70710678f;
    constexpr float slopes[8][2] = {{1, 0}, {d, d}, {0, 1}, {-d, d}, {-1, 0}, {-d, -d}, {0, -1}, {d, -d}};
    // Two chained lookups mix both coordinates, and the last three bits pick one of eight
    // directions. The masks make corner 256 the same as corner 0, which lets the noise repeat
    // without a seam.
    const float* slope = slopes[NoiseTable[(NoiseTable[cornerX & 255] + cornerY) & 255] & 7];
    return slope[0] * x + slope[1] * y;
}
} // namespace

Color Lerp(const Color& a, const Color& b, float t)
{
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

float MoveTowards(float current, float target, float maxDelta)
{
    float delta = target - current;
    // Returns the target itself once it is in reach, so repeated steps settle instead of swinging
    // about it.
    return std::abs(delta) <= maxDelta ? target : current + std::copysign(maxDelta, delta);
}

Vector3 MoveTowards(const Vector3& current, const Vector3& target, float maxDelta)
{
    Vector3 delta = target - current;
    float distance = glm::length(delta);
    // Distance 0 is tested on its own, since a negative maxDelta would otherwise lead to a
    // division by zero.
    return distance == 0 || distance <= maxDelta ? target : current + delta / distance * maxDelta;
}

float Repeat(float value, float length)
{
    // fmod keeps the sign of value: for -30 and 360 it gives -30, which becomes 330.
    float rest = std::fmod(value, length);
    if (rest < 0)
        rest += length;
    return rest >= length ? 0 : rest; // a tiny negative rest rounds up to the whole length
}

float DeltaAngle(float from, float to)
{
    // From 350 to 10 the difference -340 wraps to 20. Exactly half a turn stays 180, never -180.
    float delta = Wrap360(to - from);
    return delta > 180 ? delta - 360 : delta;
}

float MoveTowardsAngle(float current, float target, float maxDelta)
{
    float delta = DeltaAngle(current, target);
    // Steps towards the unwrapped angle, so a result can leave 0..360: from 350 to 10 by 15 gives
    // 365. The last step returns target as it was passed.
    return std::abs(delta) <= maxDelta ? target : MoveTowards(current, current + delta, maxDelta);
}

Vector3 SmoothDamp(
    const Vector3& current, const Vector3& target, Vector3& velocity, float smoothTime, float deltaTime, float maxSpeed)
{
    if (deltaTime <= 0)
        return current;
    // Keeps omega finite when smoothTime is 0 or negative.
    smoothTime = std::max(0.0001f, smoothTime);
    float omega = 2 / smoothTime;
    float x = omega * deltaTime;
    float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x); // close to exp(-x)
    // Limits the lag, not the speed itself: the spring is pulled to a nearer point, reachable,
    // when the target is too far off for maxSpeed.
    Vector3 change = ClampMagnitude(current - target, maxSpeed * smoothTime);
    Vector3 reachable = current - change;
    Vector3 push = (velocity + omega * change) * deltaTime;
    velocity = (velocity - omega * push) * decay;
    Vector3 result = reachable + (change + push) * decay;
    // Positive when the result lies beyond the target as seen from current. It then stops there,
    // and the velocity is cleared so that the next call doesn't carry on past it.
    if (glm::dot(target - current, result - target) > 0)
    {
        velocity = Vector3(0);
        return target;
    }
    return result;
}

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime, float maxSpeed)
{
    Vector3 speed(velocity, 0, 0);
    float result = SmoothDamp(Vector3(current, 0, 0), Vector3(target, 0, 0), speed, smoothTime, deltaTime, maxSpeed).x;
    velocity = speed.x;
    return result;
}

bool Approximately(float a, float b)
{
    float tolerance = 0.000001f * std::max(std::abs(a), std::abs(b));
    // The floor of a few denormals lets 0 equal 0, which a strict comparison with a tolerance of 0
    // would deny.
    return std::abs(b - a) < std::max(tolerance, 8 * std::numeric_limits<float>::denorm_min());
}

Vector2 Normalize(const Vector2& vector)
{
    return NormalizeAny(vector);
}

Vector3 Normalize(const Vector3& vector)
{
    return NormalizeAny(vector);
}

float Distance(const Vector3& a, const Vector3& b)
{
    return glm::length(b - a);
}

float SqrMagnitude(const Vector3& vector)
{
    return glm::dot(vector, vector);
}

float Angle(const Vector3& from, const Vector3& to)
{
    // The arc tangent stays exact for tiny angles, where an arc cosine would lose half its digits.
    return glm::degrees(std::atan2(glm::length(glm::cross(from, to)), glm::dot(from, to)));
}

Vector3 Project(const Vector3& vector, const Vector3& onto)
{
    float square = glm::dot(onto, onto);
    // Below the smallest normal number the square has lost its precision or become 0, so it can't
    // serve as a divisor.
    return square < std::numeric_limits<float>::min() ? Vector3(0) : onto * (glm::dot(vector, onto) / square);
}

Vector3 ProjectOnPlane(const Vector3& vector, const Vector3& planeNormal)
{
    return vector - Project(vector, planeNormal);
}

Vector3 ClampMagnitude(const Vector3& vector, float maxLength)
{
    float length = glm::length(vector);
    return length > maxLength ? vector / length * maxLength : vector;
}

Quaternion FromEuler(const Vector3& degrees)
{
    // The product of one quaternion for each axis, written out. Most joints turn about a single axis.
    const Vector3 half = glm::radians(degrees) / 2.0f;
    Vector3 sine(0), cosine(1);
    for (int i = 0; i < 3; ++i)
        if (half[i] != 0)
            sine[i] = std::sin(half[i]), cosine[i] = std::cos(half[i]);
    // The order is w, x, y, z. For (0, 90, 0) only w and y remain, both about 0.707.
    return {
        cosine.y * cosine.x * cosine.z + sine.y * sine.x * sine.z,
        cosine.y * sine.x * cosine.z + sine.y * cosine.x * sine.z,
        sine.y * cosine.x * cosine.z - cosine.y * sine.x * sine.z,
        cosine.y * cosine.x * sine.z - sine.y * sine.x * cosine.z};
}

Vector3 ToEuler(const Quaternion& rotation)
{
    // The conversion expects unit length. Elements are m[column][row], so m[2] is the turned
    // forward axis.
    glm::mat3 m = glm::mat3_cast(glm::normalize(rotation));
    // The horizontal length of forward is never negative, which keeps x within -90..90 before
    // wrapping; -30 is returned as 330. Near 0 it leaves no heading to read y from.
    float cosX = std::hypot(m[2][0], m[2][2]);
    Vector3 angles(std::atan2(-m[2][1], cosX), 0, 0);
    if (cosX > 0.0005f)
    {
        angles.y = std::atan2(m[2][0], m[2][2]);
        angles.z = std::atan2(m[0][1], m[1][1]);
    }
    else // looking straight up or down, y and z turn about the same axis, so y gets the whole angle
        angles.y = std::atan2(-m[0][2], m[0][0]);
    angles = glm::degrees(angles);
    return {Wrap360(angles.x), Wrap360(angles.y), Wrap360(angles.z)};
}

Quaternion AngleAxis(float degrees, const Vector3& axis)
{
    Vector3 unit = Normalize(axis);
    return unit == Vector3(0) ? Quaternion(1, 0, 0, 0) : glm::angleAxis(glm::radians(degrees), unit);
}

Quaternion LookRotation(const Vector3& direction, const Vector3& up)
{
    Vector3 forward = Normalize(direction);
    if (forward == Vector3(0))
        return {1, 0, 0, 0};
    // Up cross forward, in this order, gives +x for the default axes; swapped, the matrix would
    // mirror.
    Vector3 right = Normalize(glm::cross(up, forward));
    if (right == Vector3(0)) // along up: bend over backwards or forwards, without turning
        right = Normalize(glm::cross(std::abs(forward.y) < 0.9f ? Up : Vector3(0, 0, -forward.y), forward));
    // Looking straight up or down, the substitute axis makes right come out as (1, 0, 0).
    return glm::normalize(glm::quat_cast(glm::mat3(right, glm::cross(forward, right), forward)));
}

Quaternion FromToRotation(const Vector3& from, const Vector3& to)
{
    Vector3 a = Normalize(from), b = Normalize(to);
    if (a == Vector3(0) || b == Vector3(0))
        return {1, 0, 0, 0};
    Vector3 axis = glm::cross(a, b);
    // For opposite directions both the cross product and 1 + dot vanish, leaving nothing to
    // normalize, so any perpendicular axis serves for the half turn.
    if (glm::dot(a, b) < 0 && glm::length(axis) < 0.0001f)
        return AngleAxis(180, AnyPerpendicular(a));
    // (1 + cosine, sine * axis) points the same way as the quaternion of half the angle, so
    // normalizing is enough: for 90 degrees, (1, axis) becomes 0.707 of each.
    return glm::normalize(Quaternion(1 + glm::dot(a, b), axis.x, axis.y, axis.z));
}

Quaternion Slerp(const Quaternion& a, const Quaternion& b, float t)
{
    return glm::normalize(glm::slerp(a, b, Clamp01(t)));
}

Quaternion RotateTowards(const Quaternion& from, const Quaternion& to, float maxDegrees)
{
    float angle = Angle(from, to);
    // Rotations 90 degrees apart with a limit of 30 give a share of 1/3. Equal ones return early
    // for any limit from 0 up, before the division by their angle.
    return angle <= maxDegrees ? to : Slerp(from, to, maxDegrees / angle);
}

float Angle(const Quaternion& a, const Quaternion& b)
{
    // A quaternion and its negative are the same rotation, hence abs; min keeps rounding from
    // pushing acos out of its domain.
    float cosine = std::min(std::abs(glm::dot(a, b)), 1.0f);
    // Differences below about 0.16 degrees count as none, so RotateTowards covers them in one
    // step.
    return cosine > 0.999999f ? 0 : glm::degrees(2 * std::acos(cosine));
}

float PerlinNoise(float x, float y)
{
    // Wrapping first makes the coordinates non-negative, so that truncating them finds the cell's
    // lower corner.
    x = Repeat(x, 256);
    y = Repeat(y, 256);
    int cellX = Truncate(x), cellY = Truncate(y);
    x -= static_cast<float>(cellX);
    y -= static_cast<float>(cellY);
    // Its first and second derivatives are 0 at both ends, so no creases show between cells.
    auto smooth = [](float t) { return t * t * t * (t * (t * 6 - 15) + 10); };
    float low = Lerp(NoiseSlope(cellX, cellY, x, y), NoiseSlope(cellX + 1, cellY, x - 1, y), smooth(x));
    float high =
        Lerp(NoiseSlope(cellX, cellY + 1, x, y - 1), NoiseSlope(cellX + 1, cellY + 1, x - 1, y - 1), smooth(x));
    return Clamp01(0.5f + Lerp(low, high, smooth(y)) * 0.70710678f); // the slopes reach 1 / sqrt(2) at most
}

float RoundHalfToEven(float value)
{
    // nearbyint follows the current rounding mode; halves go to even in the default one.
    return std::nearbyint(value);
}

double RoundHalfToEven(double value)
{
    return std::nearbyint(value);
}

double RoundHalfToEven(double value, int decimals)
{
    // For 0.125 and 2 decimals, 12.5 rounds to 12 and gives 0.12.
    double scale = std::pow(10.0, decimals);
    return std::nearbyint(value * scale) / scale;
}
} // namespace Math
