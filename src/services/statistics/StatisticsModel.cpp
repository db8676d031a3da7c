/*
 * Lists the fields of the statistics and holds the two writes that replace values instead of
 * adding to them. The counting functions in the header change a field and then call ChangeData,
 * while these two make their changes inside WriteData.
 */
#include "services/statistics/StatisticsModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(StatisticsModel, Order::Model)
REGISTER_TYPE_AS("StatisticsModel.Data", StatisticsModel::Data)
REGISTER_TYPE(StatisticWorldObjectsNodel, Order::Model)

void StatisticsModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("KilledAll", KilledAll);
    fields("KilledAnimal", KilledAnimal);
    fields("KilledZombie", KilledZombie);
    fields("KilledSkeleton", KilledSkeleton);
    fields("CraftedItems", CraftedItems);
    fields("BarrelsDestroyed", BarrelsDestroyed);
    fields("GatheredResources", GatheredResources);
    fields("TimeGameSession", TimeGameSession);
    fields("StartAliveTimeTicks", StartAliveTimeTicks);
}

void StatisticsModel::SetStartAliveTimeTicks(std::uint64_t ticks)
{
    _data->WriteData([&] { _data->StartAliveTimeTicks = ticks; });
}

void StatisticsModel::ResetSessionData()
{
    _data->WriteData(
        [&]
        {
            // KilledAll is a counter of its own and not a sum of the kinds, so it must be cleared
            // together with them.
            _data->KilledAll = _data->KilledAnimal = _data->KilledSkeleton = _data->KilledZombie = 0;
            _data->CraftedItems = _data->BarrelsDestroyed = _data->GatheredResources = 0;
            _data->TimeGameSession = 0;
        });
}
} // namespace Game::Models
