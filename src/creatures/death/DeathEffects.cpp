/*
 * Small components around the end of a creature. DieAtTime watches the game clock and brings the
 * health to zero, while DeathVisuals and EnemyDeathEffect wait for OnDeath of an EnemyHealthModel,
 * to hide objects and to place an effect. OnDeathEffect doesn't listen by itself: it acts when its
 * Apply is called. They don't call each other, so each can be used alone.
 */
#include "core/ModelsSystem.h"
#include "core/pools/Cachepool.h"
#include "core/state_machine/Parametrs.h"
#include "core/state_machine/StateProcessor.h"
#include "creatures/death/INightAttacks.h"
#include "creatures/health/EnemyHealthModel.h"
#include "engine/scene/Scene.h"
#include "world/objects/WorldObjectModel.h"
#include "world/time/GameTimeModel.h"

// The visible effects of a creature's death.
namespace Game
{
using namespace Core::StateMachine;
using namespace Core::States::Parametrs;

// Kills skeletons that came by night in the morning.
class DieAtTime : public Component, public INightCreature
{
public:
    // With these defaults the creature isn't killed at any hour, because every hour from 0 up is
    // at least DeathUpperTime. Start replaces them only below an INightAttacks.
    float DeathLowerTime = 24; // hours of the day
    float DeathUpperTime = 0;

    void Start() override
    {
        const auto nights = GetGameObject().GetComponentInParent<INightAttacks>(); // other skeletons can stand daylight
        if (!nights)
            return;
        // The upper time is the hour in the evening from which skeletons may live, and the lower
        // time is the last hour of the morning at which they still may. Death lies between the
        // two.
        DeathUpperTime = nights->FirstWaveHour();
        DeathLowerTime = nights->LastHour();
    }
    void Update() override
    {
        const auto clock = Core::Model<Models::GameTimeModel>();
        const auto hours = static_cast<float>(clock->EnviroHours());
        // With a first wave at 22 and a last hour of 5, it lives at 23:00 and at 4:30 (4.5), and
        // still at 5:00 sharp. At 5:01 it dies, as it would at 21:59.
        if (hours >= DeathUpperTime || hours + static_cast<float>(clock->EnviroMinutes()) / 60 <= DeathLowerTime)
            return;
        const Ref<IHealth> health = GetComponent<IHealth>();
        // Update runs on after the death, so without this check the health and the force would be
        // set again each frame.
        if (health->IsDead())
            return;
        health->SetHealth(0); // so that it falls as after a blow
        _hitForce->SetValue(_hitForceValue);
    }
    // Disabling the component stops Update, and with it the check of the hour.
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
        // A health given through Describe is kept; otherwise the one on the same object is used.
        if (!_health)
            _health = GetComponent<Models::EnemyHealthModel>();
        ResetObject();
    }
    void ResetObject() override
    {
        // Awake and each reset come through here. A creature that is reset without having died is
        // still subscribed, so the old subscription goes first to keep it a single one.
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
        // Hides the objects once in a life; ResetObject subscribes again and shows them.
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
        // By default the effect appears one unit above the creature's position. The identity
        // rotation keeps it upright however the creature is turned.
        Core::Pools::Cachepool::Instance()->GetObjectFromPool(
            effectPoolName, GetTransform().Position() + shiftPosition, glm::identity<Quaternion>(), {});
    }

    std::string effectPoolName = "DeathEffect";
    Vector3 shiftPosition{0, 1, 0};
    Ref<Models::EnemyHealthModel> healthModel;
};
REGISTER_TYPE(EnemyDeathEffect)
} // namespace Game
