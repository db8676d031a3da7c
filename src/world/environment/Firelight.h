#pragma once

#include "engine/scene/Component.h"

class Light;

// The flickering light of a fire. One that shines from the start needs no Toggle.
class Firelight : public Component
{
public:
    void Toggle(bool on); // fades in or out

    void Awake() override;
    void Update() override;
    void Describe(Fields& fields) override;

private:
    Routine Transition();

    float m_ToggleDuration = 0.5f;
    float m_LightIntensity = 1;
    float m_LightRange = 9;
    float m_IntensityNoise = 0.3f;
    Ref<Light> m_Light;
    bool m_IsInTransition = false;
    bool m_TargetState = false;
};
