#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/render/Renderer.h"
#include "engine/time/Time.h"

namespace Game
{
// The shutters outside a window. A wall in the way of the view opens only around the player, so shutters would seem to
// hang in the air beside the opening, or behind it. They vanish for that time.
class Shutters : public Component
{
public:
    void Awake() override
    {
        _renderer = GetComponent<Renderer>();
        _wall = GetTransform().Parent()->GetComponent<MeshRenderer>();
    }
    void LateUpdate() override
    {
        constexpr float seconds = 0.2f;
        const float target = IsWallOpen() ? 1 : 0;
        if (const float now = _renderer->Vanished(); now != target)
            _renderer->SetVanished(Math::MoveTowards(now, target, Time::DeltaTime() / seconds));
    }

private:
    bool IsWallOpen() const // as far as one of them
    {
        constexpr float far = 8; // metres
        constexpr std::array sides{-1.4f, -0.9f, -0.4f, 0.4f, 0.9f, 1.4f};
        const Ref<Camera> camera = Camera::Main();
        return camera && camera->subject && Math::Distance(*camera->subject, GetTransform().Position()) < far &&
               std::ranges::any_of(
                   sides,
                   [&](float x) { return _wall->IsOpenAt(GetTransform().TransformPoint(Vector3(x, 0, 0)), *camera); });
    }

    Ref<Renderer> _renderer;
    Ref<MeshRenderer> _wall;
};
REGISTER_TYPE(Shutters)
} // namespace Game
