#pragma once

#include "engine/scene/Component.h"

namespace Game::Models
{
class BloodEffectModel : public Component
{
public:
    float HealthMin() const { return _healthMin; } // below this the player sees blood
    void Describe(Fields& fields) override { fields("healthMin", _healthMin); }

private:
    float _healthMin = 30;
};
} // namespace Game::Models
