/*
 * Passes requests from quest data on to QuestsModel, which does the switching and raises the
 * events. Quests activated here start at k_defaultStageIndex.
 */
#include "core/ModelsSystem.h"
#include "story/quests/QuestsModel.h"

// The parts of the quest data that act on the game. QuestData.cpp has the rest.
namespace Game::QuestSystem::Data
{
namespace
{
Ref<Models::QuestsModel> GetQuestsModel()
{
    return Core::Model<Models::QuestsModel>();
}
} // namespace

void StageData::ActivateStage() const
{
    const Ref<Models::QuestsModel> model = GetQuestsModel();
    const Ref<QuestData> quest = model->ActiveQuest();
    // Addresses are compared, not numbers: a stage of another quest may have the same number and
    // must not switch the active one.
    if (quest && std::ranges::any_of(quest->stages, [this](const StageData& stage) { return &stage == this; }))
        model->ActivateStage(num);
}

void QuestData::ActivateQuest()
{
    GetQuestsModel()->ActivateQuest(this, Models::QuestsModel::k_defaultStageIndex);
}

namespace QuestTriggers
{
void ActivateQuestAction::Do() const
{
    GetQuestsModel()->ActivateQuest(quest, Models::QuestsModel::k_defaultStageIndex);
}

void ActivateStageAction::Do() const
{
    // The number applies to whichever quest is active at this moment.
    GetQuestsModel()->ActivateStage(stage);
}

void ActionWraper::Do() const
{
    // Any type other than ActivateQuest runs the stage action.
    if (actionType == QuestTriggerActionType::ActivateQuest)
        activateQuestAction.Do();
    else
        activateStageAction.Do();
}
} // namespace QuestTriggers
} // namespace Game::QuestSystem::Data
