#include "base/building/ReplaceBuildingModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(ReplaceBuildingModel, Order::Model)

void ReplaceBuildingModel::SetReplaceBuildingActive(bool isActive)
{
    if (std::exchange(_buildingReplaceActive, isActive) != isActive)
        OnReplaceBuildingActiveChanged();
}

void ReplaceBuildingModel::SetReplaceConstructionActive(bool isActive)
{
    if (std::exchange(_constructionReplaceActive, isActive) != isActive)
        OnReplaceConstructionActiveChanged();
}
} // namespace Game::Models
