#pragma once

#include "control/player/PlayerEventHandler.h"

namespace Sundrift
{
class FPManager;
}

// A creature that can be hit, as long as it is enabled.
class IHitReciver
{
public:
    virtual ~IHitReciver() = default;
    virtual Vector3 GetPosition() const = 0;
};

// Marks enemies that the player's look prefers to everything else as soon as a weapon reaches them.
class IEnemyDamageReciver
{
public:
    virtual ~IEnemyDamageReciver() = default;
};

// Knows all creatures that can be hit at the moment.
class HitZoneManager : public Sundrift::PlayerBehaviour
{
public:
    static void RegisterObjectGlobal(const Ref<IHitReciver>& receiver);
    static void UnregisterObjectGlobal(const Ref<IHitReciver>& receiver);
    static const std::vector<Ref<IHitReciver>>& AllSpectateObjects() { return _allSpectateObjects; }
    static bool IsAlive(const Component& target); // also for a kraken's legs; false for things

    static inline Event<Ref<IHitReciver>> onRegister, onUnregister;

    // The creatures that the player could hit from here. Nothing fills them in: weapons find their targets themselves.
    const Ref<IHitReciver>& Target() const { return _bestTarget; }
    const std::vector<Ref<IHitReciver>>& AllTargets() const { return _inZoneItems; }
    bool IsItemVisible(const Ref<IHitReciver>&) const { return true; }
    float MaxDistance() const; // the reach of a first-person club, or else the usual one

    void Describe(Fields& fields) override;

private:
    Ref<Sundrift::FPManager> FPManager;
    float defaultDistance = 3;
    Ref<IHitReciver> _bestTarget;
    std::vector<Ref<IHitReciver>> _inZoneItems;
    static inline std::vector<Ref<IHitReciver>> _allSpectateObjects;
};
