#pragma once

#include "control/combat/IDamageable.h"
#include "core/Logger.h"
#include "engine/object/Types.h"

// For developers who follow a fight in the log.
namespace DamagableHelper
{
// "[iLoggeri]Player damage DamageReceiver: [2.5]"
inline void ShowDamage(const IDamageable& damagable, float damage)
{
    Logger::Log(damage, "Player damage " + Types::Of(dynamic_cast<const Object&>(damagable)).name + ": ");
}
} // namespace DamagableHelper
