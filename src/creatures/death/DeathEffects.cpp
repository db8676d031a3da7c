#include "core/ModelsSystem.h"
#include "core/pools/Cachepool.h"
#include "core/state_machine/Parametrs.h"
#include "core/state_machine/StateProcessor.h"
#include "creatures/death/INightAttacks.h"
#include "creatures/health/EnemyHealthModel.h"
#include "engine/animation/Animator.h"
#include "engine/math/Math.h"
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"
#include "world/objects/WorldObjectModel.h"
#include "world/time/GameTimeModel.h"

// The visible effects of a creature's death.
namespace Game
{
using namespace Core::StateMachine;
using namespace Core::States::Parametrs;

// The body breaks into its parts, which fly away from where it was hit.
class SkeletonDeathEffect : public EffectBase
{
public:
    void Apply() override
    {
        StopAllRoutines(); // it may still run from the last death
        StartRoutine(FallApart());
    }
    void Describe(Fields& fields) override
    {
        fields("_parts", _parts);
        fields("_hitPoint", _hitPoint);
        fields("_hitDirection", _hitDirection);
        fields("_hitForce", _hitForce);
        fields("_animator", _animator);
        fields("_animationSpeed", _animationSpeed);
        fields("_animationDuration", _animationDuration);
        fields("_hitInfluence", _hitInfluence);
        fields("_rotationSpeed", _rotationSpeed);
    }

private:
    static constexpr float GRAVITY = 9.8f;

    struct Flight
    {
        Vector3 direction;
        Vector3 axis; // of the part's spin
        float spin;   // degrees a second, which increase
    };

    Routine FallApart()
    {
        _animator->SetEnabled(false);
        const Vector3 hit = Math::Normalize(_hitDirection->Position);
        const Vector3 from = _hitPoint->GetTransform().Position();
        const Vector3 axis = Math::Normalize(glm::cross(GetTransform().Position() - from, hit));
        std::vector<Flight> flights;
        for (const Ref<Transform>& part : _parts)
        {
            const Vector3 way = part->Position() - from;
            flights.push_back(
                {Math::Normalize(hit * _hitInfluence + Math::Normalize(way)), axis,
                 glm::length(way) * _rotationSpeed * _hitForce->Float});
        }
        for (float time = 0; time <= _animationDuration / _animationSpeed;)
        {
            time += Time::DeltaTime();
            const float step = _animationSpeed * Time::DeltaTime();
            for (std::size_t i = 0; i < _parts.size(); ++i)
            {
                const Flight& flight = flights[i];
                const Vector3 speed = Vector3(0, -GRAVITY * time, 0) + flight.direction * _hitForce->Float;
                _parts[i]->SetPosition(_parts[i]->Position() + speed * step);
                const float degrees = _animationSpeed * time * flight.spin;
                if (flight.axis != Vector3())
                    _parts[i]->SetRotation(Math::AngleAxis(degrees, flight.axis) * _parts[i]->Rotation());
            }
            co_await NextFrame();
        }
    }

    std::vector<Ref<Transform>> _parts;
    Ref<PositionParametr> _hitPoint; // set to the place of this object
    Ref<PositionParametr> _hitDirection;
    Ref<FloatParametr> _hitForce;
    Ref<Animator> _animator;
    float _animationSpeed = 1;
    float _animationDuration = 1; // seconds
    float _hitInfluence = 1;      // compared with the direction straight away from the hit
    float _rotationSpeed = 1;
};
REGISTER_TYPE(SkeletonDeathEffect)

// Kills skeletons that came by night in the morning.
class DieAtTime : public Component, public INightCreature
{
public:
    float DeathLowerTime = 24; // hours of the day
    float DeathUpperTime = 0;

    void Start() override
    {
        const auto nights = GetGameObject().GetComponentInParent<INightAttacks>(); // other skeletons can stand daylight
        if (!nights)
            return;
        DeathUpperTime = nights->FirstWaveHour();
        DeathLowerTime = nights->LastHour();
    }
    void Update() override
    {
        const auto clock = Core::Model<Models::GameTimeModel>();
        const auto hours = static_cast<float>(clock->EnviroHours());
        if (hours >= DeathUpperTime || hours + static_cast<float>(clock->EnviroMinutes()) / 60 <= DeathLowerTime)
            return;
        const Ref<IHealth> health = GetComponent<IHealth>();
        if (health->IsDead())
            return;
        health->SetHealth(0); // so that it falls as after a blow
        _hitForce->SetValue(_hitForceValue);
    }
    void StayByDay() override { SetEnabled(false); }
    void Describe(Fields& fields) override
    {
        fields("_hitForce", _hitForce);
        fields("_hitForceValue", _hitForceValue);
    }

private:
    Ref<FloatParametr> _hitForce;
    float _hitForceValue = 0;
};
REGISTER_TYPE(DieAtTime)
REGISTER_TYPE(INightAttacks)
REGISTER_TYPE(INightCreature)

// Deletes the creature's world object, which also tells its spawner.
class OnDeathEffect : public EffectBase
{
public:
    void Apply() override { _worldObjectModel->Delete(); }
    void Describe(Fields& fields) override { fields("_worldObjectModel", _worldObjectModel); }

private:
    Ref<WorldObjectModel> _worldObjectModel;
};
REGISTER_TYPE(OnDeathEffect)

namespace Components::AI
{
// Objects that are only visible while the creature lives.
class DeathVisuals : public Component, public Core::Pools::IResettable
{
public:
    void Awake() override
    {
        if (!_health)
            _health = GetComponent<Models::EnemyHealthModel>();
        ResetObject();
    }
    void ResetObject() override
    {
        _health->OnDeath.Remove(this, &DeathVisuals::OnDeath);
        _health->OnDeath.Add(this, &DeathVisuals::OnDeath);
        Show(true);
    }
    void Describe(Fields& fields) override
    {
        fields("_health", _health);
        fields("deactivateOnDeathObjects", deactivateOnDeathObjects);
    }

private:
    void OnDeath()
    {
        _health->OnDeath.Remove(this, &DeathVisuals::OnDeath);
        Show(false);
    }
    void Show(bool isShown)
    {
        for (const Ref<GameObject>& object : deactivateOnDeathObjects)
            object->SetActive(isShown);
    }

    Ref<Models::EnemyHealthModel> _health;
    std::vector<Ref<GameObject>> deactivateOnDeathObjects;
};
REGISTER_TYPE(DeathVisuals)
} // namespace Components::AI

// Marks the place of an enemy's death with an object from a pool.
class EnemyDeathEffect : public Component
{
public:
    void OnEnable() override { Listen(healthModel->OnDeath, &EnemyDeathEffect::OnDeath); }
    void Describe(Fields& fields) override
    {
        fields("effectPoolName", effectPoolName);
        fields("shiftPosition", shiftPosition);
        fields("healthModel", healthModel);
    }

private:
    void OnDeath()
    {
        Core::Pools::Cachepool::Instance()->GetObjectFromPool(
            effectPoolName, GetTransform().Position() + shiftPosition, glm::identity<Quaternion>(), {});
    }

    std::string effectPoolName = "DeathEffect";
    Vector3 shiftPosition{0, 1, 0};
    Ref<Models::EnemyHealthModel> healthModel;
};
REGISTER_TYPE(EnemyDeathEffect)
} // namespace Game
