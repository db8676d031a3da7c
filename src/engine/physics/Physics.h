#pragma once

#include "engine/Application.h"
#include "engine/math/Shapes.h"
#include "engine/object/Event.h"
#include "engine/physics/Layers.h"

class Collider;
class PhysicsWorld;
class Rigidbody;

enum class Triggers : bool
{
    Ignore,
    Include,
};

// The collider that a ray or a moved sphere met.
struct RaycastHit
{
    Vector3 point;
    Vector3 normal; // of the surface, towards the start of the ray
    float distance = 0;
    int triangleIndex = -1; // of a mesh that isn't convex
    Ref<Collider> collider;

    Ref<Rigidbody> Body() const; // none for colliders that stand still
};

// Moves bodies, reports contacts, and answers queries. Queries see everything that was made, moved, enabled or
// re-parented a moment ago. Results are ordered by distance, then by the age of the collider, the oldest first; a
// buffer that is too small gets the first ones. For overlaps, the distance is that from the form's centre, or a
// capsule's first point, to the collider's bounds. A ray that starts inside a solid form doesn't see it.
class Physics : public System
{
public:
    static constexpr int Order = 0;
    static constexpr float Endless = std::numeric_limits<float>::infinity();

    Physics();
    ~Physics() override;
    static Physics& Current() { return Application::Current().Get<Physics>(); }

    // A ray without direction or length hits nothing.
    static bool Raycast(
        const Ray& ray, RaycastHit& hit, float maxDistance = Endless, int mask = Layers::Visible,
        Triggers triggers = Triggers::Include);
    static bool Raycast(
        const Ray& ray, float maxDistance = Endless, int mask = Layers::Visible, Triggers triggers = Triggers::Include);
    // Every collider on the way, at its nearest point. The first overload fills a buffer and returns the count.
    static std::size_t RaycastAll(
        const Ray& ray, std::span<RaycastHit> hits, float maxDistance = Endless, int mask = Layers::Visible,
        Triggers triggers = Triggers::Include);
    static std::vector<RaycastHit> RaycastAll(
        const Ray& ray, float maxDistance = Endless, int mask = Layers::Visible, Triggers triggers = Triggers::Include);
    // The nearest collider that a sphere meets on its way; the distance is how far the sphere's centre gets. It passes
    // through colliders for which `ignores` is true.
    static bool SphereCast(
        const Ray& ray, float radius, RaycastHit& hit, float maxDistance = Endless, int mask = Layers::Visible,
        Triggers triggers = Triggers::Include, bool (*ignores)(const Collider&) = nullptr);

    using Found = std::span<Ref<Collider>>;
    static std::size_t OverlapSphere(
        const Vector3& center, float radius, Found found, int mask = Layers::All,
        Triggers triggers = Triggers::Include);
    static std::vector<Ref<Collider>> OverlapSphere(
        const Vector3& center, float radius, int mask = Layers::All, Triggers triggers = Triggers::Include);
    // Given by the centres of the capsule's two round ends.
    static std::size_t OverlapCapsule(
        const Vector3& from, const Vector3& to, float radius, Found found, int mask = Layers::All,
        Triggers triggers = Triggers::Include);
    static std::vector<Ref<Collider>> OverlapCapsule(
        const Vector3& from, const Vector3& to, float radius, int mask = Layers::All,
        Triggers triggers = Triggers::Include);
    static std::size_t OverlapBox(
        const Vector3& center, const Vector3& halfExtents, const Quaternion& rotation, Found found,
        int mask = Layers::All, Triggers triggers = Triggers::Include);
    static std::vector<Ref<Collider>> OverlapBox(
        const Vector3& center, const Vector3& halfExtents, const Quaternion& rotation = glm::identity<Quaternion>(),
        int mask = Layers::All, Triggers triggers = Triggers::Include);

    // Makes two colliders pass through each other without contacts, until either is destroyed or this is undone.
    static void IgnoreCollision(const Collider& a, const Collider& b, bool isIgnored = true);
    // Around all enabled colliders of the object and its children; without any, the bounds have no size.
    static Bounds BoundsOf(const GameObject& object);

    // Raised when a collider that stands still appeared, disappeared, moved or changed its form.
    Event<Collider&> OnStandingChanged;

    void StepPhysics(float seconds) override;
    PhysicsWorld& World() { return *_world; }

private:
    std::unique_ptr<PhysicsWorld> _world;
};
