/*
 * Lists the fields of quests, their stages and their trigger notes under the keys used in the
 * data, and looks up a stage by its number. The descriptions nest: a quest lists its stages, a
 * stage its triggers, and a trigger its group of actions.
 */
#include "story/quests/data/QuestData.h"

#include "story/quests/data/EnemiesAttackConfig.h"

namespace Game::QuestSystem::Data
{
REGISTER_TYPE(QuestItemData)
REGISTER_TYPE(QuestData)

void QuestItemData::Describe(Fields& fields)
{
    fields("itemIcon", _itemIcon);
    fields("itemName", _itemName);
    fields("localizationKeyID", _localizationKeyID);
}

void StageData::Describe(Fields& fields)
{
    fields("num", num);
    fields("showPopup", showPopup);
    fields("useLocID", useLocID);
    fields("description", description);
    fields("descriptionKey", descriptionKey);
    fields("icon", icon);
    fields("canUpgradeShelter", canUpgradeShelter);
    fields("playUpdateQuestSound", playUpdateQuestSound);
    fields("triggerDatas", triggerDatas);
}

const StageData* QuestData::FindStage(int num) const
{
    // Compares numbers, not positions: with stages 10, 20 and 30, a search for 20 gives the second
    // stage and a search for 25 gives null. The pointer leads into the vector, so it holds only
    // until stages is changed.
    const auto found = std::ranges::find(stages, num, &StageData::num);
    return found == stages.end() ? nullptr : &*found;
}

void QuestData::Describe(Fields& fields)
{
    fields("nextQuest", _nextQuest);
    fields("targetShipLevel", _targetShipLevel);
    fields("enemiesAttackConfig", _enemiesAttackConfig);
    fields("questItemData", _questItemData);
    fields("stages", stages);
}

namespace QuestTriggers
{
void ActivateQuestAction::Describe(Fields& fields)
{
    fields("quest", quest);
}

void ActionWraper::Describe(Fields& fields)
{
    // Both actions are listed whatever actionType is, so the one that isn't chosen is described
    // too.
    fields("actionType", actionType);
    fields("activateQuestAction", activateQuestAction);
    fields("activateStageAction", activateStageAction);
}

void QuestTriggerData::Describe(Fields& fields)
{
    fields("triggerType", triggerType);
    fields("id", id);
    fields("valid", valid);
    fields("actionsGroup", actionsGroup);
}
} // namespace QuestTriggers
} // namespace Game::QuestSystem::Data
