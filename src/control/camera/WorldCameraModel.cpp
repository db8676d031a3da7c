/*
 * Keeps the current world camera and announces each call of SetCamera.
 */
#include "control/camera/WorldCameraModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(WorldCameraModel, Order::Model)

void WorldCameraModel::SetCamera(Ref<Camera> camera)
{
    // Stored first, because the event carries no camera and listeners must ask WorldCamera().
    _worldCamera = std::move(camera);
    OnChangeCamera();
}

void WorldCameraModel::Describe(Fields& fields)
{
    fields("WorldCamera", _worldCamera);
    fields("DefaultWorldCamera", _defaultWorldCamera);
}
} // namespace Game::Models
