/*
 * Saves the last reported tutorial step and the flag for the start, and raises the event for a
 * step.
 */
#include "story/tutorial/TutorialProgressModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(TutorialProgressModel, Order::Model)
REGISTER_TYPE_AS("TutorialProgressModel.TutorialProgressData", TutorialProgressModel::TutorialProgressData)

void TutorialProgressModel::TutorialProgressData::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("_lastTutorialStep", _lastTutorialStep);
    fields("_startSended", _startSended);
}

void TutorialProgressModel::SetLastTutorialStep(int step)
{
    _data->WriteData([&] { _data->_lastTutorialStep = step; });
}

void TutorialProgressModel::SetStartSended(bool isSent)
{
    _data->WriteData([&] { _data->_startSended = isSent; });
}

void TutorialProgressModel::TutorialStep(int step)
{
    // Saved first, so a listener that asks LastTutorialStep gets the new step. A lower step
    // replaces a higher one too.
    SetLastTutorialStep(step);
    OnTutorialStep(step);
}
} // namespace Game::Models
