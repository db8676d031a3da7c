#pragma once

#include "core/ids/Ids.h"
#include "engine/object/Enumeration.h"

// How a weapon that shoots is held while the player aims with it. A bow's other hand takes the next arrow and draws.
NAMED_ENUM(WeaponHold, Bow, Pistol, Musket)

// How the hand strikes; each has its clip among the player's motions.
NAMED_ENUM(BlowKind, Swing, Stab, Thrust, Smash, Dig)

// Gives the player's figure its tools and weapons, and tells what it holds. Bare hands count as a melee weapon, but not
// as one that is equipped.
class IWeaponInteractor
{
public:
    virtual ~IWeaponInteractor() = default;
    virtual void Equip(PlayerWeaponID id) = 0; // None: empty hands
    virtual bool WeaponEquiped() const = 0;
    virtual bool RangedWeaponEquiped() const = 0;
    virtual WeaponHold Hold() const = 0;
    virtual bool MeleeWeaponEquiped() const = 0;
    virtual float Damage() const = 0;
    virtual float Cooldown() const = 0; // seconds
    virtual float HitZoneRadius() const = 0;
    virtual float HitZoneLength() const = 0;
};
