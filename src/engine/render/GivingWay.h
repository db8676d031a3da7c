#pragma once

#include "engine/math/Shapes.h"
#include "engine/render/Picture.h"

#include <optional>

// Objects between the eye and the camera's subject give way: they dissolve where they hide the subject, and where they
// are so close that they cover the view. A faint shape stays, since they still stop the player; of a room's wall it is
// little more than the foot, as in a doll's house.
namespace Render
{

constexpr float small = 1.5f; // metres; objects of a smaller radius always give way, even without `fades`

struct Ball
{
    Vector3 center;
    float radius;
};

// How an object gives way, in the form that the shader needs. Lengths are metres.
struct Opening
{
    float hole = 0;      // the radius of the hole around the sight
    float nearby = 0;    // the whole object fades this close to the eye
    float figure = 0;    // nothing opens this close in front of the subject's middle
    float whole = rooms; // 0..1: how far the far side opens too, as it would otherwise hang in the air
    float left = 1;      // how much of the whole object is left, 0..1
    float trace = faint; // how much stays where it opens

    static constexpr float faint = 0.3f;    // so that nobody runs into a wall that can't be seen
    static constexpr float fainter = 0.08f; // of a roof: its beams would cover the room
    static constexpr float rooms = -1;      // the player looks into a room, so its far side stays
    static constexpr float gone = 0.7f;     // the share of `nearby` within which nothing is left

    friend bool operator==(const Opening&, const Opening&) = default;
};

// The line from the eye to the subject, if there is one.
class Sight
{
public:
    static constexpr float middle = 1; // of the subject, above its feet
    // Small objects in the way all open like this, unless they are set to fade: those may be leaned on.
    static const Opening smallThing;

    Sight() = default;
    Sight(const Camera& camera, const Vector3& eye);

    const Vector3& ToSubject() const { return _way; }
    float Length() const { return _length; }
    Vector3 Direction() const { return _way / _length; }
    // Its product with a place, relative to the eye, says how far along the sight an upright wall through that place
    // stands. A place above the subject may be nearer to the eye and yet behind the subject.
    Vector3 Ahead() const;
    Vector3 Across() const; // level, at a right angle to the sight

    // How an object gives way, if it does. The ball is around it in the world, the box around its mesh.
    std::optional<Opening> Open(const Instance& instance, const Ball& around, const Bounds& box) const;
    // From places relative to the eye to metres from the middle of the object's box, along its sides.
    Matrix4 ToBox(const Instance& instance, const Bounds& box) const;
    // What is left of that box without the walls that stand between the eye and the subject.
    Bounds RoomIn(const Instance& instance, const Bounds& box) const;
    // How much of a particle of mist is left, 0..1.
    float Thickness(const Particle& particle) const;

private:
    std::optional<Opening> OpenToSubject(const Instance& instance, const Ball& around, const Bounds& box) const;
    bool IsWorn(const Ball& ball) const;
    bool IsInTheWay(const Ball& ball) const;
    float ShareBefore(const Instance& instance, const Bounds& box) const;
    float Separation(const Instance& instance, const Bounds& box) const;
    float HoleIn(const Instance& instance, const Bounds& box, float radius) const;

    bool _hasSubject = false;
    Vector3 _eye = {}, _subject = {}, _way = {}; // from the eye to the subject
    float _length = 0;
};

// GLSL: how solid an object is at a place, relative to the eye.
extern const char* const solidnessFunction;

} // namespace Render
