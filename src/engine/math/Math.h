#pragma once

#include "engine/math/Vectors.h"

#include <cmath>
#include <cstdint>
#include <limits>
#include <string_view>

// Small free functions on numbers, vectors and rotations. Angles are degrees.
namespace Math
{
inline constexpr float Pi = 3.14159265358979f;
inline constexpr Vector3 Up{0, 1, 0};
inline constexpr Vector3 Right{1, 0, 0};
inline constexpr Vector3 Forward{0, 0, 1};

constexpr float Clamp(float value, float min, float max)
{
    return value < min ? min : value > max ? max : value;
}
constexpr float Clamp01(float value)
{
    return Clamp(value, 0, 1);
}

constexpr float LerpUnclamped(float a, float b, float t)
{
    return a + (b - a) * t;
}
constexpr float Lerp(float a, float b, float t)
{
    return LerpUnclamped(a, b, Clamp01(t));
}
inline Vector2 Lerp(const Vector2& a, const Vector2& b, float t)
{
    return a + (b - a) * Clamp01(t);
}
inline Vector3 LerpUnclamped(const Vector3& a, const Vector3& b, float t)
{
    return a + (b - a) * t;
}
inline Vector3 Lerp(const Vector3& a, const Vector3& b, float t)
{
    return LerpUnclamped(a, b, Clamp01(t));
}
Color Lerp(const Color& a, const Color& b, float t);
// Where value lies between a and b, 0..1; 0 when a equals b.
constexpr float InverseLerp(float a, float b, float value)
{
    return a == b ? 0 : Clamp01((value - a) / (b - a));
}

float MoveTowards(float current, float target, float maxDelta);
Vector3 MoveTowards(const Vector3& current, const Vector3& target, float maxDelta);

// Value wrapped into [0, length).
float Repeat(float value, float length);
// The shortest turn from one angle to another, -180..180.
float DeltaAngle(float from, float to);
float MoveTowardsAngle(float current, float target, float maxDelta);

// Follows a target like a damped spring that never overshoots and arrives in about smoothTime seconds. Keep the
// velocity between calls.
float SmoothDamp(
    float current, float target, float& velocity, float smoothTime, float deltaTime,
    float maxSpeed = std::numeric_limits<float>::infinity());
Vector3 SmoothDamp(
    const Vector3& current, const Vector3& target, Vector3& velocity, float smoothTime, float deltaTime,
    float maxSpeed = std::numeric_limits<float>::infinity());

// Equal except for rounding errors of single precision.
bool Approximately(float a, float b);

// Unit length, or zero for a vector shorter than 0.00001.
Vector2 Normalize(const Vector2& vector);
Vector3 Normalize(const Vector3& vector);
float Distance(const Vector3& a, const Vector3& b);
float SqrMagnitude(const Vector3& vector);
// 0..180; 0 when either vector has no length.
float Angle(const Vector3& from, const Vector3& to);
Vector3 Project(const Vector3& vector, const Vector3& onto);
Vector3 ProjectOnPlane(const Vector3& vector, const Vector3& planeNormal);
Vector3 ClampMagnitude(const Vector3& vector, float maxLength);

// Rotations by angles about x, y and z, applied z first, then x, then y. Angles are read back in 0..360.
Quaternion FromEuler(const Vector3& degrees);
inline Quaternion FromEuler(float x, float y, float z)
{
    return FromEuler(Vector3(x, y, z));
}
Vector3 ToEuler(const Quaternion& rotation);
Quaternion AngleAxis(float degrees, const Vector3& axis);
// Turns forward to the direction, with the head as close to up as possible. No turn for a direction without length.
Quaternion LookRotation(const Vector3& direction, const Vector3& up = Up);
// The shortest turn from one direction to another.
Quaternion FromToRotation(const Vector3& from, const Vector3& to);
Quaternion Slerp(const Quaternion& a, const Quaternion& b, float t);
Quaternion RotateTowards(const Quaternion& from, const Quaternion& to, float maxDegrees);
// 0..180; 0 when the rotations count as equal.
float Angle(const Quaternion& a, const Quaternion& b);

// Smooth noise in 0..1; 0.5 wherever both coordinates are whole.
float PerlinNoise(float x, float y);

// Halves go to the even neighbour: 0.5 -> 0, 1.5 -> 2.
float RoundHalfToEven(float value);
double RoundHalfToEven(double value);
double RoundHalfToEven(double value, int decimals);
// Halves go away from zero: 0.5 -> 1, -0.5 -> -1.
inline double RoundHalfAwayFromZero(double value)
{
    return std::round(value);
}

// Whole numbers from floating point. Values out of range give the nearest end of the range, NaN gives 0.
template <class Integer = int>
Integer Truncate(double value)
{
    // The upper end itself may not be representable; twice half of it plus one is a power of two and always is.
    constexpr double tooLarge = 2.0 * (double(std::numeric_limits<Integer>::max() / 2 + 1));
    if (value >= tooLarge)
        return std::numeric_limits<Integer>::max();
    if (value <= double(std::numeric_limits<Integer>::min()))
        return std::numeric_limits<Integer>::min();
    return value != value ? Integer(0) : Integer(value);
}
template <class Integer = int>
Integer Ceil(double value)
{
    return Truncate<Integer>(std::ceil(value));
}
template <class Integer = int>
Integer Floor(double value)
{
    return Truncate<Integer>(std::floor(value));
}
// Halves go to the even neighbour.
template <class Integer = int>
Integer Round(double value)
{
    return Truncate<Integer>(RoundHalfToEven(value));
}

// A hash of a text that is the same on every machine and in every run.
constexpr std::uint32_t Hash(std::string_view text)
{
    std::uint32_t hash = 2166136261u;
    for (char c : text)
        hash = (hash ^ static_cast<unsigned char>(c)) * 16777619u;
    return hash;
}
} // namespace Math
