#pragma once

#include "control/player/PlayerEventHandler.h"
#include "core/ids/Ids.h"
#include "engine/physics/Layers.h"
#include "world/mineables/ExtractionSetting.h"

class Collider;

// What happens at the moment of a blow: it hurts all that can be hurt in front of the player; if there is nothing, it
// works on the resource that the player looks at. Either wears what is held.
class ThirdPersonMeleeDamager : public Sundrift::PlayerBehaviour
{
public:
    void DoDamageInZone();
    Event<const GameObject&> OnStrike; // each thing that a blow reaches, before it feels it
    // Works on what the player looks at. True if the tool is one for it.
    bool TryUseTool();
    virtual void DecreaseDurability();

    // What is in front of the player in this frame. Some may be gone by now.
    std::span<const Ref<Collider>> TargetColliders() const { return {_targetColliders.data(), _collidersCount}; }

    float HitZoneRadius() const { return hitZoneRadius; }
    float HitZoneLength() const { return hitZoneLength; }
    void SetDamage(float newDamage) { damage = newDamage; }
    void SetHitZoneRadius(float radius) { hitZoneRadius = radius; }
    void SetHitZoneLength(float length) { hitZoneLength = length; }
    void SetExtractionSettings(std::vector<Sundrift::ExtractionSetting> settings)
    {
        extractionSettings = std::move(settings);
    }

    void Update() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    bool DamageTargets();
    bool Spares(const GameObject& object);
    bool DamageBuilding(); // the part of a house that is aimed at
    float DamageTo(const GameObject& object) const;

    std::array<Ref<Collider>, 10> _targetColliders;
    std::size_t _collidersCount = 0;
    float damage = 10;
    float hitZoneRadius = 1;
    float hitZoneLength = 2;
    Vector3 shiftPosition{0, 1, 0}; // to where the zone begins; it doesn't turn with the player
    LayerMask layerMask;
    AudioID audioBroken = {};
    std::vector<Sundrift::ExtractionSetting> extractionSettings;
};
