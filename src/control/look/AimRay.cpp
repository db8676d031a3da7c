#include "control/look/AimRay.h"

#include "engine/camera/Camera.h"
#include "engine/math/Math.h"

Ray AimRay(const Transform& player)
{
    const Ref<Camera> camera = Camera::Main();
    if (!camera)
        return {player.Position(), {}};
    Ray ray = camera->ViewportRay({0.5f, 0.5f});
    ray.origin = ray.At(std::max(glm::dot(player.Position() + Math::Up - ray.origin, ray.direction), 0.0f));
    return ray;
}
