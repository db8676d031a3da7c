/*
 * Answers ray, sphere-sweep and overlap queries, and passes steps and ignored pairs on to the
 * physics world. A query first syncs the world, then the library proposes candidates, a Filter
 * drops those that the mask or the trigger setting excludes, and a narrow test turns the rest into
 * Hits, which are copied into the public results. Prepare gives rays and sweeps a direction of
 * unit length, so distances along them are in world units. FindAll and FindOverlaps each reuse one
 * static list, so a result has to be copied before the next such query, and two threads must not
 * run them at once.
 */
#include "engine/physics/Physics.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Convert.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/Rigidbody.h"

#include <btBulletDynamicsCommon.h>

#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

namespace
{
constexpr float farthest = 100000; // stands for "endless" where the library needs a number

struct Hit
{
    // Along the ray for rays and from the query's centre to the bounds for overlaps. SphereCast
    // keeps a fraction of its sweep here until it scales the final hit.
    float distance;
    const ColliderProxy* collider;
    Vector3 normal;
    int triangle;

    bool operator<(const Hit& other) const
    {
        // Age settles equal distances, so the result doesn't depend on the order in which the
        // library reports colliders.
        return distance != other.distance ? distance < other.distance : collider->age < other.collider->age;
    }
};

struct Filter
{
    int mask;
    Triggers triggers;

    // The collider behind a proxy, or none if the query doesn't see it.
    const ColliderProxy* Passes(const btBroadphaseProxy* proxy) const
    {
        const ColliderProxy* const collider =
            PhysicsWorld::ColliderOf(static_cast<const btCollisionObject*>(proxy->m_clientObject));
        // ColliderOf may return null, so that is checked before the layer is read.
        return collider && Layers::Contains(mask, collider->layer) &&
                       (triggers == Triggers::Include || !collider->isTrigger)
                   ? collider
                   : nullptr;
    }
};

// ---- One ray, one form. Exact where the library is off by some millimetres. The direction has unit length. ----

bool HitBox(
    const btBoxShape& box, const btTransform& pose, const btVector3& origin, const btVector3& direction, Hit& hit)
{
    // Works in the box's own space, where each axis bounds the ray between two planes. `enter` is
    // the last near plane that it crosses and `leave` the first far one; it hits if it enters
    // before it leaves. With half = 1, from.x = -5 and a ray along +x, near is (-1 + 5) / 1 = 4
    // and leave is (1 + 5) / 1 = 6, so the hit is at 4 with the normal -x.
    const btVector3 half = box.getHalfExtentsWithMargin();
    const btVector3 from = pose.invXform(origin);
    // A vector times a matrix uses the transpose, which for a rotation is the inverse. This turns
    // the direction into the box's space without applying the position.
    const btVector3 along = direction * pose.getBasis();
    float enter = -std::numeric_limits<float>::infinity(), leave = std::numeric_limits<float>::infinity();
    int axis = 0;
    for (int i = 0; i < 3; ++i)
    {
        if (std::abs(along[i]) < 1e-12f)
        {
            // A ray parallel to these two planes would divide by almost zero. It either misses for
            // good or is not limited by this axis.
            if (std::abs(from[i]) > half[i])
                return false;
            continue;
        }
        const float side = along[i] > 0 ? 1.0f : -1.0f;
        const float near = (-side * half[i] - from[i]) / along[i];
        if (near > enter)
        {
            enter = near;
            axis = i;
        }
        leave = std::min(leave, (side * half[i] - from[i]) / along[i]);
    }
    // A negative `enter` means that the ray starts inside the box or that the box lies behind it;
    // both count as a miss.
    if (enter > leave || enter < 0)
        return false;
    hit.distance = enter;
    hit.normal = ToVector(pose.getBasis().getColumn(axis)) * (along[axis] > 0 ? -1.0f : 1.0f);
    return true;
}

// A ray against a ball that is moved along a line, as in a capsule; with a = b it is a plain ball.
bool HitRound(
    const Vector3& a, const Vector3& b, float radius, const Vector3& farOrigin, const Vector3& direction, Hit& hit)
{
    const Vector3 axis = b - a;
    const float length2 = glm::dot(axis, axis);
    // Starts from close by, where single precision is fine enough.
    const float ahead =
        std::max(0.0f, glm::dot((a + b) * 0.5f - farOrigin, direction) - std::sqrt(length2) / 2 - radius * 1.01f);
    // `ahead` stops just short of a ball around the whole form, so no surface is skipped. For a
    // ball of radius 1 whose centre is 1000 away, it is 1000 - 0 - 1.01 = 998.99; the remaining
    // 0.01 is added back at the end and gives 999.
    const Vector3 origin = farOrigin + direction * ahead;
    // The clamp keeps the point between the two ends. With a = b there is no axis to divide by, so
    // the answer is a.
    const auto nearestOnAxis = [&](const Vector3& point)
    { return length2 > 0 ? a + axis * std::clamp(glm::dot(point - a, axis) / length2, 0.0f, 1.0f) : a; };
    if (const Vector3 out = origin - nearestOnAxis(origin); glm::dot(out, out) < radius * radius)
        return false; // the ray starts inside

    float best = std::numeric_limits<float>::infinity();
    const Vector3 from = origin - a;
    const float along = glm::dot(axis, direction), fromAlong = glm::dot(axis, from);
    // `across` is length2 times the squared sine of the angle between ray and axis. For a ray
    // almost parallel to the axis the equation degenerates, and the balls at the ends decide
    // alone; a plain ball has length2 = 0 and skips this too.
    if (const float across = length2 - along * along; across > 1e-6f * length2) // the cylinder between the ends
    {
        const float half = length2 * glm::dot(direction, from) - fromAlong * along;
        const float rest = length2 * glm::dot(from, from) - fromAlong * fromAlong - radius * radius * length2;
        // Solves across * t² + 2 * half * t + rest = 0, where the ray is one radius away from the
        // axis. A negative root means that it passes by.
        if (const float root = half * half - across * rest; root >= 0)
        {
            const float t = (-half - std::sqrt(root)) / across;
            // `place` is the position along the axis times its length, so 0 and length2 are the
            // ends. Beyond them the endless cylinder is not part of the form.
            if (const float place = fromAlong + t * along; t >= 0 && place > 0 && place < length2)
                best = t;
        }
    }
    // The form is the union of the cylinder and two balls, and the ray starts outside all of them,
    // so the smallest entry is the first touch.
    for (const Vector3& center : {a, b})
    {
        const Vector3 out = origin - center;
        const float half = glm::dot(direction, out);
        // Uses the distance of the line from the centre, which loses less precision than the usual half² - rest.
        const Vector3 off = out - direction * half;
        if (const float root = radius * radius - glm::dot(off, off); root >= 0)
            if (const float t = -half - std::sqrt(root); t >= 0)
                best = std::min(best, t);
    }
    if (!std::isfinite(best))
        return false;
    const Vector3 point = origin + direction * best;
    hit.distance = ahead + best;
    // The point lies one radius away from the axis, so the division yields unit length.
    hit.normal = (point - nearestOnAxis(point)) / radius;
    return true;
}

// Keeps the closest hit that the library reports for a single object. The fraction returned from
// addSingleResult tells the library how far it still has to look.
struct NearestOfOne : btCollisionWorld::RayResultCallback
{
    btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool isNormalInWorld) override
    {
        if (result.m_hitFraction >= m_closestHitFraction)
            return m_closestHitFraction;
        m_collisionObject = result.m_collisionObject;
        // The library gives some normals in the object's space; those are turned into world space
        // here, so `normal` has one meaning for the caller.
        normal = isNormalInWorld ? result.m_hitNormalLocal
                                 : result.m_collisionObject->getWorldTransform().getBasis() * result.m_hitNormalLocal;
        triangle = result.m_localShapeInfo ? result.m_localShapeInfo->m_triangleIndex : -1;
        return m_closestHitFraction = result.m_hitFraction;
    }
    btVector3 normal{0, 0, 0};
    int triangle = -1;
};

bool HitAnything(
    btCollisionObject& object, const btVector3& origin, const btVector3& direction, float maxDistance, Hit& hit)
{
    // Goes only as far as the form reaches, since a shorter ray is more exact.
    btVector3 min, max;
    object.getCollisionShape()->getAabb(object.getWorldTransform(), min, max);
    const float reach = ((min + max) / 2 - origin).dot(direction);
    const float radius = (max - min).length() / 2 + 0.01f;
    // Only the stretch around the bounds' centre can touch the form. For bounds of 2 x 2 x 2
    // centred 50 ahead, radius is 1.73 + 0.01 = 1.74 and the ray runs from 48.26 to 51.74. This
    // also makes an endless maxDistance finite.
    const float from = std::max(0.0f, reach - radius), to = std::min(maxDistance, reach + radius);
    if (to <= from)
        return false;
    const btQuaternion unturned = btQuaternion::getIdentity();
    NearestOfOne nearest;
    nearest.m_flags = btTriangleRaycastCallback::kF_UseGjkConvexCastRaytest;
    btCollisionWorld::rayTestSingle(
        btTransform(unturned, origin + direction * from), btTransform(unturned, origin + direction * to), &object,
        object.getCollisionShape(), object.getWorldTransform(), nearest);
    // A normal far from unit length gives no usable surface direction, so such a hit is dropped.
    if (!nearest.hasHit() || nearest.normal.length2() < 0.5f)
        return false;
    // The fraction refers to the shortened stretch, not to the whole ray: 0.5 between 48.26 and
    // 51.74 means a distance of 50.
    hit.distance = from + nearest.m_closestHitFraction * (to - from);
    hit.normal = ToVector(nearest.normal);
    hit.triangle = object.getCollisionShape()->isConcave() ? nearest.triangle : -1;
    return true;
}

bool HitOne(
    const ColliderProxy& collider, const btVector3& origin, const btVector3& direction, float maxDistance, Hit& hit)
{
    btCollisionObject& object = *collider.object;
    const btCollisionShape& shape = *object.getCollisionShape();
    const btTransform& pose = object.getWorldTransform();
    // Resets all fields, so callers may pass an uninitialised Hit, and the tests for boxes and
    // round forms can leave the triangle at -1.
    hit = {0, &collider, {}, -1};
    bool isHit = false;
    if (shape.getShapeType() == BOX_SHAPE_PROXYTYPE)
        isHit = HitBox(static_cast<const btBoxShape&>(shape), pose, origin, direction, hit);
    else if (shape.getShapeType() == SPHERE_SHAPE_PROXYTYPE)
    {
        const Vector3 center = ToVector(pose.getOrigin());
        const float radius = static_cast<const btSphereShape&>(shape).getRadius();
        isHit = HitRound(center, center, radius, ToVector(origin), ToVector(direction), hit);
    }
    else if (shape.getShapeType() == CAPSULE_SHAPE_PROXYTYPE)
    {
        const auto& capsule = static_cast<const btCapsuleShape&>(shape);
        // The half height excludes the round ends, so adding it to and subtracting it from the
        // origin gives the centres of the two balls.
        const btVector3 half = pose.getBasis().getColumn(capsule.getUpAxis()) * capsule.getHalfHeight();
        isHit = HitRound(
            ToVector(pose.getOrigin() - half), ToVector(pose.getOrigin() + half), capsule.getRadius(), ToVector(origin),
            ToVector(direction), hit);
    }
    else
        isHit = HitAnything(object, origin, direction, maxDistance, hit);
    // The tests for boxes and round forms don't know maxDistance, so it is applied here. A hit
    // exactly at the limit still counts.
    return isHit && hit.distance <= maxDistance;
}

// ---- A ray through the world ----

struct RayWalk : btBroadphaseRayCallback
{
    RayWalk(const btVector3& from, const btVector3& along, float maxDistance, const Filter& seen)
        : origin(from),
          direction(along),
          limit(maxDistance),
          filter(seen)
    {
        for (int i = 0; i < 3; ++i)
        {
            // A zero component gets a huge number instead of a division by zero; the broadphase
            // uses these inverses to find where the ray crosses the sides of a box.
            m_rayDirectionInverse[i] = direction[i] == 0 ? btScalar(BT_LARGE_FLOAT) : 1 / direction[i];
            m_signs[i] = m_rayDirectionInverse[i] < 0;
        }
        SetReach();
    }
    // The library leaves out boxes that begin exactly at the end of the ray.
    void SetReach() { m_lambda_max = std::min(limit, farthest) * 1.0001f + 0.001f; }

    // Called for each box that the broadphase finds on the ray. With `all` set it collects every
    // hit and leaves the limit alone; otherwise it keeps the nearest.
    bool process(const btBroadphaseProxy* proxy) override
    {
        Hit hit;
        const ColliderProxy* const collider = filter.Passes(proxy);
        if (!collider || !HitOne(*collider, origin, direction, limit, hit))
            return true;
        if (all)
            all->push_back(hit);
        else if (!nearest.collider || hit < nearest)
        {
            nearest = hit;
            // Shortening the ray lets the broadphase skip boxes that begin farther away. SetReach
            // has to follow, since the library reads m_lambda_max and not `limit`. A collider at
            // the same distance still passes HitOne, so the older one can win.
            limit = hit.distance;
            SetReach();
        }
        return true;
    }

    btVector3 origin, direction;
    float limit;
    Filter filter;
    Hit nearest{0, nullptr, {}, -1};
    std::vector<Hit>* all = nullptr;
};

// Needs a hit with a collider. The point is computed from the same unit direction that the
// distance was measured along.
void Fill(RaycastHit& result, const Hit& hit, const Vector3& origin, const Vector3& direction)
{
    result.point = origin + direction * hit.distance;
    result.normal = hit.normal;
    result.distance = hit.distance;
    result.triangleIndex = hit.triangle;
    result.collider = hit.collider->collider;
}

bool Prepare(const Ray& ray, float maxDistance, Vector3& direction)
{
    const float length = glm::length(ray.direction);
    // The negated comparisons also reject NaN, for which each comparison is false. An infinite
    // maxDistance is allowed, an infinite direction is not.
    if (!(length > 1e-9f) || !(maxDistance > 0) || !std::isfinite(length))
        return false;
    direction = ray.direction / length;
    return true;
}

bool FindNearest(const Ray& ray, float maxDistance, const Filter& filter, Hit& hit, Vector3& direction)
{
    if (!Prepare(ray, maxDistance, direction))
        return false;
    btDiscreteDynamicsWorld& world = Physics::Current().World().Sync();
    RayWalk walk(ToBullet(ray.origin), ToBullet(direction), maxDistance, filter);
    // The end has to be finite: an endless distance times a direction component of 0 would be NaN.
    const btVector3 end = walk.origin + walk.direction * std::min(maxDistance, farthest);
    world.getBroadphase()->rayTest(walk.origin, end, walk);
    hit = walk.nearest;
    return hit.collider != nullptr;
}

// All hits in order. The list is valid until the next query.
std::vector<Hit>& FindAll(const Ray& ray, float maxDistance, const Filter& filter, Vector3& direction)
{
    static std::vector<Hit> hits; // keeps its memory
    // Cleared before the ray is checked, so a refused ray returns an empty list and not the hits
    // of an earlier query.
    hits.clear();
    if (!Prepare(ray, maxDistance, direction))
        return hits;
    btDiscreteDynamicsWorld& world = Physics::Current().World().Sync();
    RayWalk walk(ToBullet(ray.origin), ToBullet(direction), maxDistance, filter);
    walk.all = &hits;
    const btVector3 end = walk.origin + walk.direction * std::min(maxDistance, farthest);
    world.getBroadphase()->rayTest(walk.origin, end, walk);
    // The broadphase reports boxes in no useful order, so the order by distance and age is made
    // here.
    std::sort(hits.begin(), hits.end());
    return hits;
}

// ---- Overlaps ----

struct OverlapCollector : btCollisionWorld::ContactResultCallback
{
    OverlapCollector(const btCollisionObject& form, const Filter& seen, const Vector3& from, std::vector<Hit>& to)
        : self(&form),
          filter(seen),
          center(from),
          hits(to)
    {
    }
    // Runs before the contact test, so filtered colliders cost no narrow test and don't reach
    // addSingleResult.
    bool needsCollision(btBroadphaseProxy* proxy) const override { return filter.Passes(proxy) != nullptr; }
    btScalar addSingleResult(
        btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int, const btCollisionObjectWrapper* b, int,
        int) override
    {
        // The library also reports points where the forms are merely close. A positive distance is
        // a gap, not an overlap.
        if (point.getDistance() > 0)
            return 0;
        // The pair may arrive in either order, so the object that isn't the query's own form is
        // picked.
        const btCollisionObject* const other =
            a->getCollisionObject() == self ? b->getCollisionObject() : a->getCollisionObject();
        const ColliderProxy* const collider = PhysicsWorld::ColliderOf(other);
        if (!hits.empty() && hits.back().collider == collider)
            return 0; // a pair reports its points one after the other
        btVector3 min, max;
        other->getCollisionShape()->getAabb(other->getWorldTransform(), min, max);
        // Clamping the centre to the bounds gives their nearest point. For a centre at the origin
        // and bounds of 3 to 5 in x and -1 to 1 in y and z, that is (3, 0, 0), so the distance is
        // 3. A centre within the bounds gives 0, and age then decides the order.
        const Vector3 nearest = glm::clamp(center, ToVector(min), ToVector(max));
        hits.push_back({glm::distance(nearest, center), collider, {}, -1});
        return 0;
    }

    const btCollisionObject* self;
    Filter filter;
    Vector3 center;
    std::vector<Hit>& hits;
};

// All colliders that the form overlaps, in order. The list is valid until the next query.
std::vector<Hit>& FindOverlaps(
    btCollisionShape& shape, const btTransform& pose, const Vector3& center, const Filter& filter)
{
    static std::vector<Hit> hits; // keeps its memory
    hits.clear();
    btDiscreteDynamicsWorld& world = Physics::Current().World().Sync();
    // A temporary object that is not added to the world. It borrows the caller's shape, which
    // therefore has to live until the test is done.
    btCollisionObject form;
    form.setCollisionShape(&shape);
    form.setWorldTransform(pose);
    OverlapCollector collector(form, filter, center, hits);
    world.contactTest(&form, collector);
    std::sort(hits.begin(), hits.end());
    return hits;
}

std::vector<Hit>& FindInSphere(const Vector3& center, float radius, const Filter& filter)
{
    // The lower limit keeps the form valid for a radius of zero or less, which then works like a
    // query for a point.
    btSphereShape sphere(std::max(radius, 1e-4f));
    return FindOverlaps(sphere, btTransform(btQuaternion::getIdentity(), ToBullet(center)), center, filter);
}

std::vector<Hit>& FindInCapsule(const Vector3& from, const Vector3& to, float radius, const Filter& filter)
{
    // The library's capsule height is the distance between the centres of the round ends, without
    // the caps.
    btCapsuleShape capsule(std::max(radius, 1e-4f), glm::distance(from, to));
    const Vector3 axis = to - from;
    // The library's capsule stands along y, so it is turned from there to the wanted axis. Two
    // points that coincide have no direction to normalise, and the capsule stays unturned.
    const btQuaternion turn = glm::dot(axis, axis) > 1e-12f
                                  ? shortestArcQuat(btVector3(0, 1, 0), ToBullet(glm::normalize(axis)))
                                  : btQuaternion::getIdentity();
    // The pose uses the middle, but distances are measured from `from`.
    return FindOverlaps(capsule, btTransform(turn, ToBullet((from + to) * 0.5f)), from, filter);
}

std::vector<Hit>& FindInBox(
    const Vector3& center, const Vector3& halfExtents, const Quaternion& rotation, const Filter& filter)
{
    // Negative extents count as positive, and a flat box gets a little thickness.
    const Vector3 half = glm::max(glm::abs(halfExtents), Vector3(1e-4f, 1e-4f, 1e-4f));
    btBoxShape box(ToBullet(half));
    // A box holds its margin within its extents, so the margin must stay smaller than the thinnest
    // of them. Half extents of 0.5 get 0.002, while one of 0.001 lowers it to 0.0005.
    box.setMargin(std::min(0.002f, std::min({half.x, half.y, half.z}) / 2));
    return FindOverlaps(box, btTransform(ToBullet(rotation), ToBullet(center)), center, filter);
}

// Returns how many entries were written, not how many were found; entries of the buffer past that
// count keep their old values.
std::size_t Fill(Physics::Found found, const std::vector<Hit>& hits)
{
    const std::size_t count = std::min(found.size(), hits.size());
    for (std::size_t i = 0; i < count; ++i)
        found[i] = hits[i].collider->collider;
    return count;
}

std::vector<Ref<Collider>> ListOf(const std::vector<Hit>& hits)
{
    std::vector<Ref<Collider>> result(hits.size());
    Fill(result, hits);
    return result;
}
} // namespace

Ref<Rigidbody> RaycastHit::Body() const
{
    return collider ? collider->AttachedBody() : Ref<Rigidbody>();
}

Physics::Physics() : _world(std::make_unique<PhysicsWorld>()) {}

Physics::~Physics() = default;

void Physics::StepPhysics(float seconds)
{
    _world->Step(seconds);
}

bool Physics::Raycast(const Ray& ray, RaycastHit& hit, float maxDistance, int mask, Triggers triggers)
{
    Hit nearest;
    Vector3 direction;
    // On a miss, `hit` keeps what it held before.
    if (!FindNearest(ray, maxDistance, {mask, triggers}, nearest, direction))
        return false;
    Fill(hit, nearest, ray.origin, direction);
    return true;
}

bool Physics::Raycast(const Ray& ray, float maxDistance, int mask, Triggers triggers)
{
    Hit nearest;
    Vector3 direction;
    return FindNearest(ray, maxDistance, {mask, triggers}, nearest, direction);
}

std::size_t Physics::RaycastAll(
    const Ray& ray, std::span<RaycastHit> hits, float maxDistance, int mask, Triggers triggers)
{
    Vector3 direction;
    // Refers to the shared list of FindAll, so it is copied out before anything else can query.
    const std::vector<Hit>& found = FindAll(ray, maxDistance, {mask, triggers}, direction);
    const std::size_t count = std::min(hits.size(), found.size());
    for (std::size_t i = 0; i < count; ++i)
        Fill(hits[i], found[i], ray.origin, direction);
    return count;
}

std::vector<RaycastHit> Physics::RaycastAll(const Ray& ray, float maxDistance, int mask, Triggers triggers)
{
    Vector3 direction;
    const std::vector<Hit>& found = FindAll(ray, maxDistance, {mask, triggers}, direction);
    std::vector<RaycastHit> hits(found.size());
    for (std::size_t i = 0; i < hits.size(); ++i)
        Fill(hits[i], found[i], ray.origin, direction);
    return hits;
}

bool Physics::SphereCast(
    const Ray& ray, float radius, RaycastHit& hit, float maxDistance, int mask, Triggers triggers,
    bool (*ignores)(const Collider&))
{
    // Sweeps a sphere through the world with the library's convex cast. The callback keeps the
    // nearest hit as a fraction of the sweep, which is turned into a distance afterwards.
    Vector3 direction;
    if (!Prepare(ray, maxDistance, direction))
        return false;
    struct Nearest : btCollisionWorld::ConvexResultCallback
    {
        bool needsCollision(btBroadphaseProxy* proxy) const override
        {
            const ColliderProxy* const collider = filter.Passes(proxy);
            // Ignored colliders are dropped before the cast, so they can't shorten the sweep and
            // hide something behind them.
            return collider && !(ignores && ignores(*collider->collider));
        }
        btScalar addSingleResult(btCollisionWorld::LocalConvexResult& result, bool isNormalInWorld) override
        {
            const btVector3 normal =
                isNormalInWorld ? result.m_hitNormalLocal
                                : result.m_hitCollisionObject->getWorldTransform().getBasis() * result.m_hitNormalLocal;
            // Leaving the closest fraction unchanged lets the sweep go on to colliders farther
            // along.
            if (result.m_hitFraction <= 0 || normal.length2() < 0.5f)
                return m_closestHitFraction; // the sphere starts inside
            const Hit other{
                result.m_hitFraction, PhysicsWorld::ColliderOf(result.m_hitCollisionObject), ToVector(normal), -1};
            if (nearest.collider && !(other < nearest))
                return m_closestHitFraction;
            nearest = other;
            point = ToVector(result.m_hitPointLocal);
            return m_closestHitFraction = result.m_hitFraction;
        }
        Filter filter{};
        bool (*ignores)(const Collider&) = nullptr;
        Hit nearest{0, nullptr, {}, -1};
        Vector3 point;
    } callback;
    callback.filter = {mask, triggers};
    callback.ignores = ignores;
    btDiscreteDynamicsWorld& world = Current().World().Sync();
    // The sweep needs a finite end, so nothing beyond 10000 is found, even with an endless
    // maxDistance. A fraction of 0.002 of that length becomes a distance of 20.
    const float length = std::min(maxDistance, 10000.0f);
    btSphereShape sphere(std::max(radius, 1e-4f));
    const btQuaternion unturned = btQuaternion::getIdentity();
    world.convexSweepTest(
        &sphere, btTransform(unturned, ToBullet(ray.origin)),
        btTransform(unturned, ToBullet(ray.origin + direction * length)), callback);
    if (!callback.nearest.collider)
        return false;
    // Has to happen before Fill, which copies the distance and derives a point from it.
    callback.nearest.distance *= length;
    Fill(hit, callback.nearest, ray.origin, direction);
    // Fill puts the point on the path of the sphere's centre; this replaces it with the place
    // where the surfaces touch.
    hit.point = callback.point;
    return true;
}

std::size_t Physics::OverlapSphere(const Vector3& center, float radius, Found found, int mask, Triggers triggers)
{
    return Fill(found, FindInSphere(center, radius, {mask, triggers}));
}

// Copies the shared list into a vector of its own, so the result stays valid after later queries.
std::vector<Ref<Collider>> Physics::OverlapSphere(const Vector3& center, float radius, int mask, Triggers triggers)
{
    return ListOf(FindInSphere(center, radius, {mask, triggers}));
}

std::size_t Physics::OverlapCapsule(
    const Vector3& from, const Vector3& to, float radius, Found found, int mask, Triggers triggers)
{
    return Fill(found, FindInCapsule(from, to, radius, {mask, triggers}));
}

std::vector<Ref<Collider>> Physics::OverlapCapsule(
    const Vector3& from, const Vector3& to, float radius, int mask, Triggers triggers)
{
    return ListOf(FindInCapsule(from, to, radius, {mask, triggers}));
}

std::size_t Physics::OverlapBox(
    const Vector3& center, const Vector3& halfExtents, const Quaternion& rotation, Found found, int mask,
    Triggers triggers)
{
    return Fill(found, FindInBox(center, halfExtents, rotation, {mask, triggers}));
}

std::vector<Ref<Collider>> Physics::OverlapBox(
    const Vector3& center, const Vector3& halfExtents, const Quaternion& rotation, int mask, Triggers triggers)
{
    return ListOf(FindInBox(center, halfExtents, rotation, {mask, triggers}));
}

void Physics::IgnoreCollision(const Collider& a, const Collider& b, bool isIgnored)
{
    Current().World().Ignore(a, b, isIgnored);
}

Bounds Physics::BoundsOf(const GameObject& object)
{
    // Starts without a value, since growing from an empty box would draw in a point that belongs
    // to no collider.
    std::optional<Bounds> bounds;
    for (const Ref<Collider>& collider : object.GetComponentsInChildren<Collider>())
        if (collider->IsActiveAndEnabled())
        {
            if (bounds)
                bounds->Encapsulate(collider->GetBounds());
            else
                bounds = collider->GetBounds();
        }
    return bounds.value_or(Bounds{object.GetTransform().Position(), {}});
}

// Tests this collider alone: layers, triggers and other colliders in between play no part. `hit`
// is written only on success.
bool Collider::Raycast(const Ray& ray, RaycastHit& hit, float maxDistance) const
{
    Vector3 direction;
    if (!_proxy || !Prepare(ray, maxDistance, direction))
        return false;
    // Comes before isInWorld and the pose are read, so that both reflect the synced state.
    Physics::Current().World().Sync();
    Hit found;
    if (!_proxy->isInWorld || !HitOne(*_proxy, ToBullet(ray.origin), ToBullet(direction), maxDistance, found))
        return false;
    Fill(hit, found, ray.origin, direction);
    return true;
}
