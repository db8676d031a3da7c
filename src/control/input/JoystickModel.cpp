/*
 * Binds the stick's radius and its two smoothing values to field names; the pull itself is not
 * among them.
 */
#include "control/input/JoystickModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(JoystickModel, Order::Model)

void JoystickModel::Describe(Fields& fields)
{
    fields("_radius", _radius);
    fields("_smoothAxes", _smoothAxes);
    fields("_smoothJoystick", _smoothJoystick);
}
} // namespace Game::Models
