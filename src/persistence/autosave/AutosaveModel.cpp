/*
 * Stamps the local time of a save before telling listeners, so that a handler of OnSave already
 * reads the new LastSaveTime.
 */
#include "persistence/autosave/AutosaveModel.h"

#include "core/Order.h"
#include "engine/device/Device.h"

namespace Game::Models
{
REGISTER_TYPE(AutosaveModel, Order::Model)

void AutosaveModel::Save()
{
    _lastSaveTime = Device::Current().LocalNow();
    OnSave();
}

void AutosaveModel::Describe(Fields& fields)
{
    fields("_saveInterval", _saveInterval);
    fields("_saveHours", _saveHours);
}
} // namespace Game::Models
