#include "core/kit/KitRecords.h"

#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"

namespace Sundrift
{
REGISTER_TYPE(PivotDisplayer)
namespace Debugging
{
REGISTER_TYPE(ItemAddHandler)
}
} // namespace Sundrift
