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
    void Awake() override { _renderer = GetComponent<Renderer>(); }
    void LateUpdate() override
    {
        constexpr float seconds = 0.2f;
        const float target = AreInTheWay() ? 1 : 0;
        if (const float now = _renderer->Vanished(); now != target)
            _renderer->SetVanished(Math::MoveTowards(now, target, Time::DeltaTime() / seconds));
    }

private:
    // Whether the wall opens, or fades before the eye, as far as one of them.
    bool AreInTheWay() const
    {
        constexpr float far = 8; // metres
        constexpr float widest = 2.1f,
                        narrowest = 0.85f; // the opening, if the line of sight meets the wall or passes it
        constexpr float beside = 2, near = 2.2f, wide = 0.5f, before = 0.3f;
        constexpr Vector3 wall(1.5f, 1.4f, 0.1f); // half its size
        const Ref<Camera> camera = Camera::Main();
        if (!camera || !camera->subject || Math::Distance(*camera->subject, GetTransform().Position()) > far)
            return false;
        const Vector3 eye = GetTransform().InverseTransformPoint(camera->GetTransform().Position());
        const Vector3 way = GetTransform().InverseTransformPoint(*camera->subject) - eye;
        const float length = glm::length(way);
        float aside = beside;
        for (float share = 0; share <= 1; share += 0.1f)
            aside = std::min(aside, glm::length(glm::max(glm::abs(eye + way * share) - wall, Vector3(0))));
        const float opening = Math::Lerp(widest, narrowest, aside / beside) + wide;
        return std::ranges::any_of(
            std::array{-0.9f, 0.9f},
            [&](float x)
            {
                const Vector3 place = Vector3(x, 0, 0) - eye;
                const float along = glm::dot(place, way) / length;
                return along < length - before &&
                       (glm::length(place) < near || glm::length(place - way * (along / length)) < opening);
            });
    }

    Ref<Renderer> _renderer;
};
REGISTER_TYPE(Shutters)
} // namespace Game
