#pragma once

#include "control/combat/first_person/FPObject.h"
#include "engine/physics/Layers.h"
#include "ui/audio/SoundPlayer.h"

class AudioSource;

namespace Sundrift
{
class ShaftedProjectile;

// The base of bows, crossbows and spears: after a moment of aiming, a projectile flies to the middle of the view. The
// shot also starts the aim, if needed. If the weapon is put away first, nothing is shot.
class FPShooter : public FPWeaponBase
{
public:
    bool TryAttackOnce(const Ref<Camera>& camera) override;
    bool TryAttackContinuously(const Ref<Camera>& camera) override { return TryAttackOnce(camera); }
    void On_Holster() override;

    void Awake() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

protected:
    struct Times // in seconds
    {
        float betweenShots = 1;
        float aiming = 0.4f;        // after the shot, if it has started the aim
        float beforeWhenAiming = 0; // until the shot
        float beforeWhenNotAiming = 0;
        float afterWhenAiming = 0.9f; // until the aim ends
        bool aimsAgain = true;        // after that
    };
    explicit FPShooter(const Times& times) : _times(times) {}

    virtual float Spread(bool) const { return 0; } // degrees; whether the player was aiming before the shot
    virtual void OnAimAllowed() {}

    Times _times;
    SoundPlayer m_ReleaseAudio;
    Ref<AudioSource> m_AudioSource;
    Ref<ShaftedProjectile> m_ArrowPrefab;

private:
    bool CanAim();
    Routine Shoot(Ref<Camera> camera);
    void Spawn(const Ref<Camera>& camera, float spread);
    Routine Wear(Ref<Game::SavableItem> item);
    void BreakOff();

    LayerMask m_Mask{Layers::Visible};
    float m_MaxDistance = 50;
    Vector3 m_SpawnOffset; // in the camera's space
    AudioID _audioBroken = {};
    double m_NextTimeCanShoot = 0;
    RoutineId _shot = 0;
    bool _isShooting = false;
};

class FPBow : public FPShooter
{
public:
    static constexpr float AIMING_DURATION = 0.4f;
    FPBow() : FPShooter({.aiming = AIMING_DURATION, .beforeWhenNotAiming = AIMING_DURATION}) {}
    void Describe(Fields& fields) override;

protected:
    float Spread(bool) const override { return _spread; }
    void OnAimAllowed() override;

private:
    float _spread = 1.8f;
    SoundPlayer m_StretchAudio;
};

class FPCrossBow : public FPShooter
{
public:
    static constexpr float AIMING_DURATION = 0.4f;
    FPCrossBow() : FPShooter({.aiming = AIMING_DURATION}) {}
    void Describe(Fields& fields) override;

protected:
    float Spread(bool isAimed) const override { return isAimed ? _aimSpread : _normalSpread; }
    void OnAimAllowed() override;

private:
    float _normalSpread = 2;
    float _aimSpread = 0.8f;
    SoundPlayer m_StretchAudio;
};

class FPSpear : public FPShooter
{
public:
    static constexpr float AIMING_DURATION = 0.2f;
    FPSpear()
        : FPShooter(
              {.betweenShots = 1.5f,
               .aiming = AIMING_DURATION,
               .beforeWhenAiming = 0.3f,
               .beforeWhenNotAiming = AIMING_DURATION,
               .afterWhenAiming = 0.45f,
               .aimsAgain = false})
    {
    }
    void Describe(Fields& fields) override;
};
} // namespace Sundrift
