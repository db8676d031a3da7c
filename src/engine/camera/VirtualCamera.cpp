/*
 * Works out where the virtual cameras stand and look at each Move. The plain one only turns to its
 * target; the other two start at the figure they follow and cast a sphere towards the wanted
 * place, stopping short at walls but passing through whatever CanLookThrough accepts. OnEnable and
 * OnDisable add them to Cameras and take them out again. FreeLookCamera also carries its centre,
 * speed and distance from one Move to the next; after Snap, the next Move with something to follow
 * ignores these and jumps.
 */
#include "engine/camera/VirtualCamera.h"

#include "engine/camera/Cameras.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"

REGISTER_TYPE(VirtualCamera)
REGISTER_TYPE(ChaseCamera)
REGISTER_TYPE(FreeLookCamera)

namespace
{
// Posts, trunks and creatures would make the view jump when they pass behind the player, so they fade instead.
bool CanLookThrough(const Collider& thing)
{
    if (thing.LetsCamerasPass() || thing.GetComponent<NavMeshAgent>())
        return true;
    Ref<MeshRenderer> shown = thing.GetGameObject().GetComponentInParent<MeshRenderer>();
    if (!shown)
        shown = thing.GetGameObject().GetComponentInChildren<MeshRenderer>();
    if (shown && shown->Fades())
        return true;
    // Height doesn't count, so a tall trunk passes: extents of 0.3, 5 and 0.4 give 0.4, which is
    // below 0.7. A long low wall fails by its length.
    const Vector3 extents = thing.GetBounds().extents;
    return std::max(extents.x, extents.z) < 0.7f;
}

// How far a camera can go along this way before it meets a wall.
float FreeWay(const Ray& way, float length, float distanceToWalls, int mask)
{
    RaycastHit hit;
    const bool isStopped =
        Physics::SphereCast(way, distanceToWalls, hit, length, mask, Triggers::Ignore, CanLookThrough);
    // hit is only read after a hit; a free way gives exactly length, which IsSeenFrom relies on.
    return isStopped ? hit.distance : length;
}
} // namespace

void VirtualCamera::Move(float)
{
    if (lookAt)
        GetTransform().LookAt(lookAt->Position());
}

void VirtualCamera::OnEnable()
{
    Cameras::Current().Add(*this);
}

void VirtualCamera::OnDisable()
{
    Cameras::Current().Remove(*this);
}

void VirtualCamera::Describe(Fields& fields)
{
    fields("priority", priority);
    fields("fieldOfView", fieldOfView);
    fields("follow", follow);
    fields("lookAt", lookAt);
}

void ChaseCamera::Move(float)
{
    if (!follow)
        return;
    const auto go = [this](const Vector3& from, const Vector3& way)
    {
        const Ray ray{from, Math::Normalize(way)};
        return ray.At(FreeWay(ray, glm::length(way), distanceToWalls, collisionMask));
    };
    // Goes sideways first and back from there, so a wall beside the figure shortens the first leg
    // and the second starts on this side of it.
    const Vector3 shoulder = go(follow->Position(), follow->Rotation() * beside);
    GetTransform().SetPositionAndRotation(go(shoulder, follow->Forward() * -distance), follow->Rotation());
}

std::optional<Vector3> ChaseCamera::Subject() const
{
    return lookAt ? std::optional(lookAt->Position()) : std::nullopt;
}

void ChaseCamera::Describe(Fields& fields)
{
    VirtualCamera::Describe(fields);
    fields("beside", beside);
    fields("distance", distance);
    fields("collisionMask", collisionMask);
    fields("distanceToWalls", distanceToWalls);
}

void CameraAxis::Describe(Fields& fields)
{
    fields("value", value);
    fields("speed", speed);
    fields("isInverted", isInverted);
}

void FreeLookCamera::Orbit::Describe(Fields& fields)
{
    fields("height", height);
    fields("radius", radius);
}

FreeLookCamera::Orbit FreeLookCamera::OrbitAt(float height) const
{
    // A smooth curve through all three rings.
    const float share = Math::Clamp01(height);
    // Weights of a parabola that add up to 1 and pick a single ring at 0, 0.5 and 1. At 0.25 they
    // are 0.375, 0.75 and -0.125, so the default heights 0.3, 1.6 and 4.2 give 0.7875.
    const float low = (1 - share) * (1 - 2 * share), middle = 4 * share * (1 - share), high = share * (2 * share - 1);
    return {
        orbits[0].height * low + orbits[1].height * middle + orbits[2].height * high,
        orbits[0].radius * low + orbits[1].radius * middle + orbits[2].radius * high};
}

void FreeLookCamera::Move(float seconds)
{
    // The axes turn even with nothing to follow, so input isn't lost.
    x.Move(seconds);
    x.value = Math::Repeat(x.value, 360);
    y.Move(seconds);
    y.value = Math::Clamp01(y.value);
    if (!follow)
        return;

    const Vector3 wanted = follow->Position() + offset;
    _center = _isPlaced ? Math::SmoothDamp(_center, wanted, _velocity, smoothTime, seconds) : wanted;
    // The remainder takes the short way round: from 350 to 10 degrees the difference is -340,
    // which becomes 20.
    const float turned = std::remainder(x.value - std::exchange(_lastHeading, x.value), 360.f);
    constexpr float evenly = 10, least = 1e-3f; // evens out a mouse that moves in jerks
    _turning = _isPlaced ? Math::Lerp(_turning, turned / std::max(seconds, least), seconds * evenly) : 0;
    const Quaternion heading = Math::FromEuler(0, x.value, 0);
    const Orbit orbit = OrbitAt(y.value);
    const Vector3 back = heading * Vector3(0, orbit.height + rise, -orbit.radius);
    const Vector3 way = back + heading * Vector3(beside, 0, 0); // the closer the camera, the less beside
    const float length = glm::length(way);
    const Ray ray{_center, Math::Normalize(way)};
    const float free = FreeWay(ray, length, distanceToWalls, collisionMask);
    // Moves out gently, but in quickly before a wall comes between; at once only as far as the figure would be hidden.
    const float out = Math::Lerp(_distance, length, seconds * 4);
    if (!_isPlaced)
        _distance = free;
    else if (const float soonFree = std::min(free, FreeWaySoon(ray, length)); out <= soonFree)
        _distance = out;
    else
    {
        constexpr float speedIn = 25, step = 0.2f; // metres a second, metres
        // At 60 frames a second this is at most about 0.42 metres a frame, and it stops at
        // soonFree.
        _distance = std::max(soonFree, _distance - seconds * speedIn);
        // Still behind the wall: takes steps of 0.2 metres inwards until the eye sees the figure,
        // or at the latest until free, so the loop ends.
        while (_distance > free && !IsSeenFrom(ray.At(_distance)))
            _distance = std::max(free, _distance - step);
    }
    _isPlaced = true;
    Vector3 position = ray.At(_distance);
    // Only the position is raised; _distance stays as it was for the next Move.
    position.y = std::max(position.y, lowest);
    const bool looksElsewhere = lookAt && !(lookAt == follow);
    GetTransform().SetPositionAndRotation(
        position, Math::LookRotation(looksElsewhere ? lookAt->Position() - position : -back));
}

// The free way a moment from now, if the player keeps moving and turning like this.
float FreeLookCamera::FreeWaySoon(const Ray& way, float length) const
{
    constexpr float soon = 0.1f; // seconds
    constexpr float rest = 0.8f; // metres, added since the player may stop before the wall
    // At 90 degrees a second, the direction turns by 9 degrees. The result may exceed length, so
    // Move caps it with free.
    const Ray later{way.origin + _velocity * soon, Math::FromEuler(0, _turning * soon, 0) * way.direction};
    return FreeWay(later, length, distanceToWalls, collisionMask) + rest;
}

// The eye must see one shoulder, and mustn't be inside an object.
bool FreeLookCamera::IsSeenFrom(const Vector3& eye) const
{
    constexpr float closest = 0.16f, thin = 0.02f, halfWidth = 0.25f; // metres
    // Move has checked follow before this is called. With the default offset the chest is 0.98
    // metres above the followed object's position.
    const Vector3 chest = follow->Position() + offset * 0.7f,
                  right = Math::FromEuler(0, x.value, 0) * Vector3(halfWidth, 0, 0);
    const auto isFree = [&](const Vector3& shoulder)
    {
        const float length = Math::Distance(shoulder, eye);
        return FreeWay({shoulder, Math::Normalize(eye - shoulder)}, length, thin, collisionMask) >= length;
    };
    return (isFree(chest - right) || isFree(chest + right)) &&
           std::ranges::all_of(
               Physics::OverlapSphere(eye, closest, collisionMask, Triggers::Ignore),
               [](const Ref<Collider>& thing) { return CanLookThrough(*thing); });
}

std::optional<Vector3> FreeLookCamera::Subject() const
{
    return follow ? std::optional(follow->Position() + offset / 2.0f) : std::nullopt;
}

void FreeLookCamera::OnEnable()
{
    VirtualCamera::OnEnable();
    // Without this the camera would glide in from where it stood when it was disabled.
    Snap();
}

void FreeLookCamera::Describe(Fields& fields)
{
    VirtualCamera::Describe(fields);
    fields("x", x);
    fields("y", y);
    fields("orbits", orbits);
    fields("offset", offset);
    fields("beside", beside);
    fields("smoothTime", smoothTime);
    fields("collisionMask", collisionMask);
    fields("distanceToWalls", distanceToWalls);
}
