#pragma once

#include "engine/scene/Component.h"

namespace Glidepad
{
class QGPTouchpad;
}

NAMED_ENUM(SensativityPreset, Low, Mid, High)

// How far the view turns when a finger moves, by the player's setting and the quality of the picture.
class ITouchSensitivity
{
public:
    virtual ~ITouchSensitivity() = default;
    virtual void SetResolutionPreset(SensativityPreset preset) = 0;
    virtual float Sensitivity() const = 0;
    virtual void SetSensitivity(float value) = 0;
};

class TouchSensitivity : public Component, public ITouchSensitivity
{
public:
    void SetResolutionPreset(SensativityPreset preset) override;
    float Sensitivity() const override { return sensitivity; }
    void SetSensitivity(float value) override { sensitivity = value; }

    void Update() override;
    void Describe(Fields& fields) override;

private:
    Ref<Glidepad::QGPTouchpad> touchpad;
    float sensitivityModifier = 1;
    float sensitivity = 1;
    float lowPreset = 1;
    float midPreset = 1.2f;
    float highPreset = 0.35f;
};
