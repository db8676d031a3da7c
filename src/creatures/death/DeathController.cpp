/*
 * Takes an enemy from its death to its pool. Init subscribes to the health; OnDeath unsubscribes,
 * tells its own listeners, starts the visible end of the body and hands DespawnLater to the shared
 * CoroutineModel. Since a death ends the subscription, Init is needed again for each new life.
 */
#include "creatures/death/DeathController.h"

#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "core/pools/Cachepool.h"
#include "core/update/CoroutineModel.h"
#include "creatures/death/DeadBody.h"
#include "creatures/death/SkeletonDeathEffect.h"
#include "engine/log/Log.h"
#include "items/world/LootObject.h"

namespace Game::Controllers
{
REGISTER_TYPE(DeathController)

namespace
{
constexpr float _krabDeathAnimationDuration = 4; // seconds
constexpr std::string_view k_enemyWithoutDeathAnimation = "skeleton";

Ref<Models::CoroutineModel> Routines()
{
    return Core::Model<Models::CoroutineModel>();
}
} // namespace

void DeathController::Init(const Ref<IHealth>& health, enum EnemyID enemyID)
{
    StopWatching();
    // A despawn left over from the former life would otherwise take away the enemy that has just
    // been spawned.
    Routines()->BreakeCoroutine(std::exchange(_coroutineIndex, 0));
    _enemyID = enemyID;
    _health = health;
    _health->OnDeath.Add(this, &DeathController::OnDeath); // added directly, to hear it also while this is disabled
}

void DeathController::StopWatching()
{
    if (_health)
        _health->OnDeath.Remove(this, &DeathController::OnDeath);
    _health = nullptr;
}

void DeathController::EnableLoot(bool isEnabled)
{
    if (_lootObject)
        _lootObject->SetEnabled(isEnabled);
}

bool DeathController::HasDeathAnimation() const
{
    // Any name that contains the word counts as without an animation, not just the word alone.
    return NameOf(_enemyID).find(k_enemyWithoutDeathAnimation) == std::string_view::npos;
}

void DeathController::OnDeath()
{
    StopWatching(); // it dies only once
    OnDeathAction(this);
    if (HasDeathAnimation())
    {
        _lootObject = GetGameObject().GetComponentInChildren<LootObject>(true);
        // The loot stays off while the body lies and sinks; Despawn switches it on again for the
        // next life.
        EnableLoot(false);
        DeadBody::SinkWithin(GetGameObject(), _krabDeathAnimationDuration);
    }
    else
        SkeletonDeathEffect::LeaveBones(GetGameObject());
    // The index is kept so that Init can cancel the routine.
    _coroutineIndex = Routines()->InitCoroutine(DespawnLater());
}

Routine DeathController::DespawnLater()
{
    if (HasDeathAnimation())
        co_await Seconds(_krabDeathAnimationDuration);
    else
        co_await EndOfFrame();
    Despawn();
}

void DeathController::Despawn()
{
    const Ref<Core::Pools::Cachepool> pools = Core::Pools::Cachepool::Instance();
    // Without a pool to go to, or without the PoolObject component, the object is destroyed. Only
    // the missing pool is logged as an error.
    if (!pools || !GetComponent<Core::Pools::PoolObject>())
    {
        if (!pools)
            Log::Error("Objects pull reference is null");
        return Destroy(GetGameObject());
    }
    pools->ReturnObjectToPool(GetGameObject());
    if (GetTransform().ChildCount() > 0)
        GetTransform().Child(0)->SetLocalPosition({});
    // Skeletons come here, too; EnableLoot does nothing if OnDeath has stored no loot object.
    EnableLoot(true);
}
} // namespace Game::Controllers
