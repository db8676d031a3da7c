#include "control/look/AimRay.h"

#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

namespace
{
// Walls that hide the player open as far as an upright plane through him. This is what the middle of the view shows
// beyond it, if that is a near part of a building.
std::optional<Vector3> FindSeenWall(const Ray& view, const Vector3& chest)
{
    constexpr float near = 4, steepest = 0.1f; // metres; the least level part of the view
    const Vector3 level = view.direction * Vector3(1, 0, 1);
    const float away = glm::dot(chest - view.origin, level) / std::max(glm::dot(level, level), steepest);
    RaycastHit hit;
    const bool isWall =
        Physics::Raycast(
            {view.At(std::max(away, 0.0f)), view.direction}, hit, near, Layers::Visible, Triggers::Ignore) &&
        Layers::Contains(Layers::MaskOf({"Scenery"}), hit.collider->GetGameObject().Layer());
    return isWall ? std::optional(hit.point) : std::nullopt;
}
} // namespace

Ray AimRay(const Transform& player)
{
    const Ref<Camera> camera = Camera::Main();
    if (!camera)
        return {player.Position(), {}};
    const Ray view = camera->ViewportRay({0.5f, 0.5f});
    Ray ray = view;
    const Vector3 chest = player.Position() + Math::Up;
    ray.origin = ray.At(std::max(glm::dot(chest - ray.origin, ray.direction), 0.0f));
    // When the player stands close to a wall, the camera may look past its other side, or at it.
    const Vector3 aside = ray.origin - chest;
    if (!Physics::Raycast({chest, aside}, glm::length(aside), Layers::MaskOf({"Scenery"}), Triggers::Ignore))
        return ray;
    const std::optional<Vector3> wall = FindSeenWall(view, chest);
    return {chest, wall ? Math::Normalize(*wall - chest) : ray.direction};
}

bool IsDotOnOther(const Transform& player, const GameObject& thing)
{
    constexpr float near = 5; // metres
    RaycastHit hit;
    if (!Physics::Raycast(AimRay(player), hit, near, Layers::Visible, Triggers::Ignore))
        return false;
    const GameObject& seen = hit.collider->GetGameObject();
    return !Layers::Contains(Layers::MaskOf({"Terrain"}), seen.Layer()) &&
           !seen.GetTransform().IsChildOf(thing.GetTransform());
}
