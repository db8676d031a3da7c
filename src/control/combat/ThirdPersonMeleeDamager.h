#pragma once

#include "control/combat/IWeaponInteractor.h"
#include "control/combat/Lunge.h"
#include "control/combat/SparedWall.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ids/Ids.h"
#include "engine/math/Shapes.h"
#include "engine/physics/Layers.h"
#include "world/mineables/ExtractionSetting.h"

class Collider;
namespace Sundrift
{
class MineableObject;
}

// Carries out a blow: it hurts everything in front of the player that can be hurt; if there is nothing, it works on the
// resource that the player looks at. Both wear the held item.
class ThirdPersonMeleeDamager : public Sundrift::PlayerBehaviour, public IBlow
{
public:
    void DoDamageInZone();
    Event<const GameObject&> OnStrike; // raised for each thing that a blow reaches, before the damage
    // Works on the resource that the player looks at. Returns whether the tool is right for it.
    bool TryUseTool();
    virtual void DecreaseDurability();
    std::optional<BlowAim> Aim() override; // at what the player looks at, else at the nearest foe
    // The creature that a blow would reach first, or none.
    Ref<Collider> Foe();
    // Who has just hurt the player, if he is still alive.
    Ref<GameObject> Attacker() const;

    // Whether nothing that the player has built keeps a blow from it. It may still be too far away.
    bool GetsAt(const Collider& foe) const;
    // The colliders in front of the player in this frame. Some may be gone by now.
    std::span<const Ref<Collider>> TargetColliders() const { return {_targetColliders.data(), _collidersCount}; }

    float HitZoneRadius() const { return hitZoneRadius; }
    float HitZoneLength() const { return hitZoneLength; }
    void SetDamage(float newDamage) { damage = newDamage; }
    void SetHitZoneRadius(float radius) { hitZoneRadius = radius; }
    void SetHitZoneLength(float length) { hitZoneLength = length; }
    void SetBlow(BlowKind blow) { _blow = blow; }
    void SetExtractionSettings(std::vector<Sundrift::ExtractionSetting> settings)
    {
        extractionSettings = std::move(settings);
    }

    void Awake() override;
    void OnEnable() override;
    void Update() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Vector3 Ahead() const;
    Ref<Collider> LookedAt();
    Ref<Collider> Beside(bool (*isMeant)(const Component& creature), float reach) const;
    bool IsFitting(const Sundrift::MineableObject& mineable) const; // for the tool in hand
    void FindTargets(const Vector3& direction, float length, float radius);
    void Drop(const std::function<bool(const Collider&)>& isOut); // from the targets
    void FindStruck();
    bool IsSwept(const Collider& foe, const Ray& swing) const;
    Ref<Collider> Aimed();
    Ref<Collider> NearestFoe() const;
    Ref<Collider> Opponent();
    bool MeansThing();
    bool ReachesCreature();
    void OnHurt(float, Ref<GameObject> by);
    bool IsStraightAhead(const Collider& thing) const; // below the dot
    bool Insists();
    bool DamageTargets();
    bool Spares(const GameObject& object);
    void Reach(const GameObject& object);
    Ref<GameObject> AimedBuilding() const; // the part of a building that a blow would damage
    bool SparesWall();
    bool DamageBuilding();
    float DamageTo(const GameObject& object) const;

    Ref<IWeaponInteractor> _weapon;
    BlowKind _blow = BlowKind::Swing;
    std::array<Ref<Collider>, 50> _targetColliders; // with all the loot that may lie there
    std::size_t _collidersCount = 0;
    Ref<Collider> _seen; // the latest creature in the middle of the view
    double _seenAt = 0;
    Ref<GameObject> _attacker;
    SparedWall _sparedWall;
    double _hurtAt = 0;
    double _vainAt = -60; // when a blow last reached nothing
    Vector3 _vainPlace;
    float damage = 10;
    float hitZoneRadius = 1;
    float hitZoneLength = 2;
    Vector3 shiftPosition{0, 1, 0}; // to where the zone begins; it doesn't turn with the player
    LayerMask layerMask;
    AudioID audioBroken = {};
    std::vector<Sundrift::ExtractionSetting> extractionSettings;
};
