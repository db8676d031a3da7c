#include "control/player/PlayerRespawnPoints.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerRespawnPoints)
} // namespace Game::Models
