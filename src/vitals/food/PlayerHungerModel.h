#pragma once

#include "engine/scene/Component.h"

namespace Game::Models
{
// How fast the player gets hungry.
class PlayerHungerModel : public Component
{
public:
    float HungerPerSecond() const { return _hungerPerSecond; }
    float FoodToHunger() const { return _foodToHunger; } // the player is hungry at this value or less
    void Describe(Fields& fields) override;

private:
    float _hungerPerSecond = 0.1f;
    float _foodToHunger = 30;
};
} // namespace Game::Models
