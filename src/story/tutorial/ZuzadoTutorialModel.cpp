/*
 * Saves the analytics step only when it rises, and raises the event after the write.
 */
#include "story/tutorial/ZuzadoTutorialModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(ZuzadoTutorialModel, Order::Model)
REGISTER_TYPE_AS("ZuzadoTutorialModel.Data", ZuzadoTutorialModel::Data)

void ZuzadoTutorialModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("_analyticsStep", _analyticsStep);
}

void ZuzadoTutorialModel::SetAnalyticsStep(int index)
{
    // With 5 stored, 3 and 5 end here without a write or an event, while 6 is stored.
    if (AnalyticsStep() >= index)
        return;
    _data->WriteData([&] { _data->_analyticsStep = index; });
    OnAnalyticsStepChanged();
}
} // namespace Game::Models
