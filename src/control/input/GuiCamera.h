#pragma once

#include "engine/scene/Component.h"

class Camera;

namespace Glidepad
{
// Marks the camera on its object as the one that draws the controls, for controls that are placed in the world and not
// on the screen.
class GuiCamera : public Component
{
public:
    static Ref<Camera> GetCamera() { return _camera; }
    static Vector3 ScreenToWorldPoint(Vector2 position);

    void Awake() override;

private:
    inline static Ref<Camera> _camera;
};
} // namespace Glidepad
