/*
 * Gives a barrier health that is kept in a record, and replaces the barrier with rubble when that
 * health runs out. A hit enters at the receiver, which lowers the health through IHealth and
 * compares the state before and after, so only the hit that kills breaks the barrier. A barrier
 * that is dead when it starts is just hidden, without rubble.
 */
#include "control/combat/IDamageable.h"
#include "control/look/RaycastData.h"
#include "core/extensions/Extensions.h"
#include "core/IHealth.h"
#include "creatures/health/CreatureHealthBar.h"
#include "persistence/DataBase.h"
#include "ui/audio/AudioIdentifier.h"

namespace Game
{
// The saved health of a barrier. It isn't kept within 0 and the maximum.
class BarrierHealthModel : public Component, public IHealth
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        float Health = 100;
        SaveTime TimeSave() const override { return SaveTime::Instantly; }
        void Describe(Fields& fields) override
        {
            DataBase::Describe(fields);
            fields("Health", Health);
        }
    };

    bool IsDead() const override { return Health() <= 0; }
    float Health() const override { return _data->Health; }
    float HealthMax() const override { return _healthMax; }
    void AdjustHealth(float adjustment) override { SetHealth(Health() + adjustment); }
    void SetHealth(float health) override
    {
        // The record is written before the events, so listeners read the new health. OnDeath is
        // raised by each call that leaves the health at 0 or less, also when the barrier was dead
        // before.
        _data->WriteData([&] { _data->Health = health; });
        OnChangeHealth();
        if (IsDead())
            OnDeath();
    }

    void OnEnable() override { Core::Storage::LoadRecord(_data); }
    void Describe(Fields& fields) override
    {
        fields("_data", _data);
        fields("_healthMax", _healthMax);
    }

private:
    std::shared_ptr<Data> _data = Share<Data>();
    float _healthMax = 100;
};
REGISTER_TYPE(BarrierHealthModel)
REGISTER_TYPE_AS("BarrierHealthModel.Data", BarrierHealthModel::Data)

// Takes the hits. The last one leaves rubble, which is gone after a while.
class BarrierDamageReceiver : public Component, public IDamageable, public IOutlineTarget
{
public:
    void Damage(float amount, Ref<GameObject>) override
    {
        // Must be read before the damage. With 10 health, a hit of 25 leaves -15 and breaks the
        // barrier; a further hit finds it dead already, and only lowers the number and plays the
        // sound.
        const bool wasDead = Health().IsDead();
        Health().AdjustHealth(-amount);
        if (const auto sounds = GetComponent<AudioIdentifier>())
            sounds->PlayHere();
        if (!wasDead && Health().IsDead())
            Break();
    }

    int GetColor() const override { return 0; }
    bool IsUseWeaponRange() const override { return true; }
    const std::vector<Ref<Renderer>>& GetRenderers() override { return _renderers; }

    void Start() override
    {
        if (Health().IsDead())
            _initRenderer->SetActive(false); // broken before it was loaded
    }
    void Describe(Fields& fields) override
    {
        fields("_initRenderer", _initRenderer);
        fields("_brokenRenderer", _brokenRenderer);
        fields("_renderers", _renderers);
    }

private:
    // Looked up at the first use and then kept. This object or one of its parents must have an
    // IHealth.
    IHealth& Health()
    {
        if (!_health)
            _health = GetGameObject().GetComponentInParent<IHealth>();
        return *_health;
    }
    void Break()
    {
        _initRenderer->SetActive(false);
        _brokenRenderer->SetActive(true);
        Extensions::SafeActivateComponent<Controllers::DestroyAfterLifeTimeController>(*_brokenRenderer);
        // The rubble moves up beside this object's parent, or to the top of the scene if there is
        // nothing above. Hiding or removing that parent then no longer takes the rubble with it.
        const Ref<Transform> parent = GetTransform().Parent();
        _brokenRenderer->GetTransform().SetParent(parent ? parent->Parent() : Ref<Transform>());
    }

    Ref<GameObject> _initRenderer; // the whole barrier
    Ref<GameObject> _brokenRenderer;
    std::vector<Ref<Renderer>> _renderers;
    Ref<IHealth> _health;
};
REGISTER_TYPE(BarrierDamageReceiver)
} // namespace Game
