#pragma once

#include "core/player/HubValues.h"
#include "engine/scene/Component.h"

class AudioSource;
class Light;
class ParticleSystem;

// Fire as it is seen and heard.
namespace Game
{
// The flickering light of a fire, which grows and dies down slowly.
class Firelight : public Component
{
public:
    void Toggle(bool isOn);

    void Awake() override;
    void Update() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Routine Change();

    float m_ToggleDuration = 1; // seconds
    float m_LightIntensity = 1;
    float m_LightRange = 10;
    float m_IntensityNoise = 0.3f;
    Ref<Light> m_Light;
    bool m_IsInTransition = false;
    bool m_TargetState = false;
};

// Puts a fire out with its sound.
class EnableFireFx : public Component
{
public:
    Sundrift::ChangedValue<bool> IsBurning;

    void OnEnable() override;
    void Start() override { IsBurning.SetForce(false); }
    void Describe(Fields& fields) override;

private:
    void StopFire();

    Ref<ParticleSystem> m_Fire;
    Ref<AudioSource> m_FireSource;
};
} // namespace Game
