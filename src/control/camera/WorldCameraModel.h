#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

class Camera;

namespace Game::Models
{
// The camera through which the player sees the world at the moment.
class WorldCameraModel : public Component
{
public:
    const Ref<Camera>& WorldCamera() const { return _worldCamera; }
    const Ref<Camera>& DefaultWorldCamera() const { return _defaultWorldCamera; } // the player's
    void SetCamera(Ref<Camera> camera);
    void ResetCamera() { OnChangeCamera(); }
    Event<> OnChangeCamera;

    void Describe(Fields& fields) override;

private:
    Ref<Camera> _worldCamera;
    Ref<Camera> _defaultWorldCamera;
};
} // namespace Game::Models
