#pragma once

#include "engine/scene/Component.h"

namespace Game::Models
{
// How long the player's firearm can't shoot after a shot.
class WeaponCoolDownModel : public Component
{
public:
    float CoolDownTime = 0; // seconds
    float CoolDownTimeDefault = 0;
    float LastFireTime = 0; // in game time

    void RestartCoolDown()
    {
        if (CoolDownTime > 0)
            CoolDownTime = CoolDownTimeDefault;
    }
    void Describe(Fields& fields) override
    {
        fields("CoolDownTime", CoolDownTime);
        fields("CoolDownTimeDefault", CoolDownTimeDefault);
    }
};
} // namespace Game::Models
