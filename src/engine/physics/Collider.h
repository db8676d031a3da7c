#pragma once

#include "engine/math/Shapes.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"

class btCollisionShape;
class Mesh;
class Rigidbody;
struct ColliderProxy;
struct RaycastHit;
class TerrainData;

// How a surface slides and bounces.
struct PhysicsMaterial
{
    float friction = 0.6f;
    float bounciness = 0;

    void Describe(Fields& fields);
};

// The form by which an object is hit, found and held up. It follows its object's place and scale. Colliders below a
// Rigidbody make up that body's form. A trigger isn't solid, and reports the bodies and characters that enter it.
// Contacts are reported to the components of both objects, and of the bodies they belong to, by OnTriggerEnter and so
// on. Agents walk on and round solid colliders that stand still.
class Collider : public Component
{
public:
    bool IsTrigger() const { return _isTrigger; }
    void SetTrigger(bool isTrigger);
    // Whether it is no wall for cameras, because the objects seen there fade, though other objects show them.
    bool LetsCamerasPass() const { return _letsCamerasPass; }
    void SetLetsCamerasPass(bool letsCamerasPass) { _letsCamerasPass = letsCamerasPass; }
    const PhysicsMaterial& Material() const { return _material; }
    // The body that it is part of; none for colliders that stand still.
    Ref<Rigidbody> AttachedBody() const;
    // In the world. While the collider has no form, the bounds are empty, at the object's position.
    Bounds GetBounds() const;
    // The same in the pose of its form, where they fit a turned thing as tightly as a straight one.
    Bounds GetFormBounds() const;
    // The nearest place to this one on the spine of its form: the middle of a ball, or a point on the axis of a capsule.
    Vector3 SpineNear(const Vector3& place) const;
    // Tests this collider alone, whatever its layer. Nothing hits a disabled one.
    bool Raycast(const Ray& ray, RaycastHit& hit, float maxDistance = std::numeric_limits<float>::infinity()) const;

    // The same contacts as events. For triggers, with the other collider; OnStaying comes once each physics step.
    Event<Collider&> OnEntered;
    Event<Collider&> OnStaying;
    Event<Collider&> OnExited;
    // For solid colliders.
    Event<const Collision&> OnHit;
    Event<const Collision&> OnTouching;
    Event<const Collision&> OnParted;

    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void Describe(Fields& fields) override;

    // For physics. Older colliders have lower numbers.
    std::uint32_t Age() const { return _age; }
    ColliderProxy* Proxy() const { return _proxy.get(); }
    // None when the collider has no form. A free body's form can't be hollow.
    virtual std::shared_ptr<btCollisionShape> MakeShape(const Vector3& scale, bool isMoving) const = 0;
    virtual Vector3 Center() const { return {}; } // of its form, in the object's space
    // The pose of its form in the world.
    virtual void GetPose(Vector3& position, Quaternion& rotation) const;

protected:
    Collider();
    void FormChanged();

private:
    Bounds BoundsIn(const Vector3& position, const Quaternion& rotation) const;

    bool _isTrigger = false, _letsCamerasPass = false;
    PhysicsMaterial _material;
    std::uint32_t _age;
    std::shared_ptr<ColliderProxy> _proxy; // none while it is disabled
};

// A ball, scaled by the largest scale of its object.
class SphereCollider : public Collider
{
public:
    Vector3 Center() const override { return _center; }
    void SetCenter(const Vector3& center);
    float Radius() const { return _radius; }
    void SetRadius(float radius);
    void Describe(Fields& fields) override;
    std::shared_ptr<btCollisionShape> MakeShape(const Vector3& scale, bool isMoving) const override;

private:
    Vector3 _center;
    float _radius = 0.5f;
};

class BoxCollider : public Collider
{
public:
    Vector3 Center() const override { return _center; }
    void SetCenter(const Vector3& center);
    const Vector3& Size() const { return _size; }
    void SetSize(const Vector3& size);
    void Describe(Fields& fields) override;
    std::shared_ptr<btCollisionShape> MakeShape(const Vector3& scale, bool isMoving) const override;

private:
    Vector3 _center;
    Vector3 _size{1, 1, 1};
};

// A cylinder with round ends. The height is the whole length, ends included.
class CapsuleCollider : public Collider
{
public:
    Vector3 Center() const override { return _center; }
    void SetCenter(const Vector3& center);
    float Radius() const { return _radius; }
    void SetRadius(float radius);
    float Height() const { return _height; }
    void SetHeight(float height);
    int Direction() const { return _direction; }
    void SetDirection(int axis); // 0 x, 1 y, 2 z
    void Describe(Fields& fields) override;
    std::shared_ptr<btCollisionShape> MakeShape(const Vector3& scale, bool isMoving) const override;

private:
    Vector3 _center;
    float _radius = 0.5f;
    float _height = 2;
    int _direction = 1;
};

// The triangles of a mesh, solid from both sides, or the convex hull around them. On a body that moves freely it is
// always the hull.
class MeshCollider : public Collider
{
public:
    Ref<Mesh> GetMesh() const { return _mesh; }
    void SetMesh(Ref<Mesh> mesh);
    bool IsConvex() const { return _isConvex; }
    void SetConvex(bool isConvex);
    void Describe(Fields& fields) override;
    std::shared_ptr<btCollisionShape> MakeShape(const Vector3& scale, bool isMoving) const override;

private:
    Ref<Mesh> _mesh;
    bool _isConvex = false;
};

// The ground of a TerrainData; see Terrain.
class TerrainCollider : public Collider
{
public:
    Ref<TerrainData> Data() const { return _data; }
    void SetData(Ref<TerrainData> data); // call it again after the heights have changed
    void Describe(Fields& fields) override;
    std::shared_ptr<btCollisionShape> MakeShape(const Vector3& scale, bool isMoving) const override;
    Vector3 Center() const override;
    void GetPose(Vector3& position, Quaternion& rotation) const override;

private:
    Ref<TerrainData> _data;
};
