/*
 * Makes EnemiesProvider known to the type registry through REGISTER_TYPE.
 */
#include "creatures/spawning/EnemiesProvider.h"

namespace Game
{
REGISTER_TYPE(EnemiesProvider)
} // namespace Game
