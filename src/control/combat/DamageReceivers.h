#pragma once

#include "control/combat/IDamageable.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"

class IHealth;

namespace Game
{
class WorldObjectModel;
}
namespace Game::Views
{
class ReceiveDamageView;
}

NAMED_ENUM(PlayerTargetItem, Buildings, Animals, Wood, Stone, MetalOre, Lootbox, Enemy)

// Hands hits on to the health of its object or of one above it. The player's own weapons leave it alone.
class DamageReceiver : public Component, public IDamageable
{
public:
    PlayerTargetItem ID() const { return _id; }
    Ref<IHealth> Health();

    void Damage(float value, Ref<GameObject> from) override;
    void Describe(Fields& fields) override { fields("_id", _id); }

private:
    PlayerTargetItem _id = PlayerTargetItem::Buildings;
    Ref<IHealth> _health;
};

// Whether the player has built or placed the object, or the thing that it is a part of.
bool IsPlayersOwn(const GameObject& object);
// What the player's blow at a part hurts: it, or the thing that it belongs to. None for the ship, for houses, and for
// trees and rocks, at which a tool works instead.
Ref<IDamageable> VictimOfBlow(const GameObject& part);

// The same for world objects, whose destruction is reported to the statistics.
class WorldObjectDamageReceiver : public Component, public IDamageable
{
public:
    const Ref<Game::WorldObjectModel>& WorldObjectModel() const { return _worldObjectModel; }

    void Damage(float value, Ref<GameObject> from) override;
    void Describe(Fields& fields) override;

private:
    Ref<Game::WorldObjectModel> _worldObjectModel;
    SceneEvent _onDamageEvent;
    Ref<IHealth> _health;
};

// Handles hits on the player: a cry, a red flash, and less health. They don't count just after coming back to life.
class PlayerDamageReceiver : public Component, public IDamageable
{
public:
    Event<float, Ref<GameObject>> OnTakeDamage; // each hit that is felt, also one of 0

    void Damage(float value, Ref<GameObject> from) override;

private:
    Routine Flash();

    Ref<Game::Views::ReceiveDamageView> _receiveDamageView; // the one shown, or none
    RoutineId _flash = 0;
};

// Lets designers bind calls to the player's hits.
class PlayerDamagedListener : public Component
{
public:
    void RiseDamagedEvents() { onDamaged(); }

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void OnDamaged(float, Ref<GameObject>) { RiseDamagedEvents(); }

    Ref<PlayerDamageReceiver> player;
    SceneEvent onDamaged;
};
