#include "base/building/BuildingModeModel.h"
#include "base/placement/PlayerBuilder.h"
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
// Lifts the camera while the player fights or builds, so that the player's back doesn't hide the enemy or the building
// site. For builders it also moves further to the side; in a fight it mustn't, as the player strikes straight ahead.
class FightCamera : public Component
{
public:
    void Awake() override { _besideInPeace = _freeLook->beside; }
    void Update() override
    {
        const float health = Core::Model<Models::PlayerHealthModel>()->Health();
        if (health < std::exchange(_health, health))
            _hurtAt = Time::Now();
        const bool isFighting = IsFighting();
        const float fight = _fight.Move(isFighting, _seconds),
                    build = _build.Move(!isFighting && IsBuilding(), _seconds);
        _freeLook->beside = Math::Lerp(_besideInPeace, _besideBuilding, build);
        _freeLook->rise = _rise * fight + _riseBuilding * build;
    }
    void Describe(Fields& fields) override
    {
        fields("freeLook", _freeLook);
        fields("range", _range);
        fields("rise", _rise);
        fields("besideBuilding", _besideBuilding);
        fields("riseBuilding", _riseBuilding);
        fields("seconds", _seconds);
    }

private:
    // The progress of a camera move, which begins and ends gently.
    struct Share
    {
        float share = 0;

        float Move(bool isOn, float seconds)
        {
            const float step = Time::DeltaTime() / seconds;
            share = Math::Clamp01(share + (isOn ? step : -step));
            return share * share * (3 - 2 * share);
        }
    };

    bool IsBuilding()
    {
        if (!_builder)
            _builder = _freeLook->follow->GetComponent<Sundrift::Building::PlayerBuilder>();
        return Core::Model<Models::BuildingModeModel>()->BuildingActive() || (_builder && _builder->IsPreviewExists());
    }

    // Whether a creature is near that is wounded, or that may have hurt the player.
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
    Ref<Sundrift::Building::PlayerBuilder> _builder;
    float _range = 5; // metres
    float _rise = 1.5f;
    float _besideBuilding = 1.5f;
    float _riseBuilding = 0.6f;
    float _seconds = 0.8f; // for the whole move
    float _memory = 5;
    float _health = 0; // the player's, in the last frame
    double _hurtAt = -1000;
    float _besideInPeace = 0;
    Share _fight, _build;
};
REGISTER_TYPE(FightCamera, Order::GameUpdate + 1)
} // namespace Game::ThirdPerson::Camera
