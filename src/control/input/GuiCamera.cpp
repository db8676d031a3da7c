/*
 * Keeps the camera of its object in a static field, which Awake must fill before
 * ScreenToWorldPoint is used.
 */
#include "control/input/GuiCamera.h"

#include "engine/camera/Camera.h"

namespace Glidepad
{
REGISTER_TYPE(GuiCamera)

void GuiCamera::Awake()
{
    _camera = GetComponent<Camera>();
}

Vector3 GuiCamera::ScreenToWorldPoint(Vector2 position)
{
    return _camera->ScreenToWorld({position, 0});
}
} // namespace Glidepad
