/*
 * Fades a light in or out and makes it flicker while it is lit. Toggle stores the target and
 * starts a transition that moves intensity and range together; Update adds noise to the intensity
 * only when no transition runs and the target is on.
 */
#include "world/environment/Firelight.h"

#include "engine/math/Math.h"
#include "engine/render/Light.h"
#include "engine/scene/GameObject.h"
#include "engine/time/Time.h"

REGISTER_TYPE(Firelight)

void Firelight::Awake()
{
    if (!m_Light)
        m_Light = GetComponent<Light>();
    m_TargetState |= m_Light->intensity > 0;
}

void Firelight::Toggle(bool on)
{
    m_TargetState = on;
    StopAllRoutines();
    // A stopped transition can't clear this flag itself, and Update would stay idle while it is
    // set.
    m_IsInTransition = false;
    if (GetGameObject().IsActiveInHierarchy())
        StartRoutine(Transition());
}

Routine Firelight::Transition()
{
    m_IsInTransition = true;
    const double end = Time::Now() + m_ToggleDuration;
    while (Time::Now() < end)
    {
        // With a duration of 0.5 and a frame of 0.02 seconds, each value moves by 0.04 of its full
        // size.
        const float step = Time::DeltaTime() / m_ToggleDuration;
        const auto approach = [&](float& value, float full)
        { value = Math::MoveTowards(value, m_TargetState ? full : 0, step * full); };
        approach(m_Light->intensity, m_LightIntensity);
        approach(m_Light->range, m_LightRange);
        co_await NextFrame();
    }
    // Frame steps seldom add up to exactly the whole way, so the end values are set outright.
    m_Light->range = m_TargetState ? m_LightRange : 0;
    m_Light->intensity = m_TargetState ? m_LightIntensity : 0;
    m_IsInTransition = false;
}

void Firelight::Update()
{
    if (m_IsInTransition || !m_TargetState)
        return;
    const auto time = static_cast<float>(Time::Now());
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
