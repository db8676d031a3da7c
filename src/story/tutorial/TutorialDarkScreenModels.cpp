/*
 * Counts through the hints over the dark screen and records whether the explanation of the
 * controls was shown. The counter isn't among the described fields, unlike HasShown, and begins at
 * 1 in a new object.
 */
#include "story/tutorial/TutorialDarkScreenModels.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(TutorialDarkScreenModel, Order::Model)
REGISTER_TYPE_AS("TutorialDarkScreenModel.ShowData", TutorialDarkScreenModel::ShowData)
REGISTER_TYPE(TutorialObjectivesDarkScreenModel, Order::Model)

void DarkScreenHints::NextStep()
{
    ++_controlStep;
    OnNextStep();
}

void DarkScreenHints::Describe(Fields& fields)
{
    fields("_stepToShowScreen", _stepToShowScreen);
    fields("_controlStepsCount", _controlStepsCount);
}

void TutorialDarkScreenModel::ShowData::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("HasShown", HasShown);
}

void TutorialDarkScreenModel::SetHasShown(bool hasShown)
{
    _showData->WriteData([&] { _showData->HasShown = hasShown; });
}

void TutorialDarkScreenModel::Describe(Fields& fields)
{
    DarkScreenHints::Describe(fields);
    fields("_showData", _showData);
}

void TutorialObjectivesDarkScreenModel::NextStep()
{
    // The base advances the counter and raises OnNextStep before the end is checked. With three
    // hints, the third call moves it from 3 to 4, which reaches 3 + 1, so OnStepsOver follows.
    DarkScreenHints::NextStep();
    if (IsControlStepsOver())
        OnStepsOver();
}

void TutorialObjectivesDarkScreenModel::Describe(Fields& fields)
{
    DarkScreenHints::Describe(fields);
    fields("_showDelay", _showDelay);
}
} // namespace Game::Models
