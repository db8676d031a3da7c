/*
 * Draws wire shapes around the box, sphere and capsule colliders of an object, and of its children
 * if wanted. OnDrawGizmos sets the colour once and then picks the matching Draw for each enabled
 * collider; other kinds of collider are passed over.
 */
#include "debug/DrawColliders.h"

#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/scene/GameObject.h"

REGISTER_TYPE(DrawColliders)

namespace
{
void Draw(const BoxCollider& box, Gizmos& gizmos)
{
    const Transform& place = box.GetTransform();
    gizmos.DrawWireCube(place.TransformPoint(box.Center()), place.Rotation(), box.Size() * place.LossyScale());
}

void Draw(const SphereCollider& sphere, Gizmos& gizmos)
{
    // Scales can be negative on mirrored objects, but a radius can't. A sphere stays round, so the
    // largest of the three counts.
    const Transform& place = sphere.GetTransform();
    const Vector3 scale = glm::abs(place.LossyScale());
    gizmos.DrawWireSphere(
        place.TransformPoint(sphere.Center()), place.Rotation(),
        sphere.Radius() * std::max({scale.x, scale.y, scale.z}));
}

// The unturned shape stands along y, so a capsule along x or z is turned by 90 degrees first. The
// height follows the scale of its axis, the radius the larger of the other two: along y with scale
// (2, 3, 1), radius 0.5 and height 2 become 1 and 6.
void Draw(const CapsuleCollider& capsule, Gizmos& gizmos)
{
    const Transform& place = capsule.GetTransform();
    const Vector3 scale = glm::abs(place.LossyScale());
    const int axis = capsule.Direction();
    Quaternion rotation = place.Rotation();
    if (axis == 0)
        rotation = rotation * Math::AngleAxis(90, {0, 0, 1});
    else if (axis == 2)
        rotation = rotation * Math::AngleAxis(90, {1, 0, 0});
    gizmos.DrawWireCapsule(
        place.TransformPoint(capsule.Center()), rotation,
        capsule.Radius() * std::max(scale[(axis + 1) % 3], scale[(axis + 2) % 3]), capsule.Height() * scale[axis]);
}
} // namespace

void DrawColliders::OnDrawGizmos(Gizmos& gizmos)
{
    if (!AlwaysShowCollider)
        return;
    gizmos.color = GizmoColor;
    for (const Ref<Collider>& collider : GetGameObject().GetComponentsInChildren<Collider>())
    {
        if (!collider->IsEnabled() || (!IncludeCollidersInChildren && &collider->GetGameObject() != &GetGameObject()))
            continue;
        if (const auto* const box = dynamic_cast<BoxCollider*>(collider.Get()))
            Draw(*box, gizmos);
        else if (const auto* const sphere = dynamic_cast<SphereCollider*>(collider.Get()))
            Draw(*sphere, gizmos);
        else if (const auto* const capsule = dynamic_cast<CapsuleCollider*>(collider.Get()))
            Draw(*capsule, gizmos);
    }
}

void DrawColliders::Describe(Fields& fields)
{
    fields("AlwaysShowCollider", AlwaysShowCollider);
    fields("IncludeCollidersInChildren", IncludeCollidersInChildren);
    fields("GizmoColor", GizmoColor);
}
