/*
 * Heals a living enemy in steps once its tree has shown it passive for long enough. Passive means
 * that it attacks neither the player nor the shelter and doesn't run away; hits themselves aren't
 * looked at.
 */
#include "creatures/enemies/EnemyRegenHP.h"

#include "creatures/enemies/EnemyContext.h"
#include "creatures/health/EnemyHealthModel.h"
#include "engine/math/Math.h"
#include "engine/time/Time.h"

namespace Game::AI::Arborix
{
REGISTER_TYPE(EnemyRegenHP)

void EnemyRegenHP::OnEnable()
{
    attackPlayer = _tree->GetVariable<bool>(SkeletonParams::AttackPlayer);
    attackShelter = _tree->GetVariable<bool>(SkeletonParams::AttackShelter);
    runAway = _tree->GetVariable<bool>(SkeletonParams::RunAway);
}

void EnemyRegenHP::Update()
{
    const float max = enemyHealthModel->HealthMax(), most = max * share;
    if (enemyHealthModel->IsDead() || enemyHealthModel->Health() == most)
        return;
    // A variable that is missing counts as false and so doesn't hold up the healing.
    const auto is = [](const Ref<SharedBool>& variable) { return variable && variable->value; };
    // The exchange stores the new state and returns the old one, so the waiting time starts only
    // in the frame in which the enemy turns passive.
    const bool wasPassive = std::exchange(isEnemyPassive, !is(attackPlayer) && !is(attackShelter) && !is(runAway));
    const double now = Time::Now();
    if (isEnemyPassive && !wasPassive)
        startPassiveTime = now;
    if (!isEnemyPassive || !wasPassive || now - startPassiveTime <= startRegenTime ||
        now - statrRegenStepTime <= regenStepTime)
        return;
    statrRegenStepTime = now;
    // By default, a maximum of 200 gives 20 a step: 170 becomes 190, then 200 instead of 210. The
    // clamp ends exactly on the limit, which the equality test above relies on.
    enemyHealthModel->SetHealth(Math::Clamp(enemyHealthModel->Health() + max * regenStepValue, 0.0f, most));
}

void EnemyRegenHP::Describe(Fields& fields)
{
    fields("behaviorTree", _tree);
    fields("enemyHealthModel", enemyHealthModel);
    fields("startRegenTime", startRegenTime);
    fields("regenStepTime", regenStepTime);
    fields("regenStepValue", regenStepValue);
}
} // namespace Game::AI::Arborix
