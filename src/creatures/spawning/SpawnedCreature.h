#pragma once

#include "core/state_machine/Parametrs.h"
#include "creatures/spawning/EnemiesProvider.h"
#include "engine/object/Event.h"

class Transform;

// What spawners of creatures and their creatures agree on.
namespace Game
{
class ISpawner
{
public:
    virtual ~ISpawner() = default;
    Event<> OnSpawned; // each time
};

// Tells when its object is gone: destroyed, or switched off.
class DestroyController : public Component
{
public:
    Event<Ref<DestroyController>> OnDestroyAction;
    // For an enemy of no pool: his body lies there for a while, then it is destroyed. It may be switched off still.
    void RemoveWhenDead(enum EnemyID enemyID);
    enum EnemyID EnemyID() const { return _enemyID; }
    void SetEnemyID(enum EnemyID enemyID) { _enemyID = enemyID; }
    void OnDisable() override { OnDestroyAction(this); }

private:
    void Remove(const Constant&) { Destroy(GetGameObject()); }

    enum EnemyID _enemyID = {};
};

// A place that a creature's behaviour knows by this.
class TransformProvider : public Core::States::Parametrs::ParametrBase
{
public:
    Ref<Transform> Target() const { return _target; }
    void SetTarget(const Ref<Transform>& target) { _target = target; }
    void Describe(Fields& fields) override;

private:
    Ref<Transform> _target;
};

// Where a spawner tells its creature the place it is to guard, or to come back to; see SetTargetBase.
class InitializationLinks : public Component
{
public:
    const Ref<TransformProvider>& TargetBase() const { return _targetBase; }
    void Describe(Fields& fields) override { fields("_targetBase", _targetBase); }

private:
    Ref<TransformProvider> _targetBase;
};

// Gives a creature its post: where it was made, but not in what the player has built there. When a new life begins near
// it, it goes back, and forgets the player. The dead stay where they fell.
class ReturnToPost : public Component
{
public:
    void OnEnable() override;

private:
    void OnEnvironmentLoaded();
    Routine TakePost();
    void StepOut(); // of what the player has built
    void OnNewLife();

    Vector3 _post;
};

// Whether the player leaves the place, or the game: then what disappears was neither killed nor taken.
bool IsSceneGoing(const GameObject& object);

// Nothing for a creature without such a place.
void SetTargetBase(const GameObject& creature, const Ref<Transform>& place);
} // namespace Game
