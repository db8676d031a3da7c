#pragma once

#include "control/combat/IWeaponInteractor.h"
#include "control/combat/Lunge.h"
#include "control/combat/WeaponReach.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ids/Ids.h"
#include "world/mineables/ExtractionSetting.h"

class MeantThings;

// Carries out a blow: it hurts everything in front of the player that can be hurt; if there is nothing, it works on the
// resource that it is for, or else damages the player's own wall. All of them wear the held item.
class ThirdPersonMeleeDamager : public Sundrift::PlayerBehaviour, public IBlow
{
public:
    void DoDamageInZone();
    Event<const GameObject&> OnStrike; // raised for each thing that a blow reaches, before the damage
    // Works on the resource that the blow is for. Returns whether the tool is right for it.
    bool TryUseTool();
    virtual void DecreaseDurability();
    std::optional<BlowAim> Aim() override;
    // What a blow is for: the first creature, tree or other thing that he may mean and that the tool fits, else what he
    // looks at, also his own wall. Or none.
    Ref<Collider> Aimed();
    const WeaponReach& Reach() const { return _reach; }

    void SetDamage(float newDamage) { damage = newDamage; }
    void SetHitZoneRadius(float radius) { _reach.radius = radius; }
    void SetHitZoneLength(float length) { _reach.length = length; }
    void SetBlow(BlowKind blow) { _blow = blow; }
    void SetExtractionSettings(std::vector<Sundrift::ExtractionSetting> settings)
    {
        extractionSettings = std::move(settings);
    }
    const std::vector<Sundrift::ExtractionSetting>& ExtractionSettings() const { return extractionSettings; }

    void Awake() override;
    void Update() override { _reach.FindAhead(); }
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    bool DamageTargets();
    bool IsLeftOver() const;
    void Strike(const Ref<Collider>& part);
    bool Hurt(const Ref<Collider>& part);
    bool DamageBuilding();
    float DamageTo(const GameObject& object) const;

    Ref<MeantThings> _things;
    Ref<IWeaponInteractor> _weapon;
    BlowKind _blow = BlowKind::Swing;
    WeaponReach _reach{*this};
    std::vector<Sundrift::ExtractionSetting> extractionSettings;
    Ref<Collider> _struck; // the latest that wasn't the player's own, with the time and the press of that blow
    double _struckAt = -60;
    int _workingPress = -1;
    float damage = 10;
    AudioID audioBroken = {};
};
