#include "base/village/VillageBuildingModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(VillageBuildingModel, Order::Model)

void VillageBuildingModel::SetCitizensCount(int all, int busy)
{
    _allCitizensCount = all;
    _busyCitizensCount = busy;
    OnCitizensCountChanged();
}
} // namespace Game::Models
