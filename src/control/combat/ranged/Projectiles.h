#pragma once

#include "engine/math/Shapes.h"
#include "engine/physics/Layers.h"
#include "engine/scene/Component.h"

class Collider;
class Rigidbody;
struct RaycastHit;

// Flies with its point ahead, and sticks in the first thing it hits. It disappears after a while in any case.
class ArrowProjectile : public Component
{
public:
    void Fire();
    bool IsStuck() const { return _isStuck; }

    void Awake() override;
    void FixedUpdate() override;
    void Update() override;
    void OnDisable() override;
    void OnCollisionEnter(const Collision& collision) override;
    void Describe(Fields& fields) override;

private:
    bool Ignores(const Collider& thing) const;
    void Knock(const RaycastHit& hit) const; // sounds as what it hits
    void Stick(const RaycastHit& hit);
    bool StickInFigure(const Collider& creature);
    void StickAt(const Vector3& point, Transform& thing);

    static constexpr float MULTIPLIER = 220;
    static constexpr double lifeSeconds = 10;

    LayerMask _ignoreLayers{0}; // it flies on after touching these
    float _kick = 0.03f;        // metres by which the shot pushes the view
    Ref<Rigidbody> _rigidbody;
    Ref<Collider> _collider;
    Ray _flight; // of its point, as it was before the last step
    bool _isStuck = false;
    double _madeAt = 0;
};

// Hurts whatever its object hits. On an arrow it comes before the ArrowProjectile, so that it is told of a hit first.
class ProjectileDamager : public Component
{
public:
    float damage = 0;
    Ref<GameObject> from; // the shooter

    void Hurt(const GameObject& object);

    void OnCollisionEnter(const Collision& collision) override;
    void Describe(Fields& fields) override { fields("damage", damage); }
};
