/*
 * Holds the list of running objectives and converts it to and from its saved form. The conversion
 * itself is done by the hooks OnUnpackData and OnPackData, which must be attached before
 * UnpackData or PackData is called. Adding and removing change the list first and raise the event
 * afterwards, so listeners see the new state. Neither saves anything; that takes a call of
 * PackData.
 */
#include "story/objectives/ObjectivesModel.h"

#include "core/Order.h"

namespace Game::Objectives::Data
{
void ConditionData::Describe(Fields& fields)
{
    fields("Id", Id);
    fields("ConditionID", ConditionID);
}
void ObjectiveData::Describe(Fields& fields)
{
    fields("Id", Id);
    fields("ObjectiveID", ObjectiveID);
    fields("Conditions", Conditions);
}
void ObjectivesData::Describe(Fields& fields)
{
    fields("ObjectivesDatas", ObjectivesDatas);
    fields("IntDatas", IntDatas);
    fields("BoolDatas", BoolDatas);
}
} // namespace Game::Objectives::Data

namespace Game::Models
{
REGISTER_TYPE(ObjectivesModel, Order::Model)
REGISTER_TYPE_AS("ObjectivesModel.ObjectivesModelData", ObjectivesModel::ObjectivesModelData)

void ObjectivesModel::ObjectivesModelData::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("ObjectivesData", ObjectivesData);
}

void ObjectivesModel::UnpackData()
{
    // Replaces the whole list. OnAddObjective isn't raised here for the loaded objectives;
    // listeners learn of them through OnReadyData.
    _objectiveModels = OnUnpackData(_objectivesModelData->ObjectivesData).value();
    // Set before the event, so that listeners that ask IsReadyData get true.
    _isReadyData = true;
    OnReadyData();
}

void ObjectivesModel::PackData()
{
    _objectivesModelData->WriteData([this]
                                    { _objectivesModelData->ObjectivesData = OnPackData(_objectiveModels).value(); });
}

ObjectivesModel::Model ObjectivesModel::AddObjective(Model model)
{
    // Added before the event, so a listener can already ask for the objective's id. Duplicates
    // aren't checked.
    _objectiveModels.push_back(model);
    OnAddObjective(*model);
    return model;
}

void ObjectivesModel::RemoveObjective(Model model)
{
    if (!model)
        return;
    // Erasing moves the later objectives down: without index 1 of four, ids 2 and 3 become 1 and
    // 2. The parameter is a shared pointer of its own, so the objective is still alive for the
    // event below.
    if (const auto found = std::ranges::find(_objectiveModels, model); found != _objectiveModels.end())
        _objectiveModels.erase(found);
    OnRemoveObjective(*model);
}

std::uint16_t ObjectivesModel::GetId(const ObjectiveModel& model) const
{
    // Compares addresses, not contents, so only the very object in the list is found.
    const auto found = std::ranges::find(_objectiveModels, &model, &Model::get);
    return found == _objectiveModels.end() ? NoId : static_cast<std::uint16_t>(found - _objectiveModels.begin());
}
} // namespace Game::Models
