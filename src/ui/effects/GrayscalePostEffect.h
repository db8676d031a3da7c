#pragma once

#include "engine/scene/Component.h"

namespace Game
{
// Takes the colours from what its object's camera shows.
class GrayscalePostEffect : public Component
{
public:
    float Blend() const { return _blend; } // 0..1
    void SetBlend(float blend);

    void OnEnable() override { Apply(_blend); }
    void OnDisable() override { Apply(0); }
    void Describe(Fields& fields) override;

private:
    void Apply(float blend);
    float _blend = 0;
};
} // namespace Game
