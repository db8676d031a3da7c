/*
 * Keeps the flags of waiting tutorial rewards in saved data and tells listeners when one is picked
 * up or when the main quest is folded or unfolded.
 */
#include "story/objectives/ObjectivesViewModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(ObjectivesViewModel, Order::Model)
REGISTER_TYPE_AS("ObjectivesViewModel.Data", ObjectivesViewModel::Data)

void ObjectivesViewModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    for (std::size_t i = 0; i < IsHas.size(); ++i)
        fields(("IsHas" + std::to_string(i + 1)).c_str(), IsHas[i]);
}

void ObjectivesViewModel::SetIsHas(int reward, bool isWaiting)
{
    // Reward 1 is element 0; an unchanged flag causes no write.
    if (IsHas(reward) != isWaiting)
        _data->WriteData([&] { _data->IsHas[static_cast<std::size_t>(reward - 1)] = isWaiting; });
}

void ObjectivesViewModel::PickUpTutorialStep(int reward)
{
    if (!IsHas(reward))
        return;
    // The flag is cleared before the events, so listeners already see the reward as gone.
    SetIsHas(reward, false);
    OnPickUpAnyTutorialStep();
    OnPickUpTutorialStep(reward);
}

void ObjectivesViewModel::ChangeIsOpenGlobalObjectives()
{
    IsOpenGlobalObjectives = !IsOpenGlobalObjectives;
    OnChangeIsOpenGlobalObjectives();
}

void ObjectivesViewModel::CloseGlobalObjectives()
{
    if (IsOpenGlobalObjectives)
        ChangeIsOpenGlobalObjectives();
}
} // namespace Game::Models
