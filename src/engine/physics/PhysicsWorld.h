#pragma once

#include "engine/physics/Collision.h"
#include "engine/scene/Transform.h"

class btCollisionObject;
class btCollisionShape;
class btDiscreteDynamicsWorld;
class btRigidBody;
class btTransform;
struct BodyProxy;

// An enabled collider in the physics library: it has its own object, for queries and triggers. If it is solid and
// belongs to a body, it is also a part of the body's object.
struct ColliderProxy
{
    Ref<Collider> collider;
    std::uint32_t age = 0;
    std::shared_ptr<btCollisionShape> shape; // none while the collider has no form
    std::shared_ptr<btCollisionObject> object;
    BodyProxy* body = nullptr;
    Vector3 scale;
    int layer = 0;
    bool isTrigger = false;
    bool isCharacter = false;
    bool isFree = false; // part of a body that moves freely
    bool isFormOld = true;
    bool isInWorld = false;
    bool isQueued = false;
    bool isAwake = false;
    Vector3 placeOnBody;
    Quaternion turnOnBody = glm::identity<Quaternion>();
};

struct BodyProxy
{
    Ref<Rigidbody> body;
    std::shared_ptr<btCollisionShape> shape;
    std::shared_ptr<btRigidBody> object;
    std::vector<ColliderProxy*> colliders; // all that belong to it
    std::vector<ColliderProxy*> solids;    // the colliders in its shape, in the shape's order
    Vector3 center;                        // centre of mass, relative to the object's position, without its rotation
    Vector3 position;                      // the object's pose when it was last read or written
    Quaternion rotation = glm::identity<Quaternion>();
    Vector3 velocityBefore; // before the step
    float stepOfDamping = 0;
    bool isOld = true;
    bool isMoved = false;
    bool isQueued = false;
    bool isInWorld = false;
};

// Keeps the physics library in line with the scene. Call Sync before asking the library anything.
class PhysicsWorld
{
public:
    PhysicsWorld();
    ~PhysicsWorld();

    // Passes on every object that was made, moved or changed.
    btDiscreteDynamicsWorld& Sync();
    void Step(float seconds);

    std::shared_ptr<ColliderProxy> Add(Collider& collider);
    void Remove(ColliderProxy& collider);
    void FormChanged(ColliderProxy& collider);
    std::shared_ptr<BodyProxy> Add(Rigidbody& body);
    void Remove(BodyProxy& body);
    void BodyChanged(BodyProxy& body);

    void Ignore(const Collider& a, const Collider& b, bool isIgnored);
    void Forget(const Collider& collider); // call it when the collider is destroyed
    bool IsIgnored(const ColliderProxy& a, const ColliderProxy& b) const;
    // The collider behind an object of the library; none if the object is a body's.
    static ColliderProxy* ColliderOf(const btCollisionObject* object);

    Vector3 gravity{0, -9.81f, 0};

private:
    struct Library;
    struct Parts // of one object
    {
        std::vector<ColliderProxy*> colliders;
        BodyProxy* body = nullptr;
    };
    // Two colliders in contact. The older one comes first.
    struct Touch
    {
        std::uint64_t key;
        ColliderProxy* first;
        ColliderProxy* second;
        bool isCollision;
        Collision collision; // as reported to `first`
    };
    enum class Moment
    {
        Enter,
        Stay,
        Exit,
    };
    struct Message
    {
        Moment moment;
        bool isCollision;
        Ref<Collider> first;
        Ref<Collider> second;
        Collision collision;
    };

    void Queue(ColliderProxy& collider);
    void Queue(BodyProxy& body);
    void Update(ColliderProxy& collider);
    bool UpdateKind(ColliderProxy& collider);
    bool UpdateForm(ColliderProxy& collider);
    void PutOnBody(ColliderProxy& collider, const Vector3& position, const Quaternion& rotation, bool isOther);
    void PutIntoWorld(ColliderProxy& collider, const btTransform& pose);
    void Wake(ColliderProxy& collider);
    void Update(BodyProxy& body);
    void Rebuild(BodyProxy& body);
    void TakeOut(ColliderProxy& collider);
    void TakeOut(BodyProxy& body);
    void WakeAround(const btCollisionObject& object);
    BodyProxy* FindBody(const Transform& transform) const;
    bool IsAnythingAwake() const;
    void PrepareBodies(float seconds);
    void WriteTransforms();
    void CollectTouches();
    void AddMessage(Moment moment, const Touch& touch);
    void Tell(const Message& message);
    void TellTrigger(Moment moment, Collider& self, Collider& other);
    void TellCollision(Moment moment, Collider& self, const Collision& collision);
    template <class Call>
    void ForEachReceiver(const Collider& collider, const char* what, Callbacks callback, Call call);

    std::unique_ptr<Library> _library;
    std::unordered_map<const Transform*, Parts> _parts; // of objects with an enabled collider or body
    std::vector<BodyProxy*> _bodies;
    std::vector<ColliderProxy*> _queuedColliders; // none in place of removed ones
    std::vector<BodyProxy*> _queuedBodies;
    std::vector<ColliderProxy*> _awake;  // moved or changed since the last step
    std::vector<std::uint64_t> _ignored; // sorted pairs
    std::vector<Touch> _touches;         // of the last step, sorted
    std::vector<Touch> _newTouches;
    std::vector<Message> _messages;
    std::vector<Component*> _receivers; // of the current message
};
