#pragma once

#include "control/combat/IWeaponInteractor.h"
#include "core/ids/Ids.h"
#include "core/providers/Provider.h"
#include "world/mineables/ExtractionSetting.h"

class GameObject;

// What a tool or weapon looks like in the hand, and what it can do there.
struct ToolData
{
    Ref<GameObject> model;
    float attackSpeed = 1;
    float cooldown = 0.5f; // seconds between two attacks, or to draw a bow
    float hitZoneRadius = 1;
    float hitZoneLength = 3.5f;
    float damage = 0;
    std::vector<Sundrift::ExtractionSetting> extractionSettings;
    bool rightHand = true;
    bool isRanged = false;
    WeaponHold hold = WeaponHold::Bow; // of what is ranged
    BlowKind blow = BlowKind::Swing;

    void Describe(Fields& fields);
};

// All tools and weapons that the player can hold.
class ThirdPersonToolsProvider : public Core::Providers::ProviderScriptable<PlayerWeaponID, ToolData>
{
public:
    // Throws std::out_of_range for an id that isn't there.
    const ToolData& Find(PlayerWeaponID id) const { return _data[id]; }
};
