/*
 * Moves and tilts the camera by the sum of a bob in water and all running shakes. WeaponShake and
 * GenericShake are only settings: each call of Shake makes a new ShakeInstance, which
 * FPCameraController keeps in m_ShakeInstances and applies in LateUpdate. Loss of health and hard
 * landings start shakes from here, other code through Shake, ShakeOnce or StartShake. OnEnable
 * must run before the first LateUpdate, since Bob needs the movement model.
 */
#include "control/cameras/CameraShake.h"

#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerMovementModel.h"
#include "core/ModelsSystem.h"
#include "engine/Application.h"
#include "engine/math/Math.h"

using Game::Models::PlayerMovementID;
using Game::Models::PlayerMovementModel;

namespace Sundrift
{
REGISTER_TYPE(FPCameraController)

ShakeInstance::ShakeInstance(float magnitude, float roughness)
    : Magnitude(magnitude),
      Roughness(roughness),
      _sustain(true),
      _tick(static_cast<float>(Application::Current().GetRandom().Range(-100, 100)))
{
}

ShakeInstance::ShakeInstance(float magnitude, float roughness, float fadeInTime, float fadeOutTime)
    : ShakeInstance(magnitude, roughness)
{
    _fadeInDuration = fadeInTime;
    _fadeOutDuration = fadeOutTime;
    // With a fade-in the shake grows from 0. Without one it starts at full strength and begins to
    // fade out at once.
    _sustain = fadeInTime > 0;
    _currentFadeTime = _sustain ? 0.0f : 1.0f;
}

Vector3 ShakeInstance::UpdateShake()
{
    const float step = Time::FixedDeltaTime();
    // Each axis reads the noise along another line, so they don't move together. A weapon's shake
    // has a fixed x instead, which pushes always in one direction.
    const Vector3 sway(
        IsWeapon ? -1 : Math::PerlinNoise(_tick, 0) - 0.5f, Math::PerlinNoise(0, _tick) - 0.5f,
        Math::PerlinNoise(_tick, _tick) - 0.5f);
    if (_fadeInDuration > 0 && _sustain)
    {
        // The strength grows by a share of the duration: with a step of 0.02 and a fade-in of 0.2
        // seconds, by 0.1 a call. Once it is full, the next call turns to fading out, unless there
        // is no fade-out time; then the shake holds.
        if (_currentFadeTime < 1)
            _currentFadeTime += step / _fadeInDuration;
        else if (_fadeOutDuration > 0)
            _sustain = false;
    }
    if (!_sustain)
        _currentFadeTime = _fadeOutDuration > 0 ? _currentFadeTime - step / _fadeOutDuration : 0;
    // While the shake fades out, its movement slows down along with its strength.
    _tick += step * Roughness * ScaleRoughness * (_sustain ? 1 : _currentFadeTime);
    return sway * (Magnitude * ScaleMagnitude * _currentFadeTime);
}

void ShakeInstance::StartFadeIn(float time)
{
    // Any other time goes on from the present strength, so a shake that is fading out can swell
    // again without a jump.
    if (time == 0)
        _currentFadeTime = 1;
    _fadeInDuration = time;
    // No fade-out time means that UpdateShake holds the shake at full strength until StartFadeOut
    // is called.
    _fadeOutDuration = 0;
    _sustain = true;
}

void ShakeInstance::StartFadeOut(float time)
{
    if (time == 0)
        _currentFadeTime = 0;
    _fadeOutDuration = time;
    _fadeInDuration = 0;
    _sustain = false;
}

ShakeState ShakeInstance::CurrentState() const
{
    // Must be asked first, since _sustain is also true during a fade-in.
    if (IsFadingIn())
        return ShakeState::FadingIn;
    if (_sustain)
        return ShakeState::Sustained;
    return _currentFadeTime > 0 ? ShakeState::FadingOut : ShakeState::Inactive;
}

std::shared_ptr<ShakeInstance> WeaponShake::Make() const
{
    auto shake = std::make_shared<ShakeInstance>(m_Magnitude, m_Roughness, m_FadeInTime, m_FadeOutTime);
    shake->PositionInfluence = m_PositionInfluence;
    shake->RotationInfluence = m_RotationInfluence;
    return shake;
}

std::shared_ptr<ShakeInstance> WeaponShake::GetShakeInstance() const
{
    auto shake = Make();
    // Make leaves this mark unset, so a GenericShake sways on x by noise as well.
    shake->IsWeapon = true;
    return shake;
}

void WeaponShake::Shake() const
{
    if (const auto camera = FPCameraController::Instance())
        camera->Shake(GetShakeInstance());
}

void WeaponShake::Describe(Fields& fields)
{
    fields("m_Magnitude", m_Magnitude);
    fields("m_Roughness", m_Roughness);
    fields("m_PositionInfluence", m_PositionInfluence);
    fields("m_RotationInfluence", m_RotationInfluence);
    fields("m_FadeInTime", m_FadeInTime);
    fields("m_FadeOutTime", m_FadeOutTime);
}

std::shared_ptr<ShakeInstance> GenericShake::GetShakeInstance(float scale) const
{
    auto shake = Make();
    // Weak causes still give a visible shake: with a minimum of 0.3, a scale of 0.1 counts as 0.3.
    shake->ScaleMagnitude = std::max(m_MinMagnitudeScale, scale);
    return shake;
}

void GenericShake::Shake(float scale) const
{
    if (const auto camera = FPCameraController::Instance())
        camera->Shake(GetShakeInstance(scale));
}

void GenericShake::Describe(Fields& fields)
{
    WeaponShake::Describe(fields);
    fields("m_MinMagnitudeScale", m_MinMagnitudeScale);
}

Vector3 TrigonometricBob::Offset() const
{
    constexpr float turn = 2 * Math::Pi; // one swing sideways, and two up and down
    if (!m_Enabled)
        return {};
    // At m_Time 0.25 this gives the full m_AmountX sideways and twice m_AmountY in height. At 0,
    // 0.5 and 1 both are 0, and these are the places where the bob can rest.
    return {std::sin(turn * m_Time) * m_AmountX, (1 - std::cos(2 * turn * m_Time)) * m_AmountY, 0};
}

Vector3 TrigonometricBob::CalculateBob(float speed, float deltaTime)
{
    const Vector3 offset = Offset();
    // Wraps round after a full swing, so 0.95 plus 0.1 goes on at 0.05. The phase moves on even
    // while the bob is disabled.
    m_Time = Math::Repeat(m_Time + m_Speed * speed * deltaTime * m_Curve.Evaluate(m_Time), 1);
    return offset;
}

Vector3 TrigonometricBob::Cooldown(float deltaTime)
{
    const bool isAroundMiddle = m_Time > 0.25f && m_Time < 0.75f;
    // Goes to the nearest place of rest instead of swinging on: from 0.6 to 0.5, from 0.8 to 1,
    // from 0.2 to 0.
    const float rest = isAroundMiddle ? 0.5f : m_Time >= 0.75f ? 1.0f : 0.0f;
    m_Time = Math::Lerp(m_Time, rest, m_CooldownSpeed * deltaTime);
    return Offset();
}

void TrigonometricBob::Describe(Fields& fields)
{
    fields("m_Enabled", m_Enabled);
    fields("m_Speed", m_Speed);
    fields("m_CooldownSpeed", m_CooldownSpeed);
    fields("m_AmountX", m_AmountX);
    fields("m_AmountY", m_AmountY);
    fields("m_Curve", m_Curve);
}

void FPCameraController::OnEnable()
{
    _movementModel = Core::Model<PlayerMovementModel>();
    m_Player->Health.OnChange.Add(this, &FPCameraController::OnHealthChanged);
    m_Player->Land.AddListener(this, &FPCameraController::OnLand);
}

void FPCameraController::OnDisable()
{
    if (!m_Player)
        return;
    m_Player->Health.OnChange.Remove(this, &FPCameraController::OnHealthChanged);
    m_Player->Land.RemoveListener(this, &FPCameraController::OnLand);
}

void FPCameraController::OnHealthChanged()
{
    // A loss of 8 or less doesn't shake. A loss of 25 asks for a scale of 0.25, which the shake's
    // own minimum may raise.
    if (const float loss = m_Player->HealthLost(); loss > 8)
        m_DamageShake.Shake(loss / 100);
}

void FPCameraController::OnLand(float speed)
{
    if (speed > m_LandThreeshold)
        m_LandShake.Shake();
}

FPCameraController::Running FPCameraController::Shake(Running shake)
{
    // The caller shares the instance with the list, and can later fade it out through what is
    // returned.
    return m_ShakeInstances.emplace_back(std::move(shake));
}

FPCameraController::Running FPCameraController::ShakeOnce(
    float magnitude, float roughness, float fadeInTime, float fadeOutTime)
{
    return ShakeOnce(magnitude, roughness, fadeInTime, fadeOutTime, m_DefaultPosInfluence, m_DefaultRotInfluence);
}

FPCameraController::Running FPCameraController::ShakeOnce(
    float magnitude, float roughness, float fadeInTime, float fadeOutTime, const Vector3& positionInfluence,
    const Vector3& rotationInfluence)
{
    const auto shake = std::make_shared<ShakeInstance>(magnitude, roughness, fadeInTime, fadeOutTime);
    shake->PositionInfluence = positionInfluence;
    shake->RotationInfluence = rotationInfluence;
    return Shake(shake);
}

FPCameraController::Running FPCameraController::StartShake(float magnitude, float roughness, float fadeInTime)
{
    return StartShake(magnitude, roughness, fadeInTime, m_DefaultPosInfluence, m_DefaultRotInfluence);
}

FPCameraController::Running FPCameraController::StartShake(
    float magnitude, float roughness, float fadeInTime, const Vector3& positionInfluence,
    const Vector3& rotationInfluence)
{
    const auto shake = std::make_shared<ShakeInstance>(magnitude, roughness);
    shake->PositionInfluence = positionInfluence;
    shake->RotationInfluence = rotationInfluence;
    // The shake has no end of its own, unlike one from ShakeOnce with a fade-out time. Whoever
    // starts it must keep it and call StartFadeOut.
    shake->StartFadeIn(fadeInTime);
    return Shake(shake);
}

void FPCameraController::LateUpdate()
{
    // Shakes without DeleteOnInactive stay in the list when they are over, so their holder can
    // start them again with StartFadeIn.
    std::erase_if(
        m_ShakeInstances,
        [](const Running& shake) { return shake->DeleteOnInactive && shake->CurrentState() == ShakeState::Inactive; });
    Vector3 position = Bob(), rotation;
    for (const Running& shake : m_ShakeInstances)
        if (shake->CurrentState() != ShakeState::Inactive)
        {
            position += shake->UpdateShake() * shake->PositionInfluence;
            rotation += shake->UpdateShake() * shake->RotationInfluence;
        }
    // Set, not added, so nothing is left over from the last frame. Any other local position or
    // rotation given to this object is lost here.
    GetTransform().SetLocalPosition(position);
    GetTransform().SetLocalEulerAngles(rotation);
}

Vector3 FPCameraController::Bob()
{
    const float time = Time::DeltaTime();
    // Out of the water the swimming bob is led back to rest, so the camera doesn't jump when the
    // player leaves it.
    if (_movementModel->MovementID() != PlayerMovementID::Water)
        return m_SwimHeadbob.Cooldown(time);
    const float speed = glm::length(m_Player->Velocity.Value());
    // A player who hardly moves bobs at the fixed idle speed, since his own would almost stop the
    // swing.
    return speed <= m_SwimSpeedThreeshold ? m_WaterIdleHeadbob.CalculateBob(m_WaterIdleSpeed, time)
                                          : m_SwimHeadbob.CalculateBob(speed, time);
}

void FPCameraController::Describe(Fields& fields)
{
    fields("m_DefaultPosInfluence", m_DefaultPosInfluence);
    fields("m_DefaultRotInfluence", m_DefaultRotInfluence);
    fields("m_Player", m_Player);
    fields("m_WalkHeadbob", m_WalkHeadbob);
    fields("m_RunHeadbob", m_RunHeadbob);
    fields("m_SwimHeadbob", m_SwimHeadbob);
    fields("m_WaterIdleHeadbob", m_WaterIdleHeadbob);
    fields("m_DamageShake", m_DamageShake);
    fields("m_LandShake", m_LandShake);
    fields("m_LandThreeshold", m_LandThreeshold);
    fields("m_WaterIdleSpeed", m_WaterIdleSpeed);
    fields("m_SwimSpeedThreeshold", m_SwimSpeedThreeshold);
}
} // namespace Sundrift
