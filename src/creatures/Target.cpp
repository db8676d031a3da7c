#include "creatures/Target.h"

namespace Game
{
REGISTER_TYPE(Target)
} // namespace Game
