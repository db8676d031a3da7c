/*
 * Registers the two components of the kit, PivotDisplayer and ItemAddHandler.
 */
#include "core/kit/KitRecords.h"

namespace Sundrift
{
REGISTER_TYPE(PivotDisplayer)
namespace Debugging
{
REGISTER_TYPE(ItemAddHandler)
}
} // namespace Sundrift
