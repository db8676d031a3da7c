#pragma once

#include "engine/math/Shapes.h"
#include "engine/render/Picture.h"

#include <optional>

// What stands between the eye and the camera's subject gives way: it dissolves where it hides the subject, and where it
// is so close that it covers the view.
namespace Render
{

constexpr float small = 1.5f; // metres, the radius of what always gives way, whether it `fades` or not

struct Ball
{
    Vector3 center;
    float radius;
};

// How something gives way, as the shader needs to know it. Lengths are metres.
struct Opening
{
    float hole = 0;      // the radius of what opens around the sight
    float nearby = 0;    // all of it fades so close to the eye
    float figure = 0;    // so close before the middle of the subject nothing opens
    float whole = rooms; // 0..1: its far side opens, too, or that would hang in the air
    float left = 1;      // of all of it, 0..1

    static constexpr float rooms = -1;  // one looks into it: its far side stays
    static constexpr float gone = 0.7f; // the share of `nearby` within which nothing is left

    friend bool operator==(const Opening&, const Opening&) = default;
};

// The line from the eye to the subject, if there is one.
class Sight
{
public:
    static constexpr float middle = 1; // of the subject, above its feet
    // Small things that are in the way open alike, unless they are told to fade: those may be leaned on.
    static const Opening smallThing;

    Sight() = default;
    Sight(const Camera& camera, const Vector3& eye);

    const Vector3& ToSubject() const { return _way; }
    float Length() const { return _length; }
    Vector3 Direction() const { return _way / _length; }
    // Its product with a place, told from the eye, is how far along the sight an upright wall stands that goes through
    // that place. What is higher than the subject may be nearer to the eye and yet behind him.
    Vector3 Ahead() const;

    // How something gives way, if it does. The ball is around it in the world, the box around its mesh.
    std::optional<Opening> Open(const Instance& instance, const Ball& around, const Bounds& box) const;
    // What is left of mist, 0..1.
    float Thickness(const Particle& particle) const;

private:
    std::optional<Opening> OpenToSubject(const Instance& instance, const Ball& around, const Bounds& box) const;
    bool IsInTheWay(const Ball& ball) const;
    float ShareBefore(const Instance& instance, const Bounds& box) const;
    float HoleIn(const Instance& instance, const Bounds& box, float radius) const;

    bool _hasSubject = false;
    Vector3 _eye = {}, _subject = {}, _way = {}; // from the eye to the subject
    float _length = 0;
};

// GLSL: how solid something is at a place, told from the eye.
extern const char* const solidnessFunction;

} // namespace Render
