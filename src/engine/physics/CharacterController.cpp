#include "engine/physics/CharacterController.h"

#include "engine/math/Math.h"
#include "engine/object/Fields.h"
#include "engine/physics/Convert.h"
#include "engine/physics/Physics.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/PushOut.h"
#include "engine/physics/Rigidbody.h"
#include "engine/time/Time.h"

#include <btBulletDynamicsCommon.h>

#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

REGISTER_TYPE(CharacterController)

namespace
{
// One move of a capsule through the world. Positions are those of the capsule's centre.
class Walk
{
public:
    Walk(const CharacterController& controller, btCollisionWorld& world, float skin)
        : _controller(controller),
          _world(world),
          _shape(static_cast<const btConvexShape&>(*controller.Proxy()->shape)),
          _skin(skin),
          _steepest(std::cos(glm::radians(controller.SlopeLimit())))
    {
        btVector3 min, max;
        _shape.getAabb(btTransform::getIdentity(), min, max);
        _halfHeight = max.y();
    }

    struct Result
    {
        btVector3 position;
        bool isGrounded = false;
        bool isOnEdge = false; // the character stands on an edge
        int flags = CollisionFlags::None;
        bool isPushing = false;       // the obstacle is a free body, which gives way
        btVector3 detour{0, 0, 0};    // the way past an obstacle, left or right; zero if there is none
        btVector3 steepFace{0, 0, 0}; // the face that the character came down on, if it is too steep to stand on
        std::vector<ControllerHit> hits;
    };

    Result Go(
        const btVector3& start, const btVector3& motion, const btVector3& lastMove,
        const CharacterController::Detour& detour) const
    {
        constexpr float enough = 9; // metres of a detour that led nowhere
        const btVector3 from = PushOut(start, _controller, _world);
        Result result = Step(from, motion);
        const btVector3 sideways(motion.x(), 0, motion.z());
        const btVector3 moved(result.position.x() - from.x(), 0, result.position.z() - from.z());
        // On a detour, the next step may be free and yet lead back to where the character was stuck.
        const btVector3 stuckAt = ToBullet(detour.stuckAt), flat(1, 0, 1);
        const bool goesBack = detour.isOn && !sideways.isZero() &&
                              ((result.position - stuckAt) * flat).length2() < ((from - stuckAt) * flat).length2() &&
                              !IsFreeAhead(from, sideways.normalized());
        const bool isBlocked = (result.flags & CollisionFlags::Sides) != 0;
        if ((!isBlocked && !goesBack) || result.isPushing || motion.y() > 0)
            return result;
        // A character that only brushes along an obstacle doesn't climb it, unless the climb has begun.
        const bool isClimbing = lastMove.y() > 0 && lastMove.x() == 0 && lastMove.z() == 0;
        if (isBlocked && (isClimbing || moved.length() < 0.9f * sideways.length()) &&
            std::ranges::any_of(result.hits, [this](const ControllerHit& hit) { return IsClimbable(hit); }) &&
            ClimbOnto(from, motion, result))
            return result;
        const bool isStopped = moved.length() < 0.3f * sideways.length() || moved.dot(lastMove) < 0 || goesBack;
        if (!isStopped || detour.tried >= enough || _controller.Sidestep() <= 0)
            return result;
        const btVector3 ahead = sideways.normalized();
        const float side = btVector3(ahead.z(), 0, -ahead.x()).dot(lastMove) < 0 ? -1.0f : 1.0f;
        btVector3 aside(0, 0, 0);
        constexpr float leastWay = 0.5f; // metres that a way past the obstacle goes before it may turn back
        const bool hasJustTurned = (ToBullet(detour.turnedAt) - start).length() < leastWay;
        const btVector3 notBackFrom = hasJustTurned ? ToBullet(detour.way) : btVector3(0, 0, 0);
        for (const float turn : {0.0f, 0.7f, -0.7f, 1.1f, -1.1f}) // radians
            if (aside.isZero() && (turn == 0 || detour.isOn || IsCaught(result.hits)))
                aside = FindWayRound(from, ahead.rotate({0, 1, 0}, side * turn), lastMove, notBackFrom);
        if (aside.isZero())
            return result;
        constexpr float speed = 0.5f;
        Result round = Step(from, aside * (speed * sideways.length()) + btVector3(0, motion.y(), 0));
        round.detour = aside;
        round.flags |= result.flags;
        round.hits.insert(round.hits.begin(), result.hits.begin(), result.hits.end());
        return round;
    }

private:
    static constexpr float freeDepth = 0.5f; // metres that must be free ahead, beside an obstacle

    Result Step(const btVector3& from, const btVector3& motion) const
    {
        const btVector3 sideways(motion.x(), 0, motion.z());
        const bool mayStep = sideways.length2() > 1e-10f && motion.y() <= 0;

        // Moves up by a step, along, and down again. If that ends on ground too steep or too high, no step is made.
        bool isSteep = false;
        Result result = Try(from, motion, mayStep ? _controller.StepOffset() : 0, isSteep);
        const bool isHigher = result.position.y() > from.y() + 1e-3f;
        if (isHigher && (isSteep || EndsOnLedge(result, from, motion, _controller.StepOffset())))
            result = Try(from, motion, 0, isSteep);
        // An obstacle may hang too low for the step up, but leave room without it.
        else if (mayStep && (result.flags & CollisionFlags::Sides) != 0)
        {
            const Result low = Try(from, motion, 0, isSteep);
            if (!isSteep && (low.position - result.position).dot(sideways) > 0.05f * sideways.length2())
                result = low;
        }
        if (result.isGrounded && result.steepFace.y() > 0)
            SlideDown(result, -motion.y() - std::max(0.0f, from.y() - result.position.y()));
        return result;
    }

    // Whether a step up leads onto a ledge of a built thing that is too narrow for a foot, along the edge or in front
    // of a wall. The character would slip off there and step up again, over and over.
    bool EndsOnLedge(const Result& up, const btVector3& from, const btVector3& motion, float rise) const
    {
        const btVector3 sideways(motion.x(), 0, motion.z());
        if (!up.isOnEdge || !IsClimbable(up.hits.back()) || sideways.isZero())
            return false;
        const btVector3 ahead = sideways.normalized() * _controller.Radius();
        bool isSteep = false;
        const Result farther = Try(from, ahead + btVector3(0, motion.y(), 0), rise, isSteep);
        const bool isStopped = (farther.flags & CollisionFlags::Sides) != 0;
        return farther.isOnEdge && (isStopped || farther.position.y() < up.position.y() + 1e-3f);
    }

    bool IsClimbable(const ControllerHit& hit) const
    {
        return _controller.Climb() > 0 && hit.collider->GetGameObject().Tag() == _controller.ClimbTag();
    }

    // Climbs towards the top of an obstacle, if the character can stand there. The higher it has climbed, the less room
    // a lintel above a doorway leaves for lifting it.
    bool ClimbOnto(const btVector3& from, const btVector3& motion, Result& result) const
    {
        const auto climbs = [&](float share) { return ClimbOnto(from, motion, share * _controller.Climb(), result); };
        return std::ranges::any_of(std::array{1.0f, 0.75f, 0.5f, 0.25f}, climbs);
    }

    bool ClimbOnto(const btVector3& from, const btVector3& motion, float rise, Result& result) const
    {
        constexpr float steepness = 1.5f; // of the way up
        const btVector3 sideways(motion.x(), 0, motion.z());
        // Looks ahead as far as a foot needs.
        const btVector3 ahead = sideways.normalized() * std::max(sideways.length(), 0.1f);
        bool isSteep = false;
        const Result top = Try(from, ahead + btVector3(0, motion.y(), 0), rise, isSteep);
        const float height = top.position.y() - from.y();
        if (isSteep || !top.isGrounded || !IsClimbable(top.hits.back()) || height < 2 * _skin ||
            EndsOnLedge(top, from, motion, rise))
            return false;
        result.position = from + btVector3(0, std::min(height, steepness * sideways.length()), 0);
        result.isGrounded = true;
        return true;
    }

    bool IsFreeAhead(btVector3 position, const btVector3& ahead) const
    {
        Stop stop;
        Sweep(position, btVector3(0, _controller.StepOffset(), 0), stop);
        return !Sweep(position, ahead * freeDepth, stop);
    }

    // Whether the character is stuck between two faces. Only then may it turn off its way to get round an obstacle.
    static bool IsCaught(const std::vector<ControllerHit>& hits)
    {
        const auto face = [](const ControllerHit& hit)
        { return Math::Normalize(Vector3(hit.normal.x, 0, hit.normal.z)); };
        const auto isWall = [&](const ControllerHit& hit) { return hit.normal.y < 0.9f && face(hit) != Vector3(); };
        const auto first = std::ranges::find_if(hits, isWall);
        return std::any_of(
            first, hits.end(),
            [&](const ControllerHit& hit) { return isWall(hit) && glm::dot(face(*first), face(hit)) < 0.9f; });
    }

    // A character that runs straight into a narrow obstacle passes it on the left or right, if there is room. The side
    // on which it already moves is tried first, and none that leads back the way `notBackFrom`.
    btVector3 FindWayRound(
        const btVector3& from, const btVector3& ahead, const btVector3& lastMove, const btVector3& notBackFrom) const
    {
        btVector3 side(ahead.z(), 0, -ahead.x());
        if (side.dot(lastMove) < 0)
            side = -side;
        for (const btVector3& way : {side * 0.4f, -side * 0.4f, side, -side})
        {
            if (way.dot(notBackFrom) < 0)
                continue;
            const btVector3 step(0, _controller.StepOffset(), 0), level(0, 0, 0);
            const auto isFree = [&](btVector3 position, const btVector3& rise)
            {
                Stop stop;
                if (Sweep(position, way * _controller.Sidestep(), stop))
                    return false;
                Sweep(position, rise, stop);
                return !Sweep(position, ahead * freeDepth, stop);
            };
            btVector3 raised = from;
            Stop ceiling;
            const bool isLow = Sweep(raised, step, ceiling);
            // Below a low ceiling there may be a way without the step, or room for it farther on.
            if (isFree(raised, level) || (isLow && (isFree(from, level) || isFree(raised, from + step - raised))))
                return way.normalized();
        }
        return {0, 0, 0};
    }

    struct Stop
    {
        const btCollisionObject* object = nullptr;
        btVector3 point;
        btVector3 normal;
        float moved = 0;
    };

    bool IsInWay(const btBroadphaseProxy* proxy) const
    {
        return _controller.IsStoppedBy(*static_cast<const btCollisionObject*>(proxy->m_clientObject));
    }

    static btTransform At(const btVector3& position) { return btTransform(btQuaternion::getIdentity(), position); }

    Result Try(const btVector3& from, const btVector3& motion, float rise, bool& isSteep) const
    {
        Result result;
        btVector3 position = from;
        const float up = std::max(0.0f, motion.y());
        Stop stop;
        if (up + rise > 0 && Sweep(position, btVector3(0, up + rise, 0), stop) && stop.moved < up &&
            !SlideUp(position, up - stop.moved, stop))
            Note(result, stop, CollisionFlags::Above, btVector3(0, up, 0));
        Slide(result, position, btVector3(motion.x(), 0, motion.z()));
        const float down = std::max(0.0f, position.y() - from.y() - up) + std::max(0.0f, -motion.y());
        isSteep = false;
        if (down > 0 && Sweep(position, btVector3(0, -down, 0), stop))
        {
            Note(result, stop, CollisionFlags::Below, btVector3(0, -down, 0));
            result.isGrounded = true;
            const bool isSlope = std::max(stop.normal.y(), SurfaceNormal(stop).y()) < _steepest;
            if (isSlope)
                result.steepFace = stop.normal;
            result.isOnEdge = !isSlope && stop.normal.y() < _steepest;
            isSteep = isSlope ||
                      stop.point.y() - (from.y() - _halfHeight) > std::max(rise, _controller.StepOffset()) + 2 * _skin;
        }
        result.position = position;
        return result;
    }

    // A jump goes on along a wall that leans over the character, as it may lead out of a nook. False if a ceiling ends
    // it.
    bool SlideUp(btVector3& position, float height, Stop stop) const
    {
        constexpr int mostTurns = 4;
        constexpr float clearance = 3e-4f; // keeps off each face, or the next sweep would hit it again
        btVector3 rest(0, height, 0), last(0, 0, 0);
        for (int turn = 0; turn < mostTurns; ++turn)
        {
            const btVector3 face = stop.normal;
            if (face.y() < -_steepest)
                return false;
            rest += face * (clearance - rest.dot(face));
            if (const btVector3 edge = last.cross(face); rest.dot(last) < 0 && edge.length2() > 1e-6f)
                rest = edge * (rest.dot(edge) / edge.length2()) + (last + face) * clearance;
            if (rest.y() < 1e-3f)
                return false;
            if (!Sweep(position, rest, stop))
                return true;
            rest *= 1 - stop.moved / rest.length();
            last = face;
        }
        return true;
    }

    // A character slides down a steep face. If it is stuck between two, it counts as grounded, so that it can jump out.
    void SlideDown(Result& result, float height) const
    {
        const btVector3& face = result.steepFace;
        const btVector3 way = btVector3(0, -height, 0) + face * (height * face.y() + 3e-4f);
        Stop stop;
        if (height <= 0)
            return;
        Sweep(result.position, way, stop);
        result.isGrounded = stop.moved < 0.1f * way.length();
    }

    // Moves the position until it is a skin's width away from an obstacle. True if there is one.
    bool Sweep(btVector3& position, const btVector3& motion, Stop& stop) const
    {
        struct Nearest : btCollisionWorld::ClosestConvexResultCallback
        {
            Nearest(const Walk& owner, const btVector3& from, const btVector3& to)
                : ClosestConvexResultCallback(from, to),
                  walk(owner),
                  direction((to - from).normalized())
            {
            }
            bool needsCollision(btBroadphaseProxy* proxy) const override { return walk.IsInWay(proxy); }
            btScalar addSingleResult(btCollisionWorld::LocalConvexResult& result, bool isNormalInWorld) override
            {
                const btVector3 normal = isNormalInWorld ? result.m_hitNormalLocal
                                                         : result.m_hitCollisionObject->getWorldTransform().getBasis() *
                                                               result.m_hitNormalLocal;
                if (normal.dot(direction) >= -1e-5f)
                    return m_closestHitFraction; // the motion leads away from the obstacle, or along it
                return ClosestConvexResultCallback::addSingleResult(result, isNormalInWorld);
            }
            const Walk& walk;
            btVector3 direction;
        };
        stop = {};
        const float length = motion.length();
        if (length < 1e-6f)
            return false;
        const btVector3 direction = motion / length;
        const btVector3 end = position + direction * (length + _skin);
        Nearest nearest(*this, position, end);
        _world.convexSweepTest(&_shape, At(position), At(end), nearest);
        if (!nearest.hasHit())
        {
            position += motion;
            stop.moved = length;
            return false;
        }
        // The gap is measured along the normal; if the motion only grazes the face, along the motion.
        const float way = nearest.m_closestHitFraction * (length + _skin);
        const float against = -direction.dot(nearest.m_hitNormalWorld);
        stop.moved = std::clamp(way - _skin / (against < 0.2f ? 1.0f : against), 0.0f, length);
        stop.object = nearest.m_hitCollisionObject;
        stop.point = nearest.m_hitPointWorld;
        stop.normal = nearest.m_hitNormalWorld;
        position += direction * stop.moved;
        return true;
    }

    // Moves along the ground, and up slopes that can be walked on; a wall turns the rest of the motion along its face.
    void Slide(Result& result, btVector3& position, const btVector3& motion) const
    {
        constexpr int mostTurns = 8;
        constexpr float clearance = 3e-4f; // keeps off each face, or the next sweep would hit it again
        btVector3 walls[mostTurns];
        int wallCount = 0;
        btVector3 ground(0, 1, 0); // the latest ground that it met
        btVector3 rest = motion;
        for (int turn = 0; turn < mostTurns && rest.length2() > 1e-8f; ++turn)
        {
            Stop stop;
            if (!Sweep(position, rest, stop))
                return;
            const btVector3& face = stop.normal;
            rest *= 1 - stop.moved / rest.length();
            if (face.y() >= _steepest)
            {
                rest.setY((clearance - face.x() * rest.x() - face.z() * rest.z()) / face.y());
                ground = face;
                continue;
            }
            Note(result, stop, CollisionFlags::Sides, rest);
            btVector3 wall(face.x(), 0, face.z());
            if (wall.length2() < 1e-6f)
                return;
            wall.normalize();
            const btVector3 edge = ground.cross(face).normalized(); // where the wall and the ground meet
            rest = edge * rest.dot(edge) + (wall + ground) * clearance;
            for (int i = 0; i < wallCount; ++i)
                if (rest.dot(walls[i]) < -1e-5f && walls[i].dot(wall) < 0.9f)
                    return; // a corner
            walls[wallCount++] = wall;
            if (rest.dot(motion) < -1e-4f)
                return;
        }
    }

    // The normal of the face under the contact. A capsule that stands on an edge would report a slanted one.
    btVector3 SurfaceNormal(const Stop& stop) const
    {
        const btVector3 from =
            stop.point + btVector3(0, 0.05f, 0) - btVector3(stop.normal.x(), 0, stop.normal.z()) * 0.01f;
        const btVector3 to = from - btVector3(0, 0.2f, 0);
        btCollisionWorld::ClosestRayResultCallback nearest(from, to);
        nearest.m_flags = btTriangleRaycastCallback::kF_UseGjkConvexCastRaytest;
        btCollisionWorld::rayTestSingle(
            At(from), At(to), const_cast<btCollisionObject*>(stop.object), stop.object->getCollisionShape(),
            stop.object->getWorldTransform(), nearest);
        return nearest.hasHit() ? nearest.m_hitNormalWorld : stop.normal;
    }

    static void Note(Result& result, const Stop& stop, int flag, const btVector3& motion)
    {
        const ColliderProxy& hit = *PhysicsWorld::ColliderOf(stop.object);
        result.flags |= flag;
        result.isPushing |= flag == CollisionFlags::Sides && hit.isFree;
        result.hits.push_back(
            {hit.collider, ToVector(stop.point), ToVector(stop.normal), ToVector(motion / motion.length())});
    }

    const CharacterController& _controller;
    btCollisionWorld& _world;
    const btConvexShape& _shape;
    float _skin;
    float _steepest; // the lowest y that the normal of walkable ground can have
    float _halfHeight;
};
} // namespace

int CharacterController::Move(const Vector3& motion)
{
    if (!Proxy())
        return CollisionFlags::None;
    btDiscreteDynamicsWorld& world = Physics::Current().World().Sync();
    Vector3 start;
    Quaternion rotation;
    GetPose(start, rotation);
    constexpr float around = 3; // metres
    const Vector3 sideways(motion.x, 0, motion.z), ahead = Math::Normalize(sideways);
    if (Math::Distance(_detour.from, start) > around || glm::dot(_detour.ahead, ahead) < 0.98f)
        _detour = {.from = start, .ahead = ahead, .stuckAt = start, .isOn = _detour.isOn};
    const Walk::Result result =
        Walk(*this, world, _skinWidth).Go(ToBullet(start), ToBullet(motion), ToBullet(_lastMove), _detour);
    const Vector3 moved = ToVector(result.position) - start;
    if (const bool wasOn = std::exchange(_detour.isOn, !result.detour.isZero()); _detour.isOn && !wasOn)
        _detour.stuckAt = start;
    if (const Vector3 way = ToVector(result.detour); _detour.isOn)
    {
        if (glm::dot(way, _detour.way) <= 0)
            _detour.turnedAt = start;
        _detour.way = way;
    }
    if (_detour.isOn || std::hypot(moved.x, moved.z) < glm::length(sideways) / 2)
        _detour.tried += glm::length(sideways);
    _lastMove = moved;
    const float time = Time::DeltaTime();
    _velocity = time > 0 ? moved / time : Vector3();
    _isGrounded = result.isGrounded;
    if (moved != Vector3())
        GetTransform().SetPosition(GetTransform().Position() + moved);
    for (const ControllerHit& hit : result.hits)
        if (hit.collider)
            OnControllerHit(hit);
    return result.flags;
}

bool CharacterController::IsStoppedBy(const btCollisionObject& object) const
{
    const ColliderProxy* const other = PhysicsWorld::ColliderOf(&object);
    return other && other != Proxy() && !other->isTrigger &&
           !(other->body && !other->body->body->DetectsCollisions()) &&
           !Physics::Current().World().IsIgnored(*Proxy(), *other) &&
           !other->collider->GetTransform().IsChildOf(GetTransform());
}

Vector3 CharacterController::Position() const
{
    return GetTransform().Position();
}

void CharacterController::SetHeight(float height)
{
    _height = height;
    FormChanged();
}

void CharacterController::SetRadius(float radius)
{
    _radius = radius;
    FormChanged();
}

void CharacterController::SetCenter(const Vector3& center)
{
    _center = center;
    FormChanged();
}

void CharacterController::SetClimb(float height, std::string tag)
{
    _climb = height;
    _climbTag = std::move(tag);
}

void CharacterController::Describe(Fields& fields)
{
    Collider::Describe(fields);
    fields("center", _center);
    fields("height", _height);
    fields("radius", _radius);
    fields("stepOffset", _stepOffset);
    fields("slopeLimit", _slopeLimit);
    fields("skinWidth", _skinWidth);
    fields("sidestep", _sidestep);
    fields("climb", _climb);
    fields("climbTag", _climbTag);
}

void CharacterController::GetPose(Vector3& position, Quaternion& rotation) const
{
    position = GetTransform().Position() + GetTransform().LossyScale() * _center;
    rotation = glm::identity<Quaternion>();
}

std::shared_ptr<btCollisionShape> CharacterController::MakeShape(const Vector3& scale, bool) const
{
    const float radius = std::max(_radius * std::max(std::abs(scale.x), std::abs(scale.z)), 0.01f);
    const float middle = std::max(_height * std::abs(scale.y) - 2 * radius, 0.0f);
    return std::shared_ptr<btCollisionShape>(new btCapsuleShape(radius, middle));
}
