#pragma once

// Tells what kind of weapon the figure holds.
class IWeaponInteractor
{
public:
    virtual ~IWeaponInteractor() = default;
    virtual bool RangedWeaponEquiped() const = 0;
};
