#include "control/input/TouchpadModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(TouchpadModel, Order::Model)
REGISTER_TYPE_AS("TouchpadModel.Data", TouchpadModel::Data)

void TouchpadModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("SensativityModificator", SensativityModificator);
}

void TouchpadModel::Describe(Fields& fields)
{
    fields("_data", _data);
}

void TouchpadModel::SetSensativityModificator(float value)
{
    _data->WriteData([&] { _data->SensativityModificator = value; });
    OnSensativityModificatorChanged();
}
} // namespace Game::Models
