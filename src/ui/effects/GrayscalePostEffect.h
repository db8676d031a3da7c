#pragma once

#include "engine/scene/Component.h"

// On a camera. Takes the colours out of the picture of the world while it is enabled.
class GrayscalePostEffect : public Component
{
public:
    float Blend() const { return _blend; } // 0..1
    void SetBlend(float blend);

    void OnEnable() override { SetBlend(_blend); }
    void OnDisable() override;
    void Describe(Fields& fields) override { fields("_blend", _blend); }

private:
    float _blend = 0;
};
