#include "engine/math/Math.h"
#include "engine/physics/Physics.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/GameObject.h"
#include "engine/time/Routine.h"

namespace Game
{
// Lets the smoke of a fire drift apart below a ceiling, as it would come through the roof otherwise.
class RoofedSmoke : public Component
{
public:
    void OnEnable() override
    {
        if (!_smoke)
        {
            _smoke = GetComponent<ParticleSystem>();
            _openLifetime = _smoke->lifetime;
        }
        StartRoutine(Watch());
    }
    void OnDisable() override { StopAllRoutines(); }

private:
    Routine Watch()
    {
        while (true)
        {
            _smoke->lifetime = Lifetime();
            co_await Seconds(1); // somebody may be building the roof
        }
    }
    float Lifetime() const
    {
        constexpr float least = 0.3f, thick = 0.35f; // seconds; the share of its last size by which smoke is seen
        const float speed = _smoke->velocity.y + _smoke->spread, rise = speed * _openLifetime;
        RaycastHit roof;
        if (!Physics::Raycast(
                {GetTransform().Position(), Math::Up}, roof, rise, Layers::MaskOf({"Scenery"}), Triggers::Ignore))
            return _openLifetime;
        return std::clamp((roof.distance - thick * _smoke->endSize) / speed, least, _openLifetime);
    }

    Ref<ParticleSystem> _smoke;
    float _openLifetime = 0;
};
REGISTER_TYPE(RoofedSmoke)
} // namespace Game
