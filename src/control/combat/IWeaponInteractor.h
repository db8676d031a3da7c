#pragma once

#include "core/ids/Ids.h"

// Gives the player's figure its tools and weapons, and tells what it holds. Bare hands count as a melee weapon, but not
// as one that is equipped.
class IWeaponInteractor
{
public:
    virtual ~IWeaponInteractor() = default;
    virtual void Equip(PlayerWeaponID id) = 0; // None: empty hands
    virtual bool WeaponEquiped() const = 0;
    virtual bool RangedWeaponEquiped() const = 0;
    virtual bool TakesArrows() const = 0; // as a bow does: the other hand holds the next one
    virtual bool MeleeWeaponEquiped() const = 0;
    virtual float Damage() const = 0;
    virtual float Cooldown() const = 0; // seconds
    virtual float HitZoneRadius() const = 0;
    virtual float HitZoneLength() const = 0;
};
