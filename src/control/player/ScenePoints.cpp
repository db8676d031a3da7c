/*
 * Registers the scene points, and puts the player at the spawn point's position when that
 * component starts, without setting a rotation.
 */
#include "control/player/ScenePoints.h"

#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"

namespace Game
{
REGISTER_TYPE(ScenePoints)

// The player begins here.
class PlayerSpawnPoint : public Component
{
public:
    void Start() override { Core::Model<Sundrift::PlayerEventHandler>()->SetPosition(GetTransform().Position()); }
};
REGISTER_TYPE(PlayerSpawnPoint)
} // namespace Game
