/*
 * Mirrors the scene's colliders and rigid bodies in a Bullet world, steps it, and brings the
 * results back as transforms and touch messages. Changes in the scene are mostly just queued; Sync
 * then works them off, colliders before bodies, because a changed collider may mark its body for a
 * rebuild. A collider has its own collision object, and if it is solid and belongs to a body, its
 * shape also becomes part of the body's shape. So solid contacts come from pairs with a body in
 * them, while pairs of two collider objects serve triggers. Step syncs, simulates, writes moved
 * bodies to their transforms, compares the contacts with those of the last step, and calls
 * listeners at the very end.
 */
#include "engine/physics/PhysicsWorld.h"

#include "engine/physics/CharacterController.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Convert.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Scene.h"

#include <btBulletDynamicsCommon.h>

#include <BulletCollision/CollisionDispatch/btCompoundCollisionAlgorithm.h>

namespace
{
constexpr int colliderIndex = 1; // btCollisionObject::getUserIndex of a collider; the pointer is its proxy
// The pointer is a BodyProxy here. Index and pointer must be set together, because the casts below
// rely on the index alone.
constexpr int bodyIndex = 2;
// Margin around an object's box when looking for bodies to wake, since resting bodies keep a small
// gap to what carries them.
constexpr float wakingDistance = 0.05f;
constexpr float touchingDistance = 0.002f; // bodies at rest keep this far apart

BodyProxy* BodyOf(const btCollisionObject* object)
{
    return object->getUserIndex() == bodyIndex ? static_cast<BodyProxy*>(object->getUserPointer()) : nullptr;
}

// The same key for both orders of a pair: the smaller age goes into the high 32 bits. Ages 7 and 3
// give 0x0000000300000007 either way, so sorted keys are ordered by the older collider's age
// first.
std::uint64_t KeyOf(std::uint32_t a, std::uint32_t b)
{
    return std::uint64_t(std::min(a, b)) << 32 | std::max(a, b);
}

// False as well when the reference to the Rigidbody is empty.
bool Detects(const BodyProxy& body)
{
    return body.body && body.body->DetectsCollisions();
}

btTransform PoseOf(const Vector3& position, const Quaternion& rotation)
{
    return btTransform(ToBullet(rotation), ToBullet(position));
}

PhysicsWorld* shapesWorld = nullptr; // for a callback that the library keeps as a global

// Bullet asks this for the parts of compound shapes. PairFilter can rule out an ignored pair only
// if a body has a single solid; with several, the bodies must meet and the ignored parts are
// dropped here. A shape without a proxy may collide with anything.
bool MayPartsCollide(const btCollisionShape* a, const btCollisionShape* b)
{
    const auto* const first = static_cast<ColliderProxy*>(a->getUserPointer());
    const auto* const second = static_cast<ColliderProxy*>(b->getUserPointer());
    return !first || !second || !shapesWorld || !shapesWorld->IsIgnored(*first, *second);
}

// Decides which pairs can touch at all.
struct PairFilter : btOverlapFilterCallback
{
    explicit PairFilter(const PhysicsWorld& world) : world(world) {}

    // With this callback set, Bullet no longer compares groups and masks itself, so the answer
    // here is final for the pair. It is asked when a pair of boxes begins to overlap, not in each
    // step; whatever changes the answer must therefore refresh the object or put it into the world
    // again.
    bool needBroadphaseCollision(btBroadphaseProxy* first, btBroadphaseProxy* second) const override
    {
        const auto* const a = static_cast<btCollisionObject*>(first->m_clientObject);
        const auto* const b = static_cast<btCollisionObject*>(second->m_clientObject);
        const BodyProxy* const bodyA = BodyOf(a);
        const BodyProxy* const bodyB = BodyOf(b);
        // Two bodies need at least one that forces can move; two kinematic ones would have nothing
        // to solve.
        if (bodyA && bodyB)
            return (IsFree(*bodyA) || IsFree(*bodyB)) && Detects(*bodyA) && Detects(*bodyB) &&
                   !AreIgnored(bodyA->solids, bodyB->solids);
        // An object that isn't a body must be a collider's, as the result of ColliderOf is
        // dereferenced without a check.
        if (bodyA)
            return IsSolidFor(*bodyA, *PhysicsWorld::ColliderOf(b));
        if (bodyB)
            return IsSolidFor(*bodyB, *PhysicsWorld::ColliderOf(a));
        return IsTriggered(*PhysicsWorld::ColliderOf(a), *PhysicsWorld::ColliderOf(b));
    }

    static bool IsFree(const BodyProxy& body) { return !body.object->isStaticOrKinematicObject(); }
    // A collider that belongs to a body is refused, because its shape already takes part through
    // that body and would give each contact twice. Characters pass and are solid for bodies.
    bool IsSolidFor(const BodyProxy& body, const ColliderProxy& collider) const
    {
        return IsFree(body) && Detects(body) && !collider.isTrigger && !collider.body &&
               !(body.solids.size() == 1 && world.IsIgnored(*body.solids[0], collider));
    }
    // Decides only for two bodies of one solid each. If one has two solids and just one of them is
    // ignored, the other must still be able to touch, so the pair is let through to
    // MayPartsCollide.
    bool AreIgnored(const std::vector<ColliderProxy*>& a, const std::vector<ColliderProxy*>& b) const
    {
        return a.size() == 1 && b.size() == 1 && world.IsIgnored(*a[0], *b[0]);
    }
    // At least one side must be a trigger and at least one must be able to move, so a trigger and
    // a wall that both stand still give no pair. Colliders of the same body never trigger each
    // other.
    bool IsTriggered(const ColliderProxy& a, const ColliderProxy& b) const
    {
        const auto moves = [](const ColliderProxy& c) { return c.isCharacter || c.body; };
        return (a.isTrigger || b.isTrigger) && (moves(a) || moves(b)) && (!a.body || a.body != b.body) &&
               (!a.body || Detects(*a.body)) && (!b.body || Detects(*b.body)) && !world.IsIgnored(a, b);
    }

    const PhysicsWorld& world;
};

// The library's world, which also limits how fast overlapping bodies are pushed apart.
struct LibraryWorld : btDiscreteDynamicsWorld
{
    using btDiscreteDynamicsWorld::btDiscreteDynamicsWorld;

    // Infinity stands for no limit. It is also the answer for colliders and for static or
    // kinematic bodies, so in a pair the free body's limit wins in std::min.
    static float LimitOf(const btCollisionObject* object)
    {
        const BodyProxy* const body = BodyOf(object);
        return body && body->body && !object->isStaticOrKinematicObject() ? body->body->MaxDepenetrationVelocity()
                                                                          : std::numeric_limits<float>::infinity();
    }
    // Runs between the search for contacts and the solver, so the changed depths take effect in
    // the same step.
    void solveConstraints(btContactSolverInfo& info) override
    {
        for (int i = 0; i < m_dispatcher1->getNumManifolds(); ++i)
        {
            btPersistentManifold* const manifold = m_dispatcher1->getManifoldByIndexInternal(i);
            if (manifold->getNumContacts() == 0)
                continue;
            const float limit = std::min(LimitOf(manifold->getBody0()), LimitOf(manifold->getBody1()));
            if (!std::isfinite(limit))
                continue;
            // The solver pushes bodies apart at depth * erp2 / timeStep, so this is the depth at
            // which that speed equals the limit. With a limit of 10, a step of 0.02 and an erp2 of
            // 0.2 it is -1: a contact 3 deep is treated as 1 deep. Overlaps have negative
            // distances.
            const float deepest = -limit * info.m_timeStep / info.m_erp2;
            for (int k = 0; k < manifold->getNumContacts(); ++k)
                if (btManifoldPoint& point = manifold->getContactPoint(k); point.getDistance() < deepest)
                    point.setDistance(deepest);
        }
        btDiscreteDynamicsWorld::solveConstraints(info);
    }
};
} // namespace

// The order of the members matters: each part is built from pointers to earlier ones, and the
// world, being last, is destroyed first while they still exist.
struct PhysicsWorld::Library
{
    explicit Library(const PhysicsWorld& owner) : filter(owner)
    {
        broadphase.getOverlappingPairCache()->setOverlapFilterCallback(&filter);
        // Steps then refresh only the boxes of active objects, which spares the standing ones. In
        // return, code that moves an object must call updateSingleAabb itself.
        world.setForceUpdateAllAabbs(false);
    }

    PairFilter filter;
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    LibraryWorld world{&dispatcher, &broadphase, &solver, &configuration};
};

PhysicsWorld::PhysicsWorld() : _library(std::make_unique<Library>(*this))
{
    shapesWorld = this;
    gCompoundChildShapePairCallback = &MayPartsCollide;
}

PhysicsWorld::~PhysicsWorld()
{
    // The global callback stays installed; without a world it lets all parts collide.
    shapesWorld = nullptr;
}

ColliderProxy* PhysicsWorld::ColliderOf(const btCollisionObject* object)
{
    return object->getUserIndex() == colliderIndex ? static_cast<ColliderProxy*>(object->getUserPointer()) : nullptr;
}

// ---- Colliders and bodies ----

std::shared_ptr<ColliderProxy> PhysicsWorld::Add(Collider& collider)
{
    auto proxy = std::make_shared<ColliderProxy>();
    proxy->collider = collider;
    // The age identifies the collider in pair keys and sets the order of a body's solids.
    proxy->age = collider.Age();
    proxy->isCharacter = dynamic_cast<CharacterController*>(&collider) != nullptr;
    collider.GetTransform().Watch();
    // Only raw pointers are stored here and in the queue; the caller holds the returned proxy and
    // must pass it to Remove before letting it go.
    _parts[&collider.GetTransform()].colliders.push_back(proxy.get());
    Queue(*proxy);
    return proxy;
}

// Clears every place that holds a raw pointer to the proxy. TakeOut comes first, as it still needs
// the body and the trigger flag to decide whether to wake the neighbours.
void PhysicsWorld::Remove(ColliderProxy& collider)
{
    TakeOut(collider);
    // The pair is forgotten without an Exit message.
    std::erase_if(_touches, [&](const Touch& t) { return t.first == &collider || t.second == &collider; });
    // The entry is blanked, not erased, so that indices stay valid if this happens while Sync
    // walks the queue; Sync skips null entries.
    if (collider.isQueued)
        std::replace(_queuedColliders.begin(), _queuedColliders.end(), &collider, static_cast<ColliderProxy*>(nullptr));
    if (collider.isAwake)
        std::erase(_awake, &collider);
    if (collider.body)
    {
        std::erase(collider.body->colliders, &collider);
        // The body is rebuilt only at the next Sync, but its list must not keep the dead pointer
        // until then.
        std::erase(collider.body->solids, &collider);
        collider.body->isOld = true;
        Queue(*collider.body);
    }
    else if (!collider.isCharacter)
        Physics::Current().OnStandingChanged(*collider.collider);
    const auto parts = _parts.find(&collider.collider->GetTransform());
    std::erase(parts->second.colliders, &collider);
    // Colliders and a body on the same transform share one entry, so it goes only with the last of
    // them.
    if (parts->second.colliders.empty() && !parts->second.body)
        _parts.erase(parts);
}

// Only marks the shape; it is made anew at the next Sync, so several changes in between cost one
// rebuild.
void PhysicsWorld::FormChanged(ColliderProxy& collider)
{
    collider.isFormOld = true;
    Queue(collider);
}

std::shared_ptr<BodyProxy> PhysicsWorld::Add(Rigidbody& body)
{
    auto proxy = std::make_shared<BodyProxy>();
    proxy->body = body;
    // Mass 1 and no shape are placeholders: Rebuild sets the real values before the object enters
    // the world. There is no motion state either, so poses are read from the object itself.
    btRigidBody::btRigidBodyConstructionInfo info(1, nullptr, nullptr);
    proxy->object.reset(new btRigidBody(info));
    proxy->object->setUserIndex(bodyIndex);
    proxy->object->setUserPointer(proxy.get());
    body.GetTransform().Watch();
    _parts[&body.GetTransform()].body = proxy.get();
    _bodies.push_back(proxy.get());
    Queue(*proxy);
    // Colliders at or below this object may now belong to the new body. Queuing them lets
    // UpdateKind find it.
    for (const Ref<Collider>& collider : body.GetGameObject().GetComponentsInChildren<Collider>())
        if (collider->Proxy())
            Queue(*collider->Proxy());
    return proxy;
}

void PhysicsWorld::Remove(BodyProxy& body)
{
    TakeOut(body);
    if (body.isQueued)
        std::replace(_queuedBodies.begin(), _queuedBodies.end(), &body, static_cast<BodyProxy*>(nullptr));
    // The colliders are taken out by hand because, with their body already cleared, UpdateKind may
    // find nothing changed. Their collision flags are set only on entering the world, so without
    // this they would keep those of a body's part. The queued update may also attach them to a
    // body further up.
    for (ColliderProxy* collider : body.colliders)
    {
        collider->body = nullptr;
        TakeOut(*collider);
        Queue(*collider);
    }
    std::erase(_bodies, &body);
    const auto parts = _parts.find(&body.body->GetTransform());
    parts->second.body = nullptr;
    if (parts->second.colliders.empty())
        _parts.erase(parts);
}

void PhysicsWorld::BodyChanged(BodyProxy& body)
{
    body.isOld = true;
    Queue(body);
    for (ColliderProxy* collider : body.colliders)
    {
        TakeOut(*collider); // the objects that may touch it change too
        Queue(*collider);
    }
}

// Keeps _ignored sorted and free of duplicates, which the binary searches here and in IsIgnored
// need.
void PhysicsWorld::Ignore(const Collider& a, const Collider& b, bool isIgnored)
{
    const std::uint64_t key = KeyOf(a.Age(), b.Age());
    const auto place = std::lower_bound(_ignored.begin(), _ignored.end(), key);
    const bool isKnown = place != _ignored.end() && *place == key;
    // Stops if the pair is already in the wanted state, or if both are the same collider.
    if (isKnown == isIgnored || &a == &b)
        return;
    if (isIgnored)
        _ignored.insert(place, key);
    else
        _ignored.erase(place);
    for (const Collider* collider : {&a, &b})
        if (ColliderProxy* const proxy = collider->Proxy())
        {
            if (proxy->isInWorld)
            {
                _library->world.refreshBroadphaseProxy(proxy->object.get()); // finds the pairs that it may touch again
                Wake(*proxy);
            }
            // The solid contacts of an attached collider belong to its body's object, so that
            // one's pairs have to be found again too.
            if (BodyProxy* const body = proxy->body; body && body->isInWorld)
            {
                _library->world.refreshBroadphaseProxy(body->object.get());
                body->object->activate(true);
            }
        }
}

// Drops each pair that holds this age in either half: the key 0x0000000300000007 goes for age 3
// and for age 7. Erasing keeps the rest sorted.
void PhysicsWorld::Forget(const Collider& collider)
{
    std::erase_if(
        _ignored,
        [&](std::uint64_t key) { return key >> 32 == collider.Age() || (key & 0xffffffff) == collider.Age(); });
}

// Ignored by layer or as a pair; the layers are asked first, and the search is skipped while no
// pair is listed.
bool PhysicsWorld::IsIgnored(const ColliderProxy& a, const ColliderProxy& b) const
{
    return !Layers::Meet(a.layer, b.layer) ||
           (!_ignored.empty() && std::binary_search(_ignored.begin(), _ignored.end(), KeyOf(a.age, b.age)));
}

// The flag keeps an item from being queued twice. Sync clears it before the update, so an update
// may queue the item again.
void PhysicsWorld::Queue(ColliderProxy& collider)
{
    if (!std::exchange(collider.isQueued, true))
        _queuedColliders.push_back(&collider);
}

void PhysicsWorld::Queue(BodyProxy& body)
{
    if (!std::exchange(body.isQueued, true))
        _queuedBodies.push_back(&body);
}

// Does nothing if the collider is already outside, so callers needn't check.
void PhysicsWorld::TakeOut(ColliderProxy& collider)
{
    if (!std::exchange(collider.isInWorld, false))
        return;
    // Must come before the removal, which destroys the broadphase box that WakeAround reads.
    // Triggers carry nobody, and for an attached collider the body's own removal does the waking.
    if (!collider.isTrigger && !collider.body)
        WakeAround(*collider.object);
    _library->world.removeCollisionObject(collider.object.get());
}

void PhysicsWorld::TakeOut(BodyProxy& body)
{
    if (!std::exchange(body.isInWorld, false))
        return;
    WakeAround(*body.object);
    _library->world.removeRigidBody(body.object.get());
}

// Sleeping bodies don't notice that an object beside or under them has gone.
void PhysicsWorld::WakeAround(const btCollisionObject& object)
{
    if (_bodies.empty())
        return;
    struct Wake : btBroadphaseAabbCallback
    {
        bool process(const btBroadphaseProxy* proxy) override
        {
            auto* const object = static_cast<btCollisionObject*>(proxy->m_clientObject);
            // Without force, activate leaves kinematic bodies as they are. Colliders' own objects
            // are passed over.
            if (BodyOf(object))
                object->activate();
            return true;
        }
    } wake;
    // A box from 0 to 1 is searched from -0.05 to 1.05. The object must be in the world, or it has
    // no box.
    const btVector3 around(wakingDistance, wakingDistance, wakingDistance);
    const btBroadphaseProxy* const proxy = object.getBroadphaseHandle();
    _library->broadphase.aabbTest(proxy->m_aabbMin - around, proxy->m_aabbMax + around, wake);
}

// Climbs from the transform itself to the root, so the nearest body wins and a body on the same
// object comes before one on a parent.
BodyProxy* PhysicsWorld::FindBody(const Transform& transform) const
{
    if (_bodies.empty())
        return nullptr;
    for (const Transform* t = &transform; t; t = t->Parent().Get())
        if (const auto parts = _parts.find(t); parts != _parts.end() && parts->second.body)
            return parts->second.body;
    return nullptr;
}

// ---- From the scene to the library ----

btDiscreteDynamicsWorld& PhysicsWorld::Sync()
{
    // Moves made by WriteTransforms come back here as well; Update of the body recognises them by
    // the stored pose.
    for (const Ref<Transform>& transform : SceneManager::Current().TakeMoved())
        if (const auto parts = _parts.find(transform.Get()); parts != _parts.end())
        {
            for (ColliderProxy* collider : parts->second.colliders)
                Queue(*collider);
            if (BodyProxy* const body = parts->second.body)
            {
                // Kept apart from isOld: a move needs only a new pose, not a new shape.
                body->isMoved = true;
                Queue(*body);
            }
        }
    // Goes by index and reads the size each time, because an update may append to the queue and
    // move its storage.
    for (std::size_t i = 0; i < _queuedColliders.size(); ++i)
        if (ColliderProxy* const collider = _queuedColliders[i])
        {
            collider->isQueued = false;
            Update(*collider);
        }
    _queuedColliders.clear();
    for (std::size_t i = 0; i < _queuedBodies.size(); ++i)
        if (BodyProxy* const body = _queuedBodies[i])
        {
            body->isQueued = false;
            Update(*body);
        }
    _queuedBodies.clear();
    return _library->world;
}

void PhysicsWorld::Update(ColliderProxy& proxy)
{
    Collider& collider = *proxy.collider;
    // Both calls must run, as each brings its own fields up to date, and in this order: UpdateForm
    // reads the body that UpdateKind has just set.
    const bool isOtherKind = UpdateKind(proxy), isOtherForm = UpdateForm(proxy), isOther = isOtherKind || isOtherForm;
    Vector3 position;
    Quaternion rotation;
    collider.GetPose(position, rotation);
    if (proxy.body)
        PutOnBody(proxy, position, rotation, isOther);
    // A standing solid counts as changed whenever it is updated, since it may only have moved. For
    // triggers and parts of a body, only another kind or form matters.
    if (!proxy.isCharacter && (isOther || (!proxy.body && !proxy.isTrigger)))
        Physics::Current().OnStandingChanged(collider);
    // Without a shape the collider stays outside; UpdateForm has already taken it out.
    if (proxy.shape)
        PutIntoWorld(proxy, PoseOf(position, rotation));
}

// Updates the collider's body, layer and trigger flag. True if any of them changed.
bool PhysicsWorld::UpdateKind(ColliderProxy& proxy)
{
    const Collider& collider = *proxy.collider;
    // Characters are never attached to a body, even if one is above them.
    BodyProxy* const body = proxy.isCharacter ? nullptr : FindBody(collider.GetTransform());
    const int layer = collider.GetGameObject().Layer();
    if (body == proxy.body && layer == proxy.layer && collider.IsTrigger() == proxy.isTrigger)
        return false;
    // Taken out while the old values still stand: TakeOut decides by them whom to wake, and the
    // library gets layer and flags only when the object enters again.
    TakeOut(proxy);
    // The old body has to lose this shape. The new one is marked by PutOnBody, because this
    // function returns true.
    if (proxy.body && proxy.body != body)
    {
        std::erase(proxy.body->colliders, &proxy);
        proxy.body->isOld = true;
        Queue(*proxy.body);
    }
    if (body && proxy.body != body)
        body->colliders.push_back(&proxy);
    proxy.body = body;
    proxy.layer = layer;
    proxy.isTrigger = collider.IsTrigger();
    return true;
}

// True if the collider has another shape, or lost it.
bool PhysicsWorld::UpdateForm(ColliderProxy& proxy)
{
    Collider& collider = *proxy.collider;
    const Vector3 scale = collider.GetTransform().LossyScale();
    // The shape may depend on whether forces can move the body, so a switch of IsKinematic makes a
    // new one.
    const bool isFree = proxy.body && !proxy.body->body->IsKinematic();
    if (!proxy.isFormOld && scale == proxy.scale && isFree == proxy.isFree)
        return false;
    // The collision object holds a bare pointer to the shape and must leave the world before the
    // shape is replaced.
    TakeOut(proxy);
    proxy.isFormOld = false;
    proxy.scale = scale;
    proxy.isFree = isFree;
    try
    {
        proxy.shape = collider.MakeShape(scale, isFree);
    }
    catch (...)
    {
        // The collider then has no form and stays out of the world. As the flag is already
        // cleared, the next try comes only after another change.
        proxy.shape.reset();
        // The inner throw raises the current exception again, to hand it to Guard.
        SceneManager::Guard(collider, "The form", [] { throw; });
    }
    // MayPartsCollide finds the collider through this pointer.
    if (proxy.shape)
        proxy.shape->setUserPointer(&proxy);
    return true;
}

// Marks the body to be rebuilt if this collider has changed or moved on it.
void PhysicsWorld::PutOnBody(ColliderProxy& proxy, const Vector3& position, const Quaternion& rotation, bool isOther)
{
    BodyProxy& body = *proxy.body;
    const Transform& bodyTransform = body.body->GetTransform();
    // Turns the world pose into one relative to the body. With the body at (10, 0, 0), unturned,
    // and the collider at (10, 2, 0), the place is (0, 2, 0); if both move together it stays the
    // same and nothing is rebuilt.
    const Quaternion back = glm::inverse(bodyTransform.Rotation());
    const Vector3 place = back * (position - bodyTransform.Position());
    const Quaternion turn = back * rotation;
    // A collider on the body's own object can't move against it. Otherwise small differences pass
    // as rounding, and since the stored place is left alone then, slow drift still adds up to a
    // rebuild. The absolute dot product is used because q and -q are the same turn.
    const bool isElsewhere =
        &bodyTransform != &proxy.collider->GetTransform() &&
        (glm::distance(place, proxy.placeOnBody) > 1e-4f || std::abs(glm::dot(turn, proxy.turnOnBody)) < 1 - 1e-6f);
    if (!isOther && !isElsewhere)
        return;
    proxy.placeOnBody = place;
    proxy.turnOnBody = turn;
    body.isOld = true;
    Queue(body);
}

void PhysicsWorld::PutIntoWorld(ColliderProxy& proxy, const btTransform& pose)
{
    if (!proxy.object)
    {
        proxy.object.reset(new btCollisionObject);
        proxy.object->setUserIndex(colliderIndex);
        proxy.object->setUserPointer(&proxy);
    }
    btCollisionObject& object = *proxy.object;
    // Solid and without a mover: the only kind that enters as static and that sleeping bodies may
    // rest on unnoticed.
    const bool isStanding = !proxy.isTrigger && !proxy.body && !proxy.isCharacter;
    if (proxy.isInWorld)
    {
        // Wakes the bodies at the old place; those at the new one follow below, after the move.
        if (isStanding)
            WakeAround(object);
        object.setWorldTransform(pose);
        _library->world.updateSingleAabb(&object);
    }
    else
    {
        // Material, flags and layer are handed over only here, so a change of them shows only
        // after the collider has been taken out.
        const PhysicsMaterial& material = proxy.collider->Material();
        object.setCollisionShape(proxy.shape.get());
        object.setWorldTransform(pose);
        object.setFriction(material.friction);
        object.setRestitution(material.bounciness);
        int flags = isStanding ? btCollisionObject::CF_STATIC_OBJECT : btCollisionObject::CF_KINEMATIC_OBJECT;
        // Only reports touches. For a part of a body, the body's object does the pushing.
        if (proxy.isTrigger || proxy.body)
            flags |= btCollisionObject::CF_NO_CONTACT_RESPONSE;
        object.setCollisionFlags(flags);
        // The group is one bit per layer: layer 3 gives 8. The mask admits everything, as
        // PairFilter chooses the pairs.
        _library->world.addCollisionObject(&object, static_cast<int>(1u << proxy.layer), -1);
        proxy.isInWorld = true;
    }
    if (isStanding)
        WakeAround(object);
    Wake(proxy);
}

// Makes the next step look at the objects that the collider touches.
void PhysicsWorld::Wake(ColliderProxy& proxy)
{
    // Bullet skips pairs in which neither object is active, so a moved trigger must be active to
    // notice what it touches. Step puts it to sleep again after one simulated step.
    proxy.object->forceActivationState(ACTIVE_TAG);
    if (!std::exchange(proxy.isAwake, true))
        _awake.push_back(&proxy);
}

void PhysicsWorld::Update(BodyProxy& proxy)
{
    const Transform& transform = proxy.body->GetTransform();
    const Vector3 position = transform.Position();
    const Quaternion rotation = transform.Rotation();
    const bool isRebuilt = std::exchange(proxy.isOld, false);
    // The exchange stands first so that the flag is cleared in any case. A pose equal to the
    // stored one is what WriteTransforms wrote itself, and it must not reset the simulation.
    const bool isMoved =
        std::exchange(proxy.isMoved, false) && (position != proxy.position || rotation != proxy.rotation);
    if (!isRebuilt && !isMoved)
        return;
    if (isRebuilt)
        Rebuild(proxy);
    proxy.position = position;
    proxy.rotation = rotation;

    btRigidBody& object = *proxy.object;
    // Bullet places a body by its centre of mass. A body at (0, 1, 0), unturned, with its centre
    // at (0, 0.5, 0) goes to (0, 1.5, 0); WriteTransforms reverses this.
    const btTransform pose = PoseOf(position + rotation * proxy.center, rotation);
    // Also true after a rebuild, which leaves the body outside.
    const bool isFirst = !proxy.isInWorld;
    object.setWorldTransform(pose);
    if (isFirst || !object.isKinematicObject()) // a kinematic body gets its speed from its previous pose
        object.setInterpolationWorldTransform(pose);
    if (isFirst)
    {
        _library->world.addRigidBody(&object, -1, -1);
        proxy.isInWorld = true;
    }
    else
        _library->world.updateSingleAabb(&object);
    object.activate(true);
}

// Makes the body's shape and weights again and leaves it outside the world.
void PhysicsWorld::Rebuild(BodyProxy& proxy)
{
    TakeOut(proxy);
    const Rigidbody& body = *proxy.body;
    btRigidBody& object = *proxy.object;

    proxy.solids.clear();
    for (ColliderProxy* collider : proxy.colliders)
        if (!collider->isTrigger && collider->shape)
            proxy.solids.push_back(collider);
    // The order by age makes the first solid the oldest, whose material is used below. Compound
    // parts are added in the same order, so a part's index in a contact is its index here.
    std::sort(
        proxy.solids.begin(), proxy.solids.end(),
        [](const ColliderProxy* a, const ColliderProxy* b) { return a->age < b->age; });

    // The centre of mass is the mean of the solids' places, weighted by the volume of their boxes:
    // volume 1 at x = 0 and volume 3 at x = 4 give x = 3.
    float volume = 0;
    Vector3 middle;
    float smallestHalf = std::numeric_limits<float>::infinity();
    for (const ColliderProxy* solid : proxy.solids)
    {
        btVector3 min, max;
        solid->shape->getAabb(btTransform::getIdentity(), min, max);
        const btVector3 size = max - min;
        // The lower bound keeps a flat shape from weighing nothing, which could leave a total of
        // zero.
        const float weight = std::max(size.x() * size.y() * size.z(), 1e-9f);
        middle += solid->placeOnBody * weight;
        volume += weight;
        smallestHalf = std::min(smallestHalf, size[size.minAxis()] / 2);
    }
    proxy.center = volume > 0 ? middle / volume : Vector3();

    // A body without solids still moves, but touches nothing. A single solid that isn't turned
    // against the body lies exactly at the centre, so its shape serves directly; other cases need
    // a compound.
    if (proxy.solids.empty())
        proxy.shape.reset(new btEmptyShape);
    else if (
        proxy.solids.size() == 1 && glm::distance(proxy.solids[0]->placeOnBody, proxy.center) < 1e-5f &&
        std::abs(proxy.solids[0]->turnOnBody.w) > 1 - 1e-6f)
        proxy.shape = proxy.solids[0]->shape;
    else
    {
        auto* const compound = new btCompoundShape(true, static_cast<int>(proxy.solids.size()));
        std::vector<std::shared_ptr<btCollisionShape>> parts; // must live as long as the compound
        for (const ColliderProxy* solid : proxy.solids)
        {
            // Places are relative to the centre, because the compound's origin is the centre of
            // mass.
            compound->addChildShape(PoseOf(solid->placeOnBody - proxy.center, solid->turnOnBody), solid->shape.get());
            parts.push_back(solid->shape);
        }
        // The compound holds bare pointers to its parts. As the deleter shares their ownership, a
        // collider may replace its shape while the body still uses the old one.
        proxy.shape = {compound, [parts = std::move(parts)](btCollisionShape* shape) { delete shape; }};
    }
    object.setCollisionShape(proxy.shape.get());

    const bool isKinematic = body.IsKinematic();
    object.setCollisionFlags(isKinematic ? btCollisionObject::CF_KINEMATIC_OBJECT : 0);
    const float mass = isKinematic ? 0 : body.Mass();
    btVector3 inertia(0, 0, 0);
    // The empty shape has no extent to derive inertia from, so the mass itself stands in on each
    // axis.
    if (mass > 0 && proxy.solids.empty())
        inertia.setValue(mass, mass, mass);
    else if (mass > 0)
        proxy.shape->calculateLocalInertia(mass, inertia);
    object.setMassProps(mass, inertia);
    if (isKinematic) // setMassProps takes a body without mass for a static one
        object.setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT);
    // Applies the new inertia at the present rotation; setMassProps changes only the local values.
    object.updateInertiaTensor();
    object.forceActivationState(ACTIVE_TAG);

    // Gives the factor for an axis: 0 if frozen, 1 if free.
    const auto isOpen = [&](int frozen) { return (body.Constraints() & frozen) != 0 ? 0.0f : 1.0f; };
    const btVector3 moves(
        isOpen(BodyConstraints::FreezePositionX), isOpen(BodyConstraints::FreezePositionY),
        isOpen(BodyConstraints::FreezePositionZ));
    const btVector3 turns(
        isOpen(BodyConstraints::FreezeRotationX), isOpen(BodyConstraints::FreezeRotationY),
        isOpen(BodyConstraints::FreezeRotationZ));
    object.setLinearFactor(moves);
    object.setAngularFactor(turns);
    // The factors act on forces and impulses, not on speed the body already has. With Y frozen,
    // (3, 2, 0) becomes (3, 0, 0).
    object.setLinearVelocity(object.getLinearVelocity() * moves);
    object.setAngularVelocity(object.getAngularVelocity() * turns);
    object.setFlags(BT_ENABLE_GYROSCOPIC_FORCE_IMPLICIT_BODY | (body.UsesGravity() ? 0 : BT_DISABLE_WORLD_GRAVITY));
    object.setGravity(btVector3(0, 0, 0)); // the world sets its own gravity when the body is added
    if (!proxy.solids.empty())
    {
        const PhysicsMaterial& material = proxy.solids[0]->collider->Material();
        object.setFriction(material.friction);
        object.setRestitution(material.bounciness);
        // If the body moves further than this in a step, its path is swept with the small sphere
        // below. A box of 1 x 1 x 0.2 gets a threshold of 0.1 and a radius of 0.06.
        object.setCcdMotionThreshold(smallestHalf); // or fast bodies would fly through walls
        object.setCcdSweptSphereRadius(smallestHalf * 0.6f);
    }
    // Matches no real step length, so PrepareBodies works out the damping again; the drag may have
    // changed.
    proxy.stepOfDamping = 0;
}

// ---- A step ----

bool PhysicsWorld::IsAnythingAwake() const
{
    return !_awake.empty() ||
           std::any_of(_bodies.begin(), _bodies.end(), [](const BodyProxy* body) { return body->object->isActive(); });
}

void PhysicsWorld::PrepareBodies(float seconds)
{
    for (BodyProxy* body : _bodies)
    {
        // Saved before the solver changes it, since a collision reports the speed at which the two
        // met.
        body->velocityBefore = ToVector(body->object->getLinearVelocity());
        // The powers are worked out again only if the step length differs from the last one or the
        // body was rebuilt.
        if (std::exchange(body->stepOfDamping, seconds) == seconds)
            continue;
        // The library wants the share lost in a whole second; ours is v *= 1 - drag * seconds in each step.
        const auto share = [&](float drag) { return 1 - std::pow(std::max(0.0f, 1 - drag * seconds), 1 / seconds); };
        // Bullet multiplies the speed by (1 - damping)^seconds. For a drag of 1 and steps of 0.5
        // the share is 1 - 0.5^2 = 0.75, and 0.25^0.5 gives the wanted 0.5 per step. If drag *
        // seconds is above 1, the share is 1 and the body stops.
        body->object->setDamping(share(body->body->Drag()), share(body->body->AngularDrag()));
    }
}

void PhysicsWorld::Step(float seconds)
{
    Sync();
    _messages.clear();
    if (seconds > 0 && IsAnythingAwake())
    {
        PrepareBodies(seconds);
        _library->world.setGravity(ToBullet(gravity));
        // With no substeps allowed, Bullet simulates exactly this time in a single step instead of
        // cutting it into fixed ones.
        _library->world.stepSimulation(seconds, 0);
        // Each was woken for this step only; left active, it would keep IsAnythingAwake true for
        // good.
        for (ColliderProxy* collider : _awake)
        {
            collider->isAwake = false;
            collider->object->forceActivationState(ISLAND_SLEEPING);
        }
        _awake.clear();
        WriteTransforms();
        CollectTouches();
    }
    else
        for (const Touch& touch : _touches)
            AddMessage(Moment::Stay, touch);
    // Listeners run last, when transforms and touches are complete, because they may move, disable
    // or remove what the loops above walk through.
    for (std::size_t i = 0; i < _messages.size(); ++i)
        Tell(_messages[i]);
}

void PhysicsWorld::WriteTransforms()
{
    for (BodyProxy* body : _bodies)
    {
        const btRigidBody& object = *body->object;
        if (object.isKinematicObject() || !object.isActive())
            continue;
        const Quaternion rotation = ToQuaternion(object.getWorldTransform().getRotation());
        // The reverse of the pose in Update: from the centre of mass back to the transform's
        // origin.
        const Vector3 position = ToVector(object.getWorldTransform().getOrigin()) - rotation * body->center;
        if (glm::distance(position, body->position) < 1e-6f &&
            glm::length(rotation - body->rotation) < 1e-6f) // the body rests: no need to report a move
            continue;
        Transform& transform = body->body->GetTransform();
        transform.SetPositionAndRotation(position, rotation);
        body->position = transform.Position(); // as the transform returns it, to notice moves by others
        body->rotation = transform.Rotation();
    }
}

// ---- Contacts ----

void PhysicsWorld::CollectTouches()
{
    // Finds the collider behind one side of a contact. The part index counts only for bodies with
    // several solids; if it is out of range, the oldest solid stands in. Null if the body has no
    // solids, and the contact is then skipped.
    const auto partOf = [](const btCollisionObject* object, int index) -> ColliderProxy*
    {
        const BodyProxy* const body = BodyOf(object);
        if (!body)
            return ColliderOf(object);
        if (body->solids.empty())
            return nullptr;
        const bool isPart = body->solids.size() > 1 && index >= 0 && index < static_cast<int>(body->solids.size());
        return body->solids[isPart ? static_cast<std::size_t>(index) : 0];
    };
    _newTouches.clear();
    btDispatcher& dispatcher = _library->dispatcher;
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i)
    {
        const btPersistentManifold& manifold = *dispatcher.getManifoldByIndexInternal(i);
        const int count = manifold.getNumContacts();
        if (count == 0)
            continue;
        const btCollisionObject* const a = manifold.getBody0();
        const btCollisionObject* const b = manifold.getBody1();
        const bool isCollision = BodyOf(a) || BodyOf(b);
        // The contact with the smallest distance, the deepest one, decides which parts are said to
        // touch.
        int closest = 0;
        bool hasPushed = false; // fast bodies are turned away just before they touch
        for (int k = 0; k < count; ++k)
        {
            if (manifold.getContactPoint(k).getDistance() < manifold.getContactPoint(closest).getDistance())
                closest = k;
            hasPushed |= manifold.getContactPoint(k).getAppliedImpulse() > 0;
        }
        const btManifoldPoint& nearest = manifold.getContactPoint(closest);
        ColliderProxy* first = partOf(a, nearest.m_index0);
        ColliderProxy* second = partOf(b, nearest.m_index1);
        if (!first || !second)
            continue;
        // The older collider always comes first, so the sign of the relative velocity below has a
        // fixed meaning.
        if (first->age > second->age)
            std::swap(first, second);
        const std::uint64_t key = KeyOf(first->age, second->age);
        const auto known = std::lower_bound(
            _touches.begin(), _touches.end(), key, [](const Touch& touch, std::uint64_t k) { return touch.key < k; });
        const bool wasTouching = known != _touches.end() && known->key == key;
        // Triggers must really overlap. A gap of 0.01 without a push is too wide to begin a solid
        // touch, but doesn't end one that is already known.
        if (!hasPushed && nearest.getDistance() > (!isCollision ? 0 : wasTouching ? 1 : touchingDistance))
            continue; // solid contacts last until the library ends them, or those at rest would flicker

        Touch& touch = _newTouches.emplace_back();
        touch.key = key;
        touch.first = first;
        touch.second = second;
        touch.isCollision = isCollision;
        if (!isCollision)
            continue;
        Collision& collision = touch.collision;
        const auto velocityOf = [](const ColliderProxy& c) { return c.body ? c.body->velocityBefore : Vector3(); };
        // The speed of the second as seen from the first, where a collider without a body counts
        // as still. A body falling at (0, -5, 0) on an older floor gives (0, -5, 0); Tell turns
        // the sign for the other side.
        collision.relativeVelocity = velocityOf(*second) - velocityOf(*first);
        for (int k = 0; k < count; ++k)
            collision.impulse += manifold.getContactPoint(k).getAppliedImpulse();
    }
    // Sorted by key for the comparison below and for the search in the next step. Several
    // manifolds may lead to the same pair, of which one touch is kept.
    std::sort(_newTouches.begin(), _newTouches.end(), [](const Touch& a, const Touch& b) { return a.key < b.key; });
    _newTouches.erase(
        std::unique(
            _newTouches.begin(), _newTouches.end(), [](const Touch& a, const Touch& b) { return a.key == b.key; }),
        _newTouches.end());

    // Walks both sorted lists together. Old keys 2, 5, 7 and new keys 5, 6 give Exit 2, Stay 5,
    // Enter 6, Exit 7.
    auto old = _touches.begin();
    for (const Touch& touch : _newTouches)
    {
        for (; old != _touches.end() && old->key < touch.key; ++old)
            AddMessage(Moment::Exit, *old);
        const bool isOld = old != _touches.end() && old->key == touch.key;
        AddMessage(isOld ? Moment::Stay : Moment::Enter, touch);
        if (isOld)
            ++old;
    }
    for (; old != _touches.end(); ++old)
        AddMessage(Moment::Exit, *old);
    // Becomes the state that the next step compares with; the swap also lets both lists keep their
    // storage.
    std::swap(_touches, _newTouches);
}

void PhysicsWorld::AddMessage(Moment moment, const Touch& touch)
{
    const auto isMoving = [](const ColliderProxy& c) { return c.body && c.body->object->isActive(); };
    if (moment == Moment::Stay && touch.isCollision && !isMoving(*touch.first) && !isMoving(*touch.second))
        return; // bodies asleep on each other have nothing new to report
    // Holds the colliders, not their proxies, as a listener may remove a proxy before the message
    // is told.
    _messages.push_back({moment, touch.isCollision, touch.first->collider, touch.second->collider, touch.collision});
}

void PhysicsWorld::Tell(const Message& message)
{
    // A collider without a proxy is no longer part of the world, even if it still lives.
    const auto isThere = [](const Ref<Collider>& collider) { return collider && collider->Proxy(); };
    const auto tell = [&](const Ref<Collider>& self, const Ref<Collider>& other, bool isSecond)
    {
        if (!isThere(self) || !isThere(other)) // an earlier listener may have disabled it
            return;
        if (!message.isCollision)
            TellTrigger(message.moment, *self, *other);
        else
        {
            // A copy for each side, as the other collider, its body and the sign of the velocity
            // depend on who is told.
            Collision collision = message.collision;
            collision.collider = other;
            collision.body = other->AttachedBody();
            if (isSecond)
                collision.relativeVelocity = -collision.relativeVelocity;
            TellCollision(message.moment, *self, collision);
        }
    };
    // The check runs again for the second side, because listeners of the first may have disabled
    // either collider.
    tell(message.first, message.second, false);
    tell(message.second, message.first, true);
}

// Visits the components of the collider's object and of its body's; if a callback is named, only those overriding it.
template <class Call>
void PhysicsWorld::ForEachReceiver(const Collider& collider, const char* what, Callbacks callback, Call call)
{
    const auto wanted = static_cast<unsigned>(callback);
    // Components that die meanwhile stay in memory until the end of the frame.
    _receivers.clear();
    // Receivers are collected first and called later, since a callback may add or remove
    // components on the object being walked.
    const auto add = [&](const GameObject& object)
    {
        for (const auto& component : object.Components())
            if ((component->_type->callbacks & wanted) == wanted)
                _receivers.push_back(component.get());
    };
    add(collider.GetGameObject());
    const BodyProxy* const body = collider.Proxy() ? collider.Proxy()->body : nullptr;
    // If the body sits on the collider's own object, its components are already listed and would
    // be told twice.
    if (body && body->body && &body->body->GetGameObject() != &collider.GetGameObject())
        add(body->body->GetGameObject());
    // Checked right before each call, as an earlier receiver may have destroyed or disabled this
    // one.
    for (std::size_t i = 0; i < _receivers.size(); ++i)
        if (Component* const component = _receivers[i]; component->IsAlive() && component->IsActiveAndEnabled())
            SceneManager::Guard(*component, what, [&] { call(*component); });
}

// Raises the collider's own event first, then calls the components.
void PhysicsWorld::TellTrigger(Moment moment, Collider& self, Collider& other)
{
    const auto tell = [&](const char* what, Event<Collider&>& event, void (Component::*callback)(Collider&),
                          Callbacks named = Callbacks::None)
    {
        SceneManager::Guard(self, what, [&] { event(other); });
        ForEachReceiver(
            self, what, named,
            [&](Component& component)
            {
                // An earlier receiver may have destroyed the other collider; the remaining ones
                // are then not called.
                if (other.IsAlive())
                    (component.*callback)(other);
            });
    };
    // Only Stay names its callback: it repeats in each step while a touch lasts, so components
    // that don't override it are left out.
    if (moment == Moment::Enter)
        tell("OnTriggerEnter", self.OnEntered, &Component::OnTriggerEnter);
    else if (moment == Moment::Stay)
        tell("OnTriggerStay", self.OnStaying, &Component::OnTriggerStay, Callbacks::TriggerStay);
    else
        tell("OnTriggerExit", self.OnExited, &Component::OnTriggerExit);
}

void PhysicsWorld::TellCollision(Moment moment, Collider& self, const Collision& collision)
{
    const auto tell =
        [&](const char* what, Event<const Collision&>& event, void (Component::*callback)(const Collision&))
    {
        SceneManager::Guard(self, what, [&] { event(collision); });
        ForEachReceiver(
            self, what, Callbacks::None,
            [&](Component& component)
            {
                // The reference may have become empty through an earlier receiver.
                if (collision.collider)
                    (component.*callback)(collision);
            });
    };
    if (moment == Moment::Enter)
        tell("OnCollisionEnter", self.OnHit, &Component::OnCollisionEnter);
    else if (moment == Moment::Stay)
        tell("OnCollisionStay", self.OnTouching, &Component::OnCollisionStay);
    else
        tell("OnCollisionExit", self.OnParted, &Component::OnCollisionExit);
}
