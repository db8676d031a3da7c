/*
 * Registers the model under Order::Model and gives Describe its settings: the enemy set, the
 * attacker limit and the help distance.
 */
#include "base/attacks/EnemiesSpawnModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(EnemiesSpawnModel, Order::Model)

void EnemiesSpawnModel::Describe(Fields& fields)
{
    fields("EnemiesRuntimeSet", _enemiesRuntimeSet);
    fields("MaxEnemiesAttackingPlayer", _maxEnemiesAttackingPlayer);
    fields("HelpAgroDistance", _helpAgroDistance);
}
} // namespace Game::Models
