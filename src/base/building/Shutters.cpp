#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/render/Renderer.h"
#include "engine/time/Time.h"

namespace Game
{
// The shutters outside a window. A wall between the camera and the player opens only around him, so shutters beside the
// opening would seem to hang in the air. They vanish for that time.
class Shutters : public Component
{
public:
    void Awake() override { _renderer = GetComponent<Renderer>(); }
    void LateUpdate() override
    {
        constexpr float seconds = 0.2f;
        const float target = AreInTheWay() ? 1 : 0;
        if (const float now = _renderer->Vanished(); now != target)
            _renderer->SetVanished(Math::MoveTowards(now, target, Time::DeltaTime() / seconds));
    }

private:
    bool AreInTheWay() const
    {
        constexpr float far = 8, beside = 3.2f; // metres from the middle of the wall, to which its opening reaches
        const Ref<Camera> camera = Camera::Main();
        if (!camera || !camera->subject || Math::Distance(*camera->subject, GetTransform().Position()) > far)
            return false;
        const Vector3 eye = GetTransform().InverseTransformPoint(camera->GetTransform().Position());
        const Vector3 player = GetTransform().InverseTransformPoint(*camera->subject);
        if (eye.z <= 0 || player.z >= 0)
            return false;
        const Vector3 crossing = Math::Lerp(eye, player, eye.z / (eye.z - player.z));
        return glm::length(crossing) < beside;
    }

    Ref<Renderer> _renderer;
};
REGISTER_TYPE(Shutters)
} // namespace Game
