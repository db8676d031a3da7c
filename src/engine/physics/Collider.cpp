/*
 * Turns the settings of colliders into Bullet shapes and tells the physics world when they change.
 * Enabling a collider adds it to the world and keeps the proxy it gets back, which disabling gives
 * up again. Setters store their value and call FormChanged, which reaches the world only while
 * there is a proxy. The shapes come from MakeShape, which each kind of collider writes for itself
 * with the scale worked into the shape, while GetPose says where the shape's centre lies. The
 * bounds and the spine are measured on that same shape.
 */
#include "engine/physics/Collider.h"

#include "engine/object/Fields.h"
#include "engine/physics/Convert.h"
#include "engine/physics/Mesh.h"
#include "engine/physics/Physics.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/Rigidbody.h"
#include "engine/physics/Terrain.h"

#include <btBulletCollisionCommon.h>

#include <BulletCollision/CollisionShapes/btHeightfieldTerrainShape.h>

REGISTER_TYPE(Collider)
REGISTER_TYPE(SphereCollider)
REGISTER_TYPE(BoxCollider)
REGISTER_TYPE(CapsuleCollider)
REGISTER_TYPE(MeshCollider)
REGISTER_TYPE(TerrainCollider)

namespace
{
constexpr float margin = 0.002f;    // the library rounds corners by this much
constexpr float smallest = 0.0005f; // the least half size of a form

// Shared by all colliders and raised before use, so the first one made gets 1.
std::uint32_t ages = 0;

// Mirrored objects have negative scales, but sizes of shapes must be positive.
Vector3 Absolute(const Vector3& v)
{
    return {std::abs(v.x), std::abs(v.y), std::abs(v.z)};
}
} // namespace

void PhysicsMaterial::Describe(Fields& fields)
{
    fields("friction", friction);
    fields("bounciness", bounciness);
}

Collider::Collider() : _age(++ages) {}

void Collider::SetTrigger(bool isTrigger)
{
    _isTrigger = isTrigger;
    FormChanged();
}

Ref<Rigidbody> Collider::AttachedBody() const
{
    const Ref<Rigidbody> body = GetGameObject().GetComponentInParent<Rigidbody>();
    return body;
}

void Collider::GetPose(Vector3& position, Quaternion& rotation) const
{
    position = GetTransform().TransformPoint(Center());
    rotation = GetTransform().Rotation();
}

void Collider::OnEnable()
{
    _proxy = Physics::Current().World().Add(*this);
}

// Remove needs the proxy, so the pointer is cleared only afterwards. From then on FormChanged does
// nothing and BoundsIn makes its own shape.
void Collider::OnDisable()
{
    if (_proxy)
        Physics::Current().World().Remove(*_proxy);
    _proxy.reset();
}

// Passes the collider itself, not the proxy, since OnDisable may already have dropped that.
void Collider::OnDestroy()
{
    Physics::Current().World().Forget(*this);
}

void Collider::FormChanged()
{
    if (_proxy)
        Physics::Current().World().FormChanged(*_proxy);
}

void Collider::Describe(Fields& fields)
{
    fields("isTrigger", _isTrigger);
    fields("letsCamerasPass", _letsCamerasPass);
    fields("material", _material);
    if (fields.IsReading())
        FormChanged(); // covers the fields of derived classes too, since forms are made only when next needed
}

Bounds Collider::GetBounds() const
{
    Vector3 position;
    Quaternion rotation;
    GetPose(position, rotation);
    return BoundsIn(position, rotation);
}

// Leaves out place and rotation, but the object's scale still counts, as it is part of the shape.
Bounds Collider::GetFormBounds() const
{
    return BoundsIn({}, glm::identity<Quaternion>());
}

Vector3 Collider::SpineNear(const Vector3& place) const
{
    Vector3 position;
    Quaternion rotation;
    GetPose(position, rotation);
    const Bounds form = GetFormBounds();
    // Taking the smallest half size off all three axes leaves the spine. A ball keeps (0, 0, 0),
    // its middle; an upright capsule with half sizes (0.5, 1, 0.5) keeps (0, 0.5, 0), the straight
    // part of its axis.
    const Vector3 spine = form.extents - std::min({form.extents.x, form.extents.y, form.extents.z});
    // The place is turned into the form's own axes, where clamping to the spine finds the nearest
    // point, and the result is turned back into the world.
    const Vector3 near =
        glm::clamp(glm::inverse(rotation) * (place - position), form.center - spine, form.center + spine);
    return position + rotation * near;
}

Bounds Collider::BoundsIn(const Vector3& position, const Quaternion& rotation) const
{
    std::shared_ptr<btCollisionShape> shape;
    if (_proxy)
    {
        // Setters only report a change, so the proxy's shape may be out of date until the world
        // has caught up.
        Physics::Current().World().Sync();
        shape = _proxy->shape;
    }
    else
        shape = MakeShape(GetTransform().LossyScale(), false);
    if (!shape)
        return {position, {}};
    btVector3 min, max;
    shape->getAabb(btTransform(ToBullet(rotation), ToBullet(position)), min, max);
    return Bounds::FromMinMax(ToVector(min), ToVector(max));
}

// ---- Forms ----

void SphereCollider::SetCenter(const Vector3& center)
{
    _center = center;
    FormChanged();
}

void SphereCollider::SetRadius(float radius)
{
    _radius = radius;
    FormChanged();
}

void SphereCollider::Describe(Fields& fields)
{
    Collider::Describe(fields);
    fields("center", _center);
    fields("radius", _radius);
}

// With radius 0.5 and scale (1, -3, 2) the ball gets radius 1.5.
std::shared_ptr<btCollisionShape> SphereCollider::MakeShape(const Vector3& scale, bool) const
{
    const Vector3 size = Absolute(scale);
    const float radius = std::abs(_radius) * std::max({size.x, size.y, size.z});
    return std::shared_ptr<btCollisionShape>(new btSphereShape(std::max(radius, smallest)));
}

void BoxCollider::SetCenter(const Vector3& center)
{
    _center = center;
    FormChanged();
}

void BoxCollider::SetSize(const Vector3& size)
{
    _size = size;
    FormChanged();
}

void BoxCollider::Describe(Fields& fields)
{
    Collider::Describe(fields);
    fields("center", _center);
    fields("size", _size);
}

std::shared_ptr<btCollisionShape> BoxCollider::MakeShape(const Vector3& scale, bool) const
{
    // A box flattened to nothing keeps a little thickness: size (1, 1, 1) at scale (2, 4, 0) gives
    // half sizes (1, 2, 0.0005).
    const Vector3 half = glm::max(Absolute(_size * scale) * 0.5f, Vector3(smallest, smallest, smallest));
    std::shared_ptr<btBoxShape> shape(new btBoxShape(ToBullet(half)));
    // Bullet takes the margin out of the half sizes, so on thin boxes it must stay smaller than
    // the thinnest one. At 0.0005 it becomes 0.00025.
    shape->setMargin(std::min(margin, std::min({half.x, half.y, half.z}) * 0.5f));
    return shape;
}

void CapsuleCollider::SetCenter(const Vector3& center)
{
    _center = center;
    FormChanged();
}

void CapsuleCollider::SetRadius(float radius)
{
    _radius = radius;
    FormChanged();
}

void CapsuleCollider::SetHeight(float height)
{
    _height = height;
    FormChanged();
}

void CapsuleCollider::SetDirection(int axis)
{
    _direction = std::clamp(axis, 0, 2);
    FormChanged();
}

void CapsuleCollider::Describe(Fields& fields)
{
    Collider::Describe(fields);
    fields("center", _center);
    fields("radius", _radius);
    fields("height", _height);
    fields("direction", _direction);
    // A value that was read may be out of range, and MakeShape uses it as an index.
    _direction = std::clamp(_direction, 0, 2);
}

std::shared_ptr<btCollisionShape> CapsuleCollider::MakeShape(const Vector3& scale, bool) const
{
    const Vector3 size = Absolute(scale);
    // The two axes across the capsule; for direction 1 these are z and x.
    const float across = std::max(size[(_direction + 1) % 3], size[(_direction + 2) % 3]);
    const float radius = std::max(std::abs(_radius) * across, smallest);
    // Bullet wants the length without the round ends. Radius 0.5 and height 2 at scale (1, 2, 3)
    // give radius 1.5 and middle 4 - 3 = 1. A height below the diameter gives 0, which is a ball.
    const float middle = std::max(std::abs(_height) * size[_direction] - 2 * radius, 0.0f);
    if (_direction == 0)
        return std::shared_ptr<btCollisionShape>(new btCapsuleShapeX(radius, middle));
    if (_direction == 2)
        return std::shared_ptr<btCollisionShape>(new btCapsuleShapeZ(radius, middle));
    return std::shared_ptr<btCollisionShape>(new btCapsuleShape(radius, middle));
}

void MeshCollider::SetMesh(Ref<Mesh> mesh)
{
    _mesh = std::move(mesh);
    FormChanged();
}

void MeshCollider::SetConvex(bool isConvex)
{
    _isConvex = isConvex;
    FormChanged();
}

void MeshCollider::Describe(Fields& fields)
{
    Collider::Describe(fields);
    fields("mesh", _mesh);
    fields("isConvex", _isConvex);
}

std::shared_ptr<btCollisionShape> MeshCollider::MakeShape(const Vector3& scale, bool isMoving) const
{
    if (!_mesh || _mesh->Data().positions.empty())
        return {};
    // Bullet's triangle meshes are meant for things that don't move freely, so a moving body gets
    // the hull even if it isn't marked convex.
    if (_isConvex || isMoving)
    {
        std::shared_ptr<btConvexHullShape> hull(new btConvexHullShape);
        for (const Vector3& position : _mesh->Data().positions)
            hull->addPoint(ToBullet(position * scale), false);
        hull->optimizeConvexHull(); // shapes with many points are slow, and most of the points lie inside
        hull->setMargin(margin);
        // The points were added without updating the box around them, so it is worked out once
        // here, after the margin that it includes.
        hull->recalcLocalAabb();
        return hull;
    }
    const std::shared_ptr<btBvhTriangleMeshShape> triangles = _mesh->CollisionShape();
    if (!triangles)
        return {};
    // The scaled shape only points to the mesh's triangles. The deleter holds a reference to them,
    // so they live at least as long as the shape.
    return std::shared_ptr<btCollisionShape>(
        new btScaledBvhTriangleMeshShape(triangles.get(), ToBullet(scale)),
        [triangles](btCollisionShape* shape) { delete shape; });
}

void TerrainCollider::SetData(Ref<TerrainData> data)
{
    _data = std::move(data);
    FormChanged();
}

void TerrainCollider::Describe(Fields& fields)
{
    Collider::Describe(fields);
    fields("data", _data);
}

Vector3 TerrainCollider::Center() const
{
    return _data ? _data->size * 0.5f : Vector3();
}

// Only the object's position counts: terrain ignores rotation and scale. Bullet centres a height
// field on its middle, so adding half the size puts the lowest corner at the object.
void TerrainCollider::GetPose(Vector3& position, Quaternion& rotation) const
{
    position = GetTransform().Position() + Center();
    rotation = glm::identity<Quaternion>();
}

std::shared_ptr<btCollisionShape> TerrainCollider::MakeShape(const Vector3&, bool) const
{
    if (!_data || _data->Heights().empty())
        return {};
    const Vector3 size = glm::max(_data->size, Vector3(smallest, smallest, smallest));
    const int resolution = _data->Resolution();
    const auto cells = static_cast<float>(resolution - 1);
    const auto heights = std::make_shared<std::vector<float>>(_data->Heights()); // the library reads it in place
    auto* const field =
        new btHeightfieldTerrainShape(resolution, resolution, heights->data(), 0.0f, 1.0f, 1, /*flipQuadEdges*/ false);
    // Samples start one unit apart with heights from 0 to 1. With 5 samples a side there are 4
    // cells, so a width of 100 spaces them 25 apart.
    field->setLocalScaling(btVector3(size.x / cells, size.y, size.z / cells));
    field->setMargin(0);
    // The deleter also keeps the copied heights alive until the shape is gone.
    return std::shared_ptr<btCollisionShape>(field, [heights](btCollisionShape* shape) { delete shape; });
}
