#pragma once

#include "core/state_machine/Parametrs.h"
#include "creatures/spawning/EnemiesProvider.h"
#include "engine/object/Event.h"

class IHealth;
class Transform;

// Types that spawners share with their creatures.
namespace Game
{
class ISpawner
{
public:
    virtual ~ISpawner() = default;
    Event<> OnSpawned; // raised for each creature
};

// Reports when its object is destroyed or deactivated.
class DestroyController : public Component
{
public:
    Event<Ref<DestroyController>> OnDestroyAction;
    // For an enemy without a pool: its body stays for a while and is then destroyed. The object may still be inactive.
    void RemoveWhenDead(enum EnemyID enemyID);
    // Raised once, at the death of such an enemy. The player may leave before its body is gone.
    Event<Ref<DestroyController>> OnDeath;
    enum EnemyID EnemyID() const { return _enemyID; }
    void SetEnemyID(enum EnemyID enemyID) { _enemyID = enemyID; }
    void OnDisable() override { OnDestroyAction(this); }

private:
    void Remove(const Constant&) { Destroy(GetGameObject()); }
    void ReportDeath();

    enum EnemyID _enemyID = {};
    Ref<IHealth> _health;
};

// A place that is a parameter of a creature's behaviour.
class TransformProvider : public Core::States::Parametrs::ParametrBase
{
public:
    virtual Ref<Transform> Target() const { return _target; }
    void SetTarget(const Ref<Transform>& target) { _target = target; }
    void Describe(Fields& fields) override;

private:
    Ref<Transform> _target;
};

// Through this a spawner tells its creature which place to guard, or to return to; see SetTargetBase.
class InitializationLinks : public Component
{
public:
    const Ref<TransformProvider>& TargetBase() const { return _targetBase; }
    void Describe(Fields& fields) override { fields("_targetBase", _targetBase); }

private:
    Ref<TransformProvider> _targetBase;
};

// Keeps a creature at its post, which is where it was made, or nearby if the player has built there. When the player
// comes back to life near the creature, it returns and forgets the player. Dead ones stay where they fell.
class ReturnToPost : public Component
{
public:
    const Vector3& Post() const { return _post; }
    void OnEnable() override;

private:
    void OnEnvironmentLoaded();
    Routine TakePost();
    void StepOut(); // moves it out of the player's buildings
    void OnNewLife();

    Vector3 _post;
};

// The place that a creature belongs to: the one that its spawner has set, or else its post.
class HomeProvider : public TransformProvider
{
public:
    Ref<Transform> Target() const override;
};

// Whether the player is leaving the scene or the game: objects that disappear then were neither killed nor taken.
bool IsSceneGoing(const GameObject& object);

// Does nothing for a creature without such a parameter.
void SetTargetBase(const GameObject& creature, const Ref<Transform>& place);
} // namespace Game
