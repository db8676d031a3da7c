#include "control/look/AimRay.h"

#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Physics.h"

Ray AimRay(const Transform& player)
{
    const Ref<Camera> camera = Camera::Main();
    if (!camera)
        return {player.Position(), {}};
    Ray ray = camera->ViewportRay({0.5f, 0.5f});
    const Vector3 chest = player.Position() + Math::Up;
    ray.origin = ray.At(std::max(glm::dot(chest - ray.origin, ray.direction), 0.0f));
    // When the player stands close to a wall, the camera may look past its other side.
    const Vector3 aside = ray.origin - chest;
    if (Physics::Raycast({chest, aside}, glm::length(aside), Layers::MaskOf({"Scenery"}), Triggers::Ignore))
        ray.origin = chest;
    return ray;
}
