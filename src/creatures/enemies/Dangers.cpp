#include "creatures/enemies/Dangers.h"

#include "creatures/health/EnemyHealthModel.h"
#include "creatures/states/Hit.h"
#include "creatures/trees/Attacks.h"
#include "engine/scene/GameObject.h"
#include "engine/time/Time.h"

namespace Game
{
bool IsAnEnemyNear(const Vector3& place)
{
    constexpr float near = 8;  // metres
    constexpr float habit = 3; // seconds after an enemy's death in which the player may still strike
    const auto isDangerous = [&](const Ref<Models::EnemyHealthModel>& enemy)
    {
        const GameObject& object = enemy->GetGameObject();
        const bool isOver = enemy->IsDead() && Time::Now() - enemy->DeathTime() > habit;
        return !isOver && Math::Distance(enemy->GetTransform().Position(), place) < near &&
               (object.GetComponentInChildren<StateMachine::Hit>() ||
                object.GetComponentInChildren<AI::Arborix::AttackBase>());
    };
    return std::ranges::any_of(Models::EnemyHealthModel::All(), isDangerous);
}
} // namespace Game
