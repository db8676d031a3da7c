/*
 * Drives the light of a fire and puts fires out. Toggle starts a routine that moves the light's
 * intensity and range towards their targets; once it has finished, Update makes a burning light
 * flicker. Both write the intensity, and m_IsInTransition keeps them apart.
 */
#include "ui/effects/Fire.h"

#include "engine/math/Math.h"
#include "engine/render/Light.h"
#include "engine/render/ParticleSystem.h"
#include "engine/time/Time.h"
#include "ui/audio/AudioUtils.h"

namespace Game
{
REGISTER_TYPE(Firelight)
REGISTER_TYPE(EnableFireFx)

void Firelight::Awake()
{
    if (!m_Light)
        m_Light = GetComponent<Light>();
}

void Firelight::Toggle(bool isOn)
{
    m_TargetState = isOn;
    StopAllRoutines();
    // A stopped routine can't clear the flag itself, and a flag left set would keep Update from
    // flickering.
    m_IsInTransition = false;
    if (GetGameObject().IsActiveInHierarchy())
        StartRoutine(Change());
}

Routine Firelight::Change()
{
    m_IsInTransition = true;
    const double end = Time::Now() + m_ToggleDuration;
    while (Time::Now() < end)
    {
        // The part of the whole way that this frame covers: at 0.02 s of 1 s, a range of 10
        // changes by 0.2. Steps start from the present value, so a reversed toggle causes no jump.
        // A duration of zero never gets here.
        const float share = Time::DeltaTime() / m_ToggleDuration;
        m_Light->intensity =
            Math::MoveTowards(m_Light->intensity, m_TargetState ? m_LightIntensity : 0, share * m_LightIntensity);
        m_Light->range = Math::MoveTowards(m_Light->range, m_TargetState ? m_LightRange : 0, share * m_LightRange);
        co_await NextFrame();
    }
    if (!m_TargetState)
        m_Light->intensity = m_Light->range = 0; // the flicker had made it brighter than the way down is long
    m_IsInTransition = false;
}

void Firelight::Update()
{
    if (m_IsInTransition || !m_TargetState)
        return;
    // Wrapped each hour, so that the float keeps its fine steps: 3605.5 s becomes 5.5.
    const auto time = static_cast<float>(std::fmod(Time::Now(), 3600));
    m_Light->intensity = m_LightIntensity + Math::PerlinNoise(time, time + 3) * m_IntensityNoise;
}

void Firelight::Describe(Fields& fields)
{
    fields("m_ToggleDuration", m_ToggleDuration);
    fields("m_LightIntensity", m_LightIntensity);
    fields("m_LightRange", m_LightRange);
    fields("m_IntensityNoise", m_IntensityNoise);
    fields("m_Light", m_Light);
}

void Firelight::Methods(MethodList& list)
{
    Component::Methods(list);
    list("Toggle", &Firelight::Toggle);
}

void EnableFireFx::OnEnable()
{
    Listen(IsBurning.OnChange, &EnableFireFx::StopFire);
}

void EnableFireFx::StopFire()
{
    m_Fire->Stop();
    Sundrift::GameController::Audio()->LerpVolumeOverTime(m_FireSource, 0, 3);
}

void EnableFireFx::Describe(Fields& fields)
{
    fields("m_Fire", m_Fire);
    fields("m_FireSource", m_FireSource);
}
} // namespace Game
