/*
 * Moves the player to the stored position and turns them to the stored angles.
 */
#include "control/player/TeleportActionGeneric.h"

#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "engine/math/Math.h"
#include "engine/physics/CharacterController.h"

namespace DebugActions
{
void TeleportActionGeneric::DoAction()
{
    const auto player = Core::Model<Sundrift::PlayerEventHandler>();
    player->GetComponent<CharacterController>()->Move({}); // what it stood on is forgotten
    player->SetPosition(_position);
    // A rotation left out of the constructor is zero, so the player is turned to that and doesn't
    // keep the old one.
    player->SetRotation(Math::FromEuler(_rotation));
}
} // namespace DebugActions
