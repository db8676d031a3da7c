#pragma once

#include "engine/scene/Component.h"

namespace Game::Models
{
// How much health the worn equipment gives back, and how often.
class PlayerHealthRegenerationModel : public Component
{
public:
    float RegenInterval() const { return _regenInterval; } // seconds of game time
    float RegenValue() const { return _regenValue; }
    void SetRegenValue(float value) { _regenValue = value; }
    void Describe(Fields& fields) override { fields("regenInterval", _regenInterval); }

private:
    float _regenInterval = 20;
    float _regenValue = 0;
};
} // namespace Game::Models
