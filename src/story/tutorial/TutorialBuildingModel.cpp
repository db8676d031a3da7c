/*
 * Tells whether the tutorial is still going on, by asking TutorialModel each time, and keeps a
 * list of the ids of parts built meanwhile.
 */
#include "story/tutorial/TutorialBuildingModel.h"

#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "story/tutorial/TutorialModel.h"

namespace Game::Models
{
REGISTER_TYPE(TutorialBuildingModel, Order::Model)
REGISTER_TYPE_AS("TutorialBuildingModel.Data", TutorialBuildingModel::Data)

void TutorialBuildingModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("_tutorialModeConstructions", TutorialModeConstructionIds);
}

bool TutorialBuildingModel::TutorialStage() const
{
    return !Core::Model<TutorialModel>()->IsComplete();
}

void TutorialBuildingModel::RegisterTutorialModeConstruction(std::uint32_t id)
{
    std::vector<std::uint32_t>& ids = _data->TutorialModeConstructionIds;
    // A known id causes no write, so repeated registration adds no duplicates.
    if (std::ranges::find(ids, id) == ids.end())
        _data->WriteData([&] { ids.push_back(id); });
}
} // namespace Game::Models
