#pragma once

#include "control/combat/first_person/FPObject.h"
#include "engine/physics/Layers.h"

class Collider;
class DamageReceiver;
class Outline;

namespace Sundrift
{
// A blow at the thing that the player looks at. It lands at the moment that the animation gives.
class FPMelee : public FPWeaponBase
{
public:
    Message<bool> m_MeleeAttack; // whether something is within reach
    Message<> m_Miss, m_Hit;

    virtual bool IsCanHitBuilding() const { return _isCanHitBuilding; }
    virtual void SetIsCanHitBuilding(bool can) { _isCanHitBuilding = can; }
    virtual bool IsCanHitDamageble() const { return _isCanHitDamageble; }
    virtual void SetIsCanHitDamageble(bool can) { _isCanHitDamageble = can; }
    float MaxReach() const { return m_MaxReach; }
    bool HasTargetInReach();

    bool TryAttackOnce(const Ref<Camera>& camera) override;
    bool TryAttackContinuously(const Ref<Camera>& camera) override { return TryAttackOnce(camera); }

    void Start() override;
    void OnDisable() override { StopAllRoutines(); }
    void Describe(Fields& fields) override;

protected:
    virtual void On_Hit();
    virtual void OnDecreaseDurability() { WearItem(_audioBroken); }
    virtual void OnHitSound(const GameObject& object, const Vector3& point);
    virtual void On_Woosh() { m_Miss.Send(); }

    // The object that the player looks at, or none.
    Ref<GameObject> HitObject();
    Vector3 HitPoint();
    bool IsReady() const;
    void Swing();
    // Returns false if this weapon can't hurt the object. HitBuilding handles parts of buildings.
    bool Hurt(GameObject& object, const Vector3& point, const Vector3& direction);
    void HitBuilding(GameObject& object);

private:
    Routine Whoosh();

    Ref<FPAnimationEvents> m_EventHandler;
    float m_MaxReach = 0.5f;
    float m_TimeBetweenAttacks = 0.85f;
    float m_DamagePerHit = 15;
    AudioID _audioBroken = {};
    double m_NextUseTime = 0;
    bool _isCanHitBuilding = true;
    bool _isCanHitDamageble = true;
};

// Hits everything in front of the player, and outlines it.
class FPMeleeSplash : public FPMelee
{
public:
    bool TryAttackOnce(const Ref<Camera>& camera) override;

    void Update() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

protected:
    void On_Hit() override;
    void On_Woosh() override;

private:
    std::span<const Ref<Collider>> Targets() const { return {_targetColliders.data(), _collidersCount}; }
    void ShowOutlines();
    void HideOutlines();

    float _radius = 0.3f;
    LayerMask _layerMask;
    std::array<Ref<Collider>, 10> _targetColliders;
    std::size_t _collidersCount = 0;
    std::vector<Ref<Outline>> _outlines; // the outlines that are shown
};
} // namespace Sundrift
