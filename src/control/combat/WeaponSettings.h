/*
 * Declares the request that describes a weapon, the interface through which others ask about the
 * current one, and the components that take its values. WeaponSettings implements the interface:
 * it keeps a copy of the numbers for the getters and hands the same numbers to the components it
 * refers to.
 */
#pragma once

#include "control/combat/IWeaponInteractor.h"
#include "engine/scene/Component.h"
#include "world/mineables/ExtractionSetting.h"

class Animator;
class AttackStarter;
class ThirdPersonMeleeDamager;

// IsRange decides where Damage and Speed go: to the ranged components if it is true, otherwise to
// the melee ones. Extraction and Blow are used for melee weapons alone.
struct SetSettingsRequest
{
    bool IsRange = false;
    float Damage = 0;
    float Speed = 1;
    float Cooldwon = 1;
    float HitZoneRadius = 1;
    float HitZoneLength = 3.5f;
    std::vector<Sundrift::ExtractionSetting> Extraction;
    BlowKind Blow = BlowKind::Swing;
};

class IWeaponSettings
{
public:
    virtual ~IWeaponSettings() = default;
    virtual void SetSettings(const SetSettingsRequest& request) = 0;
    virtual bool RangedWeaponEquiped() const = 0;
    virtual bool MeleeWeaponEquiped() const = 0;
    virtual float Damage() const = 0;
    virtual float Cooldwon() const = 0;
    virtual float HitZoneRadius() const = 0;
    virtual float HitZoneLength() const = 0;
};

// How the figure swings, and how fast.
class MeleeWeaponAttackSpeed : public Component
{
public:
    void ApplySpeed(float speed);
    void ApplyBlow(BlowKind blow);
    void Describe(Fields& fields) override { fields("animator", animator); }

private:
    Ref<Animator> animator;
};

// How fast the figure draws a bow.
class RangedWeaponAttackSpeed : public Component
{
public:
    void ApplySpeed(float speed);
    void Describe(Fields& fields) override { fields("animator", animator); }

private:
    Ref<Animator> animator;
};

// Holds the damage of a ranged weapon, and is 1 again whenever WeaponSettings falls back to its
// defaults.
class RangedWeaponSettings : public Component
{
public:
    float damage = 1;
    void SetDamage(float newDamage) { damage = newDamage; }
};

// Passes the values of the held weapon on to the components that need them.
class WeaponSettings : public Component, public IWeaponSettings
{
public:
    void SetSettings(const SetSettingsRequest& request) override;
    void SetDefaultSettings();

    bool RangedWeaponEquiped() const override { return _rangedWeaponEquiped; }
    bool MeleeWeaponEquiped() const override { return _meleeWeaponEquiped; }
    float Damage() const override { return _damage; }
    float Cooldwon() const override { return _cooldwon; }
    float HitZoneRadius() const override { return _hitZoneRadius; }
    float HitZoneLength() const override { return _hitZoneLength; }

    // The defaults are written through all five references without a check, so they must be set
    // before this runs.
    void Awake() override { SetDefaultSettings(); }
    void Describe(Fields& fields) override;

private:
    static constexpr float k_defaultSpeed = 1;
    static constexpr float k_defaultDamage = 1;
    static constexpr float k_defaultHitZoneRadius = 1;
    static constexpr float k_defaultHitZoneLength = 3.5f;
    static constexpr float k_defaultCooldown = 1;

    Ref<ThirdPersonMeleeDamager> damager;
    Ref<RangedWeaponSettings> rangedSetings;
    Ref<MeleeWeaponAttackSpeed> animationSpeed;
    Ref<RangedWeaponAttackSpeed> rangedAnimationSpeed;
    Ref<AttackStarter> attackStarter;

    // Copies of the last request, for the getters. The components keep their own values, so a
    // change here alone has no effect on a blow.
    float _damage = 0;
    // At most one of these two is true: SetDefaultSettings clears both, then SetSettings sets the
    // one that fits.
    bool _rangedWeaponEquiped = false;
    bool _meleeWeaponEquiped = false;
    float _cooldwon = 0;
    float _hitZoneRadius = 0;
    float _hitZoneLength = 0;
};
