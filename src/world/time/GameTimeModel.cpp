#include "world/time/GameTimeModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(GameTimeModel, Order::Model)
REGISTER_TYPE_AS("GameTimeModel.Data", GameTimeModel::Data)

void GameTimeModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("Ticks", Ticks);
    fields("EnviroTicks", EnviroTicks);
}

void GameTimeModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_startTicks", _startTicks);
}

void GameTimeModel::SetTicks(std::uint64_t ticks)
{
    _data->WriteData([&] { _data->Ticks = ticks - _startTicks; });
}
} // namespace Game::Models
