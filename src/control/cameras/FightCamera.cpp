#include "control/look/HitZoneManager.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/camera/VirtualCamera.h"
#include "engine/math/Math.h"
#include "engine/time/Time.h"
#include "vitals/health/PlayerHealthModel.h"

namespace Game::ThirdPerson::Camera
{
// Lifts the camera and moves it further beside the player while he fights, so that his back doesn't hide with whom.
class FightCamera : public Component
{
public:
    void Awake() override { _besideInPeace = _freeLook->beside; }
    void Update() override
    {
        const float health = Core::ModelsSystem::Instance()->Get<Models::PlayerHealthModel>()->Health();
        if (health < std::exchange(_health, health))
            _hurtAt = Time::Now();
        const float step = Time::DeltaTime() / _seconds;
        _share = Math::Clamp01(_share + (IsFighting() ? step : -step));
        const float smooth = _share * _share * (3 - 2 * _share);
        _freeLook->beside = Math::Lerp(_besideInPeace, _beside, smooth);
        _freeLook->rise = _rise * smooth;
    }
    void Describe(Fields& fields) override
    {
        fields("freeLook", _freeLook);
        fields("range", _range);
        fields("beside", _beside);
        fields("rise", _rise);
        fields("seconds", _seconds);
    }

private:
    // Somebody is near who is wounded, or who may have hurt him.
    bool IsFighting() const
    {
        const bool wasHurt = Time::Now() - _hurtAt < _memory;
        const Vector3 place = _freeLook->follow->Position();
        return std::ranges::any_of(
            HitZoneManager::AllSpectateObjects(),
            [&](const Ref<IHitReciver>& receiver)
            {
                if (!receiver || Math::Distance(receiver->GetPosition(), place) > _range)
                    return false;
                const auto* const component = dynamic_cast<const Component*>(receiver.Get());
                const Ref<IHealth> health =
                    component ? component->GetGameObject().GetComponentInParent<IHealth>() : nullptr;
                return health && !health->IsDead() && (wasHurt || health->Health() < health->HealthMax());
            });
    }

    Ref<FreeLookCamera> _freeLook;
    float _range = 5;     // metres
    float _beside = 1.1f; // instead of what it is in peace
    float _rise = 1.5f;
    float _seconds = 0.8f; // for the whole way
    float _memory = 5;
    float _health = 0; // the player's, in the last frame
    double _hurtAt = -1000;
    float _besideInPeace = 0;
    float _share = 0;
};
REGISTER_TYPE(FightCamera, Order::GameUpdate + 1)
} // namespace Game::ThirdPerson::Camera
