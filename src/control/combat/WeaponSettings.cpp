/*
 * Spreads the values of one weapon over the components that act on them: damager, attack starter,
 * ranged damage and the two animation speeds. SetSettings first goes through SetDefaultSettings
 * and then overwrites what the request covers, so nothing of the weapon held before remains in the
 * components.
 */
#include "control/combat/WeaponSettings.h"

#include "control/combat/AttackStarter.h"
#include "control/combat/ThirdPersonMeleeDamager.h"
#include "engine/animation/Animator.h"

REGISTER_TYPE(MeleeWeaponAttackSpeed)
REGISTER_TYPE(RangedWeaponAttackSpeed)
REGISTER_TYPE(RangedWeaponSettings)
REGISTER_TYPE(WeaponSettings)

void MeleeWeaponAttackSpeed::ApplySpeed(float speed)
{
    animator->SetFloat("AttackSpeed", speed);
}

void MeleeWeaponAttackSpeed::ApplyBlow(BlowKind blow)
{
    // The animator gets the enumerator's number, so renumbering BlowKind changes what it receives.
    animator->SetFloat("Blow", static_cast<float>(blow));
}

void RangedWeaponAttackSpeed::ApplySpeed(float speed)
{
    animator->SetFloat("RangeAttackSpeed", speed);
}

void WeaponSettings::SetDefaultSettings()
{
    // Damage() reports 0 after this, while the damager itself is given k_defaultDamage, which is
    // 1.
    _damage = 0;
    _rangedWeaponEquiped = _meleeWeaponEquiped = false;
    rangedAnimationSpeed->ApplySpeed(k_defaultSpeed);
    rangedSetings->SetDamage(k_defaultDamage);
    damager->SetHitZoneLength(k_defaultHitZoneLength);
    damager->SetDamage(k_defaultDamage);
    damager->SetHitZoneRadius(k_defaultHitZoneRadius);
    damager->SetExtractionSettings({});
    damager->SetBlow(BlowKind::Swing);
    animationSpeed->ApplySpeed(k_defaultSpeed);
    animationSpeed->ApplyBlow(BlowKind::Swing);
    attackStarter->SetCooldown(k_defaultCooldown);
}

void WeaponSettings::SetSettings(const SetSettingsRequest& request)
{
    // This must come first. After a change from a melee weapon to a bow, it puts the damager back
    // to damage 1, a plain swing and no extraction, which the ranged branch below doesn't touch.
    SetDefaultSettings();
    _damage = request.Damage;
    _cooldwon = request.Cooldwon;
    _hitZoneRadius = request.HitZoneRadius;
    _hitZoneLength = request.HitZoneLength;

    // Hit zone and cooldown are passed on for both kinds of weapon.
    damager->SetHitZoneRadius(request.HitZoneRadius);
    damager->SetHitZoneLength(request.HitZoneLength);
    attackStarter->SetCooldown(request.Cooldwon);
    if (request.IsRange)
    {
        rangedAnimationSpeed->ApplySpeed(request.Speed);
        rangedSetings->SetDamage(request.Damage);
        _rangedWeaponEquiped = true;
    }
    else
    {
        damager->SetDamage(request.Damage);
        damager->SetExtractionSettings(request.Extraction);
        damager->SetBlow(request.Blow);
        animationSpeed->ApplySpeed(request.Speed);
        animationSpeed->ApplyBlow(request.Blow);
        _meleeWeaponEquiped = true;
    }
}

void WeaponSettings::Describe(Fields& fields)
{
    fields("damager", damager);
    fields("rangedSetings", rangedSetings);
    fields("animationSpeed", animationSpeed);
    fields("rangedAnimationSpeed", rangedAnimationSpeed);
    fields("attackStarter", attackStarter);
}
