#pragma once

#include "engine/math/Vectors.h"

#include <string_view>

namespace Render
{
// The uniforms of all shaders.
inline constexpr const char* uniforms[] = {
    "ahead",         "ambientGround", "ambientSky",   "capsule",     "cloudColor",  "clouds",         "depths",
    "depthTerms",    "eye",           "feet",         "flatShaded",  "foamColor",   "fogColor",       "fogRange",
    "fromClip",      "holeRadius",    "wholeGives",   "lightColors", "lightCount",  "lightPlaces",    "mirror",
    "moon",          "nearness",      "noise",        "plainColor",  "shadowMap",   "shift",          "sight",
    "skyHorizon",    "skyTop",        "stars",        "strength",    "subjectAway", "sunColor",       "sunDisk",
    "time",          "toGlitter",     "toMirror",     "toShadow",    "toSun",       "viewProjection", "waterColor",
    "mirroredColor", "left",          "onSkin",       "across",      "trace",       "thinnest",       "toBox",
    "roomMin",       "roomMax",       "subjectInBox", "moved"};

// A uniform's index in that list. An unknown name doesn't compile.
struct Uniform
{
    size_t index = 0;

    consteval Uniform(const char* name)
    {
        while (std::string_view(uniforms[index]) != name)
            ++index;
    }
};

// A shader program with the places of its uniforms.
class ShaderProgram
{
public:
    ShaderProgram() = default;
    ShaderProgram(const char* vertexShader, const char* fragmentShader, const char* shared = "");
    ~ShaderProgram();
    ShaderProgram(ShaderProgram&& other) noexcept { *this = std::move(other); }
    ShaderProgram& operator=(ShaderProgram&& other) noexcept;

    int PlaceOf(Uniform uniform) const { return _places[uniform.index]; }
    unsigned Id() const { return _id; }
    explicit operator bool() const { return _id != 0; }
    void Use() const;

    // The program must be in use.
    void Set(Uniform uniform, const Vector3& value) const;
    void Set(Uniform uniform, float value) const;
    void Set(Uniform uniform, int value) const;
    void Set(Uniform uniform, const Matrix4& value) const;
    void Set(Uniform uniform, const Vector2& value) const;
    void Set(Uniform uniform, const Color& value) const;

private:
    unsigned _id = 0;
    std::array<int, std::size(uniforms)> _places = {};
};

// A line that sets a value for a shader that is built in several forms.
std::string Define(const char* name, int value);

} // namespace Render
