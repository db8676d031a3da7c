#pragma once

#include "core/player/HubValues.h"
#include "engine/math/Curve.h"

#include <memory>

namespace Game::Models
{
class PlayerMovementModel;
}

namespace Sundrift
{
class PlayerEventHandler;
struct HealthEventData;

NAMED_ENUM(ShakeState, FadingIn, FadingOut, Sustained, Inactive)

// One shake of the camera, from its start until it has faded out.
class ShakeInstance
{
public:
    // Fades in, then out.
    ShakeInstance(float magnitude, float roughness, float fadeInTime, float fadeOutTime);
    // Goes on until it is told to fade out.
    ShakeInstance(float magnitude, float roughness);

    bool IsWeapon = false; // a kick to one side
    float Magnitude;
    float Roughness;
    Vector3 PositionInfluence;
    Vector3 RotationInfluence;
    bool DeleteOnInactive = true;
    float ScaleRoughness = 1;
    float ScaleMagnitude = 1;

    // Advances the shake by a step, and returns its offset. Called twice a frame.
    Vector3 UpdateShake();
    void StartFadeIn(float time);
    void StartFadeOut(float time);
    ShakeState CurrentState() const;
    bool IsShaking() const { return _currentFadeTime > 0 || _sustain; }
    bool IsFadingIn() const { return _currentFadeTime < 1 && _sustain && _fadeInDuration > 0; }
    bool IsFadingOut() const { return !_sustain && _currentFadeTime > 0; }
    float NormalizedFadeTime() const { return _currentFadeTime; }

private:
    float _fadeOutDuration = 0;
    float _fadeInDuration = 0;
    bool _sustain;
    float _currentFadeTime = 0;
    float _tick; // position in the noise
};

// A shake of the camera, which designers set up at its source.
class WeaponShake
{
public:
    std::shared_ptr<ShakeInstance> GetShakeInstance() const;
    void Shake() const;
    float FadeOutTime() const { return m_FadeOutTime; }
    void Describe(Fields& fields);

protected:
    std::shared_ptr<ShakeInstance> Make() const;

    float m_Magnitude = 15;
    float m_Roughness = 3;
    Vector3 m_PositionInfluence{0.01f, 0.01f, 0.01f};
    Vector3 m_RotationInfluence{0.8f, 0.5f, 0.5f};
    float m_FadeInTime = 0.2f;
    float m_FadeOutTime = 0.3f;
};

// The same for blows and blasts, which are weaker from afar.
class GenericShake : private WeaponShake
{
public:
    std::shared_ptr<ShakeInstance> GetShakeInstance(float scale) const;
    void Shake(float scale) const;
    void Describe(Fields& fields);

private:
    float m_MinMagnitudeScale = 0.5f;
};

// How the view sways with the player's movement.
class TrigonometricBob
{
public:
    Vector3 CalculateBob(float speed, float deltaTime);
    Vector3 Cooldown(float deltaTime); // back to rest
    void Describe(Fields& fields);

private:
    Vector3 Offset() const;

    bool m_Enabled = true;
    float m_Speed = 0.18f;
    float m_CooldownSpeed = 5;
    float m_AmountX = 0.2f;
    float m_AmountY = 0.2f;
    Curve m_Curve = Curve::Constant(1);
    float m_Time = 0; // 0..1
};

// Moves its object, and the camera on it, by all shakes and by how the player swims.
class FPCameraController : public MonoSingleton<FPCameraController>
{
public:
    using Running = std::shared_ptr<ShakeInstance>;

    Running Shake(Running shake);
    Running ShakeOnce(float magnitude, float roughness, float fadeInTime, float fadeOutTime);
    Running ShakeOnce(
        float magnitude, float roughness, float fadeInTime, float fadeOutTime, const Vector3& positionInfluence,
        const Vector3& rotationInfluence);
    Running StartShake(float magnitude, float roughness, float fadeInTime);
    Running StartShake(
        float magnitude, float roughness, float fadeInTime, const Vector3& positionInfluence,
        const Vector3& rotationInfluence);

    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;
    void Describe(Fields& fields) override;

private:
    void OnHealthChanged();
    void OnLand(float speed);
    Vector3 Bob();

    Vector3 m_DefaultPosInfluence{0.01f, 0.01f, 0.01f};
    Vector3 m_DefaultRotInfluence{0.8f, 0.5f, 0.5f};
    Ref<PlayerEventHandler> m_Player;
    TrigonometricBob m_WalkHeadbob, m_RunHeadbob; // for a first-person view; from behind, the head bob can't be seen
    TrigonometricBob m_SwimHeadbob;
    TrigonometricBob m_WaterIdleHeadbob;
    GenericShake m_DamageShake;
    WeaponShake m_LandShake;
    float m_LandThreeshold = 8;
    float m_WaterIdleSpeed = 1;
    float m_SwimSpeedThreeshold = 0.5f;
    std::vector<Running> m_ShakeInstances;
    Ref<Game::Models::PlayerMovementModel> _movementModel;
};
} // namespace Sundrift
