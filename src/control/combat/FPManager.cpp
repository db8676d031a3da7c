#include "control/combat/FPManager.h"

namespace Sundrift
{
REGISTER_TYPE(FPManager)

void FPManager::Describe(Fields& fields)
{
    fields("weaponPoolLimit", weaponPoolLimit);
}
} // namespace Sundrift
