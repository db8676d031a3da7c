/*
 * Keeps the event's objective twice: as a flag and an id in the saved record, and as a current id
 * outside it. StartObjective sets only the latter, so IsObjectiveNow turns true only through Save.
 */
#include "story/quests/PlayerEventObjectivesModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerEventObjectivesModel, Order::Model)
REGISTER_TYPE_AS("PlayerEventObjectivesModel.EventObjectivesData", PlayerEventObjectivesModel::EventObjectivesData)

void PlayerEventObjectivesModel::EventObjectivesData::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("IsHasObjectiveId", IsHasObjectiveId);
    fields("ObjectiveId", ObjectiveId);
}

void PlayerEventObjectivesModel::Save(std::uint16_t id)
{
    _data->WriteData(
        [&]
        {
            _data->IsHasObjectiveId = true;
            _data->ObjectiveId = id;
        });
}

void PlayerEventObjectivesModel::ResetHasObjective()
{
    // ObjectiveId keeps its old value, so it means something only while the flag is set.
    _data->WriteData([this] { _data->IsHasObjectiveId = false; });
}

void PlayerEventObjectivesModel::StartObjective(enum ObjectiveID id)
{
    _currentObjectiveID = id;
    OnStartObjective();
}

void PlayerEventObjectivesModel::EndObjective()
{
    OnEndObjective();
    ResetHasObjective();
}
} // namespace Game::Models
