#include "creatures/Target.h"

#include "core/ModelsSystem.h"
#include "engine/scene/GameObject.h"
#include "vitals/health/PlayerHealthModel.h"

namespace Game
{
REGISTER_TYPE(Target)
REGISTER_TYPE(HitInfo)

void HitInfo::Describe(Fields& fields)
{
    fields("_hitPoint", _hitPoint);
    fields("_hitDirection", _hitDirection);
    fields("_kickback", _kickback);
}

Ref<IHealth> HealthOf(const Target& target)
{
    if (target.ID() == TargetID::Player)
        return Core::Model<Models::PlayerHealthModel>();
    return target.GetGameObject().GetComponentInParent<IHealth>();
}

float EnemiesAttackModificators::GetDamageForTarget(TargetID target, float damage)
{
    switch (target)
    {
    case TargetID::Player:
        return damage * PlayerMultiplayer;
    case TargetID::Main:
        return damage * MainMultiplayer;
    case TargetID::Obstacle:
        return damage * ObstacleMultiplayer;
    case TargetID::Enemy:
        return damage * EnemyMultiplayer;
    default:
        return damage;
    }
}
} // namespace Game
