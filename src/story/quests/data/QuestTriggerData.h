/*
 * Defines the records that describe a stage's triggers. Each trigger holds a group of actions, and
 * each entry of the group has room for both kinds of action plus a type that selects one.
 */
#pragma once

#include "engine/object/Fields.h"
#include "engine/scene/GameEvent.h"

namespace Game::QuestSystem::Data
{
// Only declared here, because QuestData.h includes this header for the triggers in StageData, and
// including it back would make a circle.
class QuestData;
}

// Designers' notes about the triggers of a quest's stages. In play, quests are driven by the triggers in the scenes.
namespace Game::QuestSystem::Data::QuestTriggers
{
NAMED_ENUM(QuestTriggerType, GeneralTrigger)
NAMED_ENUM(QuestTriggerActionType, ActivateStage, ActivateQuest)

class QuestTriggerActionBase
{
public:
    virtual ~QuestTriggerActionBase() = default;
    virtual void Do() const = 0;
};

class ActivateQuestAction : public QuestTriggerActionBase
{
public:
    Ref<QuestData> quest;
    void Do() const override;
    void Describe(Fields& fields);
};

class ActivateStageAction : public QuestTriggerActionBase
{
public:
    int stage = 0;
    void Do() const override;
    void Describe(Fields& fields) { fields("stage", stage); }
};

// Keeps both kinds of action as plain members rather than behind a pointer to the base class, so a
// copy of the record copies its actions too.
struct ActionWraper
{
    QuestTriggerActionType actionType = QuestTriggerActionType::ActivateStage;
    ActivateQuestAction activateQuestAction;
    ActivateStageAction activateStageAction;
    void Do() const; // runs the action that the type names
    void Describe(Fields& fields);
};

struct ActionsWraper
{
    std::vector<ActionWraper> actions;
    void Describe(Fields& fields) { fields("actions", actions); }
};

struct QuestTriggerData
{
    QuestTriggerType triggerType = QuestTriggerType::GeneralTrigger;
    int id = 0;
    bool valid = false;
    ActionsWraper actionsGroup;
    void Describe(Fields& fields);
};

// Adds one level around the trigger: the keys of a stage run triggerDatas, data, actionsGroup,
// actions.
struct QuestTriggerWrapper
{
    QuestTriggerData data;
    void Describe(Fields& fields) { fields("data", data); }
};

struct GameEventData
{
    Ref<GameEvent> gameEvent;
    void Describe(Fields& fields) { fields("gameEvent", gameEvent); }
};
} // namespace Game::QuestSystem::Data::QuestTriggers
