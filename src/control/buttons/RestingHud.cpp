/*
 * Registers the controllers whose code is all in the header.
 */
#include "control/buttons/RestingHud.h"

namespace Game::Controllers
{
REGISTER_TYPE(AttackButtonController)
REGISTER_TYPE(JumpButtonController)
REGISTER_TYPE(JoystickController)
REGISTER_TYPE(TouchpadController)
} // namespace Game::Controllers
