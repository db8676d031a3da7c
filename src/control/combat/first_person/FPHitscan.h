#pragma once

#include "control/combat/first_person/FPObject.h"
#include "engine/math/Curve.h"
#include "engine/math/Shapes.h"
#include "engine/physics/Layers.h"

class ParticleSystem;
class Rigidbody;
struct RaycastHit;

namespace Sundrift
{
// How hard a shot hits, depending on its distance.
struct RayImpact
{
    float m_MaxDamage = 15;
    float m_MaxImpulse = 15;
    Curve m_DistanceCurve = Curve::Linear({{0, 1}, {0.8f, 0.5f}, {1, 0}}); // by the share of the longest distance

    float GetDamageAtDistance(float distance, float maxDistance) const;
    float GetImpulseAtDistance(float distance, float maxDistance) const;
    void Describe(Fields& fields);
};

// A firearm, which hits at once whatever it is aimed at.
class FPHitscan : public FPWeaponBase
{
public:
    NAMED_ENUM_IN_CLASS(FireMode, SemiAuto, Burst, FullAuto)
    NAMED_ENUM_IN_CLASS(ShellSpawnMethod, Auto, OnAnimationEvent)

    static inline bool targetBulletAccessed = false; // any shot hurt something

    bool TryAttackOnce(const Ref<Camera>& camera) override;
    bool TryAttackContinuously(const Ref<Camera>& camera) override;

    void Start() override;
    void OnDisable() override { StopAllRoutines(); }
    void Describe(Fields& fields) override;

private:
    Routine Burst(Ref<Camera> camera);
    void Shoot(const Ref<Camera>& camera);
    void CastRay(const Camera& camera);
    bool Impact(const RaycastHit& hit, const Vector3& direction); // false if the shot ends there
    void Hurt(const RaycastHit& hit, const Vector3& direction);
    void SpawnShell();

    FireMode m_FireMode = FireMode::SemiAuto;
    LayerMask m_Mask{Layers::Visible};
    float m_MaxDistance = 150;
    float m_FireDuration = 0.22f; // seconds
    int m_BurstLength = 3;
    float m_BurstDuration = 0.3f;
    float m_BurstPause = 0.35f;
    int m_RoundsPerMinute = 450;
    int m_RayCount = 1;
    float m_NormalSpread = 0.8f; // degrees
    float m_AimSpread = 0.95f;
    RayImpact m_RayImpact;
    AudioID _audioID = {};
    AudioID _audioBroken = {};
    Ref<ParticleSystem> m_MuzzleFlash;
    Ref<GameObject> m_Tracer;
    Vector3 m_TracerOffset;
    Ref<Rigidbody> m_ShellPrefab;
    ShellSpawnMethod m_ShellSpawnMethod = ShellSpawnMethod::Auto;
    Ref<FPAnimationEvents> m_AnimEventHandler;
    Ref<Transform> m_WeaponRoot;
    Vector3 m_ShellSpawnOffset;
    Vector3 m_ShellSpawnVelocity{3, 2, 0.3f};
    float m_ShellSpin = 0.3f;

    float m_MinTimeBetweenShots = 0;
    float m_BurstWait = 0;
    bool anyProjectileHit = false; // by the last shot
};
} // namespace Sundrift
