/*
 * Compares the free storage with two limits, the critical one first, and reports the outcome both
 * as return values and through events.
 */
#include "persistence/space/EnoughSpaceModel.h"

#include "core/Order.h"
#include "engine/device/Device.h"

namespace Game::Models
{
REGISTER_TYPE(EnoughSpaceModel, Order::Model)

bool EnoughSpaceModel::HasEnoughSpace(bool& isCritical) const
{
    isCritical = !HasEnoughCheck(_requiredSpaceForSaveCritical, OnNotEnoughSpaceCritical);
    // The short circuit skips the second check when space is critical, so a call raises exactly
    // one of the three events.
    const bool isEnough = !isCritical && HasEnoughCheck(_requiredSpaceForSave, OnNotEnoughSpace);
    if (isEnough)
        OnEnoughSpace();
    return isEnough;
}

bool EnoughSpaceModel::HasEnoughCheck(float spaceForSave, const Event<float>& notEnoughEvent)
{
    const auto free = static_cast<float>(Device::Current().FreeStorageMegabytes());
    // Free space equal to the limit is enough.
    const bool isEnough = spaceForSave <= free;
    if (!isEnough)
        notEnoughEvent(free);
    return isEnough;
}

void EnoughSpaceModel::Describe(Fields& fields)
{
    fields("_requiredSpaceForSave", _requiredSpaceForSave);
    fields("_requiredSpaceForSaveCritical", _requiredSpaceForSaveCritical);
}
} // namespace Game::Models
