/*
 * Registers the shared value types and their base; no fields are described here.
 */
#include "core/state_machine/Parametrs.h"

namespace Core::States::Parametrs
{
REGISTER_TYPE(ParametrBase)
REGISTER_TYPE(BoolParametr)
REGISTER_TYPE(FloatParametr)
REGISTER_TYPE(PositionParametr)
REGISTER_TYPE(TimerBase)
} // namespace Core::States::Parametrs
