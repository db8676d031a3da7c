/*
 * Passes a request to move something on to its listeners. The thing is stored before its event
 * fires, so a listener can read it from the model. The two active flags are set separately and
 * decide which event a request to put down raises.
 */
#include "base/building/ReplaceBuildingModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(ReplaceBuildingModel, Order::Model)

void ReplaceBuildingModel::ReplaceBuilding(const Piece& piece)
{
    if (!piece)
        return;
    Building = piece;
    OnReplaceBuilding();
}

void ReplaceBuildingModel::ReplaceConstruction(const Part& part)
{
    if (!part)
        return;
    ConstructionpPartBehaviour = part;
    OnReplaceConstruction();
}

void ReplaceBuildingModel::PlaceReplacedBuilding()
{
    // The piece comes first if both flags are set; with neither set, nothing happens.
    if (_buildingReplaceActive)
        OnPlaceReplacedBuilding();
    else if (_constructionReplaceActive)
        OnPlaceReplacedConstruction();
}

void ReplaceBuildingModel::SetReplaceBuildingActive(bool isActive)
{
    // The flag already has its new value when the event fires, and setting the same value again
    // raises nothing.
    if (std::exchange(_buildingReplaceActive, isActive) != isActive)
        OnReplaceBuildingActiveChanged();
}

void ReplaceBuildingModel::SetReplaceConstructionActive(bool isActive)
{
    if (std::exchange(_constructionReplaceActive, isActive) != isActive)
        OnReplaceConstructionActiveChanged();
}
} // namespace Game::Models
