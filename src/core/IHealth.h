#pragma once

#include "engine/object/Event.h"

// The health of anything that can be damaged: the player, a creature, a building.
class IHealth
{
public:
    virtual ~IHealth() = default;
    virtual bool IsDead() const = 0;
    virtual float Health() const = 0;
    virtual float HealthMax() const = 0;
    virtual void AdjustHealth(float adjustment) = 0; // below 0 for damage
    virtual void SetHealth(float health) = 0;

    Event<> OnChangeHealth;
    Event<> OnDeath;
};
