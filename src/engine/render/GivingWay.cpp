#include "engine/render/GivingWay.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>

namespace Render
{
namespace
{
// Metres.
constexpr float figure = 1.3f;        // around the middle of the subject
constexpr float worn = 0.7f;          // how far clothes and things in hand reach in front of that
constexpr float leanedOn = 0.05f;     // nobody wears a wall or a door, and the subject may lean on it
constexpr float smallestHole = 0.85f; // shows the subject itself
constexpr float largestHole = 4;
constexpr float fadeDistance = 2.6f; // from the eye; objects begin to fade there

constexpr float barely = 0.01f;

// How far the subject is below a ceiling or roof: nobody is inside that, or runs into it.
float DepthBelow(const Matrix4& toMesh, const Vector3& subject, const Bounds& box)
{
    return box.Min().y - (toMesh * Vector4(subject, 1)).y;
}

// 0 up to zero, then rising to 1 over this length.
float Rise(float value, float length)
{
    return std::clamp(value / length, 0.f, 1.f);
}
} // namespace

const Opening Sight::smallThing{.hole = smallestHole, .nearby = fadeDistance, .figure = worn};

Sight::Sight(const Camera& camera, const Vector3& eye)
    : _hasSubject(camera.hasSubject),
      _eye(eye),
      _subject(camera.subject),
      _way(camera.subject - eye),
      _length(std::max(glm::length(_way), 1e-3f))
{
}

Vector3 Sight::Ahead() const
{
    constexpr float steepest = 0.1f; // the least squared level part of the sight; from above, no wall is ahead
    const Vector3 direction = Direction(), level(direction.x, 0, direction.z);
    return level / std::max(glm::dot(level, level), steepest);
}

Vector3 Sight::Across() const
{
    const Vector3 way = Direction();
    return Vector3(way.z, 0, -way.x) / std::max(std::hypot(way.x, way.z), barely);
}

std::optional<Opening> Sight::Open(const Instance& instance, const Ball& around, const Bounds& box) const
{
    std::optional<Opening> opening = OpenToSubject(instance, around, box);
    if (instance.vanished > 0)
    {
        if (!opening)
            opening.emplace();
        opening->left = 1 - instance.vanished;
        if (!instance.isClosed)
            opening->trace *= opening->left;
    }
    return opening;
}

std::optional<Opening> Sight::OpenToSubject(const Instance& instance, const Ball& around, const Bounds& box) const
{
    const bool isSmall = around.radius < small;
    if (!_hasSubject || !(instance.fades || isSmall) || !IsInTheWay(around) || (!instance.isPaint && IsWorn(around)))
        return {};
    const float share = ShareBefore(instance, box) * Separation(instance, box);
    if (share <= 0)
        return {};
    const bool opensLittle = instance.outline.a > 0 || instance.isClosed; // it is aimed at, or its inside mustn't show
    if (isSmall && !opensLittle && !instance.fades)
        return smallThing;
    constexpr float soon = 0.5f; // metres
    const float below = instance.isMassive ? 0 : DepthBelow(glm::inverse(instance.matrix), _subject, box);
    const float trace = glm::mix(Opening::faint, Opening::fainter, Rise(below, soon));
    const float centerBefore = _length - glm::dot(around.center - _eye, _way) / _length;
    return Opening{
        .hole = share * (opensLittle ? smallestHole : HoleIn(instance, box, around.radius)),
        .nearby = opensLittle ? 0 : share * fadeDistance,
        .figure = leanedOn,
        .whole = instance.isMassive ? Rise(centerBefore - 0.5f, 0.5f) : Opening::rooms,
        .trace = instance.isSolid ? trace : 0};
}

// Whether a ball is within the subject, as its clothes are.
bool Sight::IsWorn(const Ball& ball) const
{
    return glm::distance(ball.center, _subject) + ball.radius <= figure;
}

// Whether a ball could hide some of the subject, or cover the view.
bool Sight::IsInTheWay(const Ball& ball) const
{
    const float share =
        std::clamp(glm::dot(ball.center - _eye, _way) / std::max(glm::dot(_way, _way), 1e-6f), 0.f, 1.f);
    return glm::distance(ball.center, _eye + _way * share) < ball.radius + figure ||
           glm::distance(ball.center, _eye) < ball.radius + fadeDistance;
}

// How much an object has to give way, 0 to 1. Objects that begin beyond the subject needn't; massive ones always do,
// since a crown may hang into the view.
float Sight::ShareBefore(const Instance& instance, const Bounds& box) const
{
    constexpr float wholeBeyond = 0.25f; // the cosine of the angle at which an object counts as beyond the subject
    if (instance.isMassive)
        return 1;
    const Vector3 inMesh(glm::inverse(instance.matrix) * Vector4(_subject, 1));
    const Vector3 nearest = glm::clamp(inMesh, box.Min(), box.Max());
    const Vector3 way = Vector3(instance.matrix * Vector4(nearest, 1)) - _subject;
    return 1 - Rise(glm::dot(way, _way) / std::max(glm::length(way) * _length, barely), wholeBeyond);
}

// How far a wall or ceiling stands between the eye and the subject, 0 to 1. With both on the same side of it, it only
// hides what is outside the room.
float Sight::Separation(const Instance& instance, const Bounds& box) const
{
    constexpr float thin = 0.3f, soon = 0.7f; // metres; the second from the eye to the wall, which opens by then
    const Matrix4& matrix = instance.matrix;
    const Matrix4 toMesh = glm::inverse(matrix);
    const Vector3 eye(toMesh * Vector4(_eye, 1)), subject(toMesh * Vector4(_subject, 1));
    for (int axis = 0; axis < 3; ++axis)
    {
        const float scale = glm::length(matrix[axis]);
        const float before = eye[axis] - box.center[axis], behind = subject[axis] - box.center[axis];
        if (box.extents[axis] * scale < thin && before * behind > 0)
            return 1 - Rise(std::abs(before) * scale, soon);
    }
    return 1;
}

// The radius of the hole. A crown or a wall opens widely, or it would hide what is beside the subject; a house does so
// only when the subject is inside, not at its door. Objects farther aside open less, so that nothing jumps.
float Sight::HoleIn(const Instance& instance, const Bounds& box, float radius) const
{
    constexpr int steps = 10;
    constexpr float beside = 2;    // metres from the sight; objects there open only the smallest hole
    constexpr float within = 0.5f; // metres outside at which the subject counts as fully outside
    constexpr float soon = 0.4f;   // metres from the door to where the whole room opens
    constexpr float room = 1;      // half the width of the smallest room; steps and eaves reach as far from the door
    const Matrix4& matrix = instance.matrix;
    const Matrix4 toMesh = glm::inverse(matrix);
    const Vector3 scale(glm::length(matrix[0]), glm::length(matrix[1]), glm::length(matrix[2]));
    const auto outsideOf = [&](const Vector3& place) // negative when inside
    { return (glm::abs(Vector3(toMesh * Vector4(place, 1)) - box.center) - box.extents) * scale; };
    const auto distanceTo = [&](const Vector3& place) { return glm::length(glm::max(outsideOf(place), Vector3(0))); };
    float aside = beside;
    for (int i = 0; i <= steps; ++i)
        aside = std::min(aside, distanceTo(glm::mix(_eye, _subject, float(i) / steps)));
    float widest = instance.widestHole, isOutside = Rise(distanceTo(_subject), within);
    const bool isOverhead = DepthBelow(toMesh, _subject, box) > 0;
    if (!instance.isMassive && !isOverhead && std::min(box.extents.x * scale.x, box.extents.z * scale.z) > room)
    {
        const Vector3 outside = outsideOf(_subject);
        const float depth = -std::max(outside.x, outside.z);
        widest = glm::mix(smallestHole, widest, Rise(depth - room, soon));
        isOutside = 1 - Rise(depth, room);
    }
    // An eye inside an object sees nothing else, unless the subject is inside too.
    const float alone = isOutside * (1 - Rise(distanceTo(_eye), within));
    widest = std::max(glm::mix(widest, largestHole, alone), smallestHole);
    return glm::mix(std::clamp(radius, smallestHole, widest), smallestHole, aside / beside);
}

Matrix4 Sight::ToBox(const Instance& instance, const Bounds& box) const
{
    const Matrix4& matrix = instance.matrix;
    const Vector3 center = Vector3(matrix * Vector4(box.center, 1)) - _eye;
    return glm::inverse(
        Matrix4(glm::normalize(matrix[0]), glm::normalize(matrix[1]), glm::normalize(matrix[2]), Vector4(center, 1)));
}

Bounds Sight::RoomIn(const Instance& instance, const Bounds& box) const
{
    constexpr float thickest = 1.3f; // metres, of a wall with what leans on it outside
    constexpr float soon = 0.3f;     // metres in which the eye or the subject gets through a wall
    const Matrix4 toBox = ToBox(instance, box);
    const Vector3 eye(toBox[3]), subject(toBox * Vector4(_way, 1));
    Vector3 size = box.extents;
    for (int axis = 0; axis < 3; ++axis)
        size[axis] *= glm::length(instance.matrix[axis]);
    const float thick = std::min({thickest, size.x, size.z});
    Vector3 ends[2] = {-size, size};
    for (const int axis : {0, 2})
        for (const int end : {0, 1})
        {
            const auto outside = [&](const Vector3& place)
            { return Rise((end ? place[axis] : -place[axis]) - size[axis] + thick / 2, soon); };
            ends[end][axis] *= 1 - std::abs(outside(eye) - outside(subject)) * thick / size[axis];
        }
    return {(ends[0] + ends[1]) / 2.f, (ends[1] - ends[0]) / 2.f};
}

// Mist thins close to the eye, and where it hides the subject. Glowing particles hide nothing, but they dazzle.
float Sight::Thickness(const Particle& particle) const
{
    const Vector3 place = particle.position - _eye;
    const float away = glm::length(place);
    if (particle.glowing)
    {
        constexpr float out = 1, full = 3; // distances in multiples of the particle's size
        return Rise(away / particle.size - out, full - out);
    }
    constexpr float thinnest = 0.15f;
    constexpr float gone = 0.3f; // the share of fadeDistance within which nothing is left
    constexpr float edge = 0.5f; // metres, since mist has no sharp edge
    const float near = std::clamp(away / fadeDistance - gone, 0.f, 1.f);
    if (!_hasSubject)
        return near;
    const float along = glm::dot(place, _way) / _length;
    const float aside = std::sqrt(std::max(away * away - along * along, 0.f)) - particle.size / 2;
    const float before = std::clamp(_length - worn - along, 0.f, 1.f) * std::clamp(figure + edge - aside, 0.f, 1.f);
    return near * glm::mix(1.f, thinnest, before);
}

const char* const solidnessFunction = R"(
uniform vec3 sight;        // the direction from the eye to the subject
uniform vec3 ahead;        // Sight::Ahead()
uniform vec3 across;       // level, at a right angle to the sight
uniform float subjectAway; // the distance to the subject, less Opening::figure
uniform float feet;        // the height of the subject's feet above the eye
uniform float holeRadius;
uniform float wholeGives;  // Opening::whole
uniform vec2 nearness;     // where objects fade close to the eye: 1 / length, start / length
uniform float left;
uniform float trace;       // Opening::trace
uniform mat4 toBox;        // Sight::ToBox()
uniform vec3 subjectInBox;
uniform vec3 roomMin;      // Sight::RoomIn()
uniform vec3 roomMax;

bool IsMassive() { return wholeGives >= 0.0; }
float Away(vec3 place) { return IsMassive() ? length(place.xz) : length(place); } // a trunk is as near as its foot

// How far the subject is in a room that opens as a whole, 0 to 1. What opens less only shows the subject itself.
float InRoom() { return IsMassive() ? 0.0 : clamp(holeRadius - 1.0, 0.0, 1.0); }

// How much of a room's wall stays because both the subject and the eye are in front of it: it hides only what is outside,
// and without it nobody would find the door. Far behind the subject nothing stays. The ends of stones face the subject too,
// but there is more behind them than a wall, or they lie within one that gives way.
float Stays(vec3 place)
{
    const float beside = 0.25, below = 0.7, back = 2.4; // metres from the subject: to walls, the floor, towards the eye
    const float thickest = 2.5;                         // metres; a tower's round wall is that far within its box
    const float edge = 0.15;
    vec3 normal = cross(dFdx(place), dFdy(place));
    vec3 facing = mat3(toBox) * (normal * -sign(dot(normal, place)));
    // Stones are uneven, but their wall gives way as one. Some sides of a round tower lie right between two axes.
    vec3 much = abs(facing) * vec3(1.0, 1.0, 0.95);
    vec3 side = sign(facing) * step(max(much.x, max(much.y, much.z)), much);
    vec3 inBox = mat3(toBox) * place + toBox[3].xyz;
    vec3 toEnd = min(inBox - roomMin, roomMax - inBox);
    vec3 within = mix(toEnd, thickest - toEnd, abs(side));
    float ofEye = dot(toBox[3].xyz - inBox, side), ofSubject = dot(subjectInBox - inBox, side);
    float inside = min(ofEye, ofSubject - (side.y > 0.5 ? below : beside));
    inside = min(inside, dot(place, ahead) - subjectAway + back);
    inside = min(inside, min(within.x, min(within.y, within.z)));
    return InRoom() * clamp(inside / edge, 0.0, 1.0);
}

float Solidness(vec3 place)
{
    const float taller = 0.7;                     // how much farther the hole reaches up and down than sideways
    const float floorEdge = 0.125, onFloor = 0.6; // the hole begins this many edges above the floor
    const float holeEdge = 0.4, lastEdge = 0.25;  // the soft edges around the hole and towards the subject
    float along = dot(place, sight);
    vec3 off = abs(place - sight * along);
    float aside = length(vec3(off.x, max(off.y - taller, 0.0), off.z));
    float above = clamp((place.y - feet) / floorEdge - onFloor, 0.0, 1.0);
    if (IsMassive()) // it opens from foot to top, or a trunk would look like a stump
    {
        aside = abs(dot(place, across));
        above = 1.0;
    }
    float before = clamp((subjectAway - dot(place, ahead)) / lastEdge, 0.0, 1.0);
    float gives = max(before, wholeGives) * above;
    gives = gl_FrontFacing || !IsMassive() ? gives : wholeGives;
    float solid = 1.0 - gives * clamp((holeRadius - aside) / holeEdge, 0.0, 1.0);
    solid = min(solid, max(1.0 - before, clamp(Away(place) * nearness.x - nearness.y, 0.0, 1.0)));
    return left * (IsMassive() ? solid : max(solid, Stays(place)));
}

// How visible the faint shape is that stays at an open place. Edges and sides are more so than what faces the eye, to
// tell a trunk or a wall, and so is the foot of a wall. Leaves and roofs are less: they cover much of the view, and stop
// nobody. Of a room's wall only the foot shows there, or its stones and beams would veil what is in the room.
float Trace(vec3 place, vec3 color)
{
    const float side = 2.8, light = 0.35, foot = 2.0; // times as much as of a trunk that faces the eye
    const float wall = 1.1, wallBefore = 0.7;         // the same; the second where it would veil the subject
    const float footHeight = 0.8, veil = 0.6; // metres; what is closer to the eye than the veil would cover the view
    const float clear = 0.5, around = 1.5;    // metres from the sight, from where the wall shows more and more
    const float free = 2.4, wide = 2.7;       // the same for a room's: most small rooms are free of it
    vec3 normal = normalize(cross(dFdx(place), dFdy(place)));
    float much = mix(side, 1.0, abs(dot(normal, normalize(place))));
    bool isLeaf = IsMassive() && color.g > color.r;
    much *= isLeaf ? light : mix(1.0, light, abs(normal.y));
    if (!IsMassive())
    {
        // A closed house that has vanished covers the whole view.
        float aside = length(place - sight * dot(place, sight));
        float high = mix(wallBefore, wall, left * smoothstep(clear, around, aside));
        high *= mix(1.0, smoothstep(free, wide, aside), InRoom());
        much *= mix(foot, high, clamp((place.y - feet) / footHeight, 0.0, 1.0));
    }
    return trace * much * clamp(Away(place) / veil - 1.0, 0.0, 1.0);
})";

} // namespace Render
