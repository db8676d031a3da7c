#pragma once

#include "control/combat/BlowTarget.h"
#include "control/combat/IWeaponInteractor.h"
#include "control/combat/SparedWall.h"
#include "control/combat/WeaponReach.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ids/Ids.h"

// Carries out a blow: it hurts everything in front of the player that can be hurt; if there is nothing, it works on the
// resource that the player looks at, or else damages the building there. All of them wear the held item.
class ThirdPersonMeleeDamager : public Sundrift::PlayerBehaviour, public IBlow
{
public:
    void DoDamageInZone();
    Event<const GameObject&> OnStrike; // raised for each thing that a blow reaches, before the damage
    // Works on the resource that the player looks at. Returns whether the tool is right for it.
    bool TryUseTool();
    virtual void DecreaseDurability();
    std::optional<BlowAim> Aim() override { return _target.Aim(); }
    const BlowTarget& Target() const { return _target; }
    const WeaponReach& Reach() const { return _reach; }
    bool HasMissedHere() const;     // just now
    bool IsTakingDownHouse() const; // his latest blow has just hit a part that he has built

    void SetDamage(float newDamage) { damage = newDamage; }
    void SetHitZoneRadius(float radius) { _reach.radius = radius; }
    void SetHitZoneLength(float length) { _reach.length = length; }
    void SetBlow(BlowKind blow) { _blow = blow; }
    void SetExtractionSettings(std::vector<Sundrift::ExtractionSetting> settings)
    {
        _target.work = std::move(settings);
    }

    void Awake() override;
    void OnEnable() override;
    void Update() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    bool ReachesCreature() { return bool(_target.Opponent()); }
    void OnHurt(float, Ref<GameObject> by) { _target.NoteHurt(by); }
    bool Insists();
    bool DamageTargets();
    void Hurt(Collider& target);
    bool Spares(const GameObject& object);
    void Strike(const GameObject& object);
    Ref<GameObject> FindStruck();
    bool DamageBuilding();
    float DamageTo(const GameObject& object) const;

    Ref<IWeaponInteractor> _weapon;
    BlowKind _blow = BlowKind::Swing;
    WeaponReach _reach{*this};
    BlowTarget _target{*this, _reach};
    SparedWall _sparedWall;
    static constexpr double longAgo = -60; // seconds, before the game has begun
    int _hitPress = 0;                     // the latest press whose last blow hit something
    double _vainAt = longAgo;              // when a blow last reached nothing
    double _struckHouseAt = longAgo;
    Vector3 _vainPlace;
    float damage = 10;
    AudioID audioBroken = {};
};
