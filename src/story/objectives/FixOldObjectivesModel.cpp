/*
 * Stores a one-time flag in the save data and raises an event when it is set.
 */
#include "story/objectives/FixOldObjectivesModel.h"

#include "core/ids/ObjectiveID.h"
#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(FixOldObjectivesModel, Order::Model)
REGISTER_TYPE_AS("FixOldObjectivesModel.Data", FixOldObjectivesModel::Data)

void FixOldObjectivesModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("fixUsed", fixUsed);
}

FixOldObjectivesModel::FixOldObjectivesModel() : OjbectivesToIgnoreResetObjectives{ObjectiveID::TombInteract} {}

void FixOldObjectivesModel::SetFixUsed(bool value)
{
    _data->WriteData([&] { _data->fixUsed = value; });
    // Clearing the flag raises nothing. Setting it again raises the event again, since the old
    // value isn't compared.
    if (value)
        OnFixUsed();
}
} // namespace Game::Models
