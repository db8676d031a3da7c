/*
 * Switches the active quest and stage and raises the events around the assignments, so that
 * listeners can read either the old or the new state. Only the stage's number is stored; its data
 * is looked up in the active quest on each call. Chapters aren't stored either, but follow from
 * the quests' indexes.
 */
#include "story/quests/QuestsModel.h"

#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/log/Log.h"
#include "engine/scene/GameEvent.h"
#include "story/quests/data/EnemiesAttackConfig.h"
#include "ui/localization/LocalizationModel.h"

namespace Game::Models
{
REGISTER_TYPE(QuestsModel)
REGISTER_TYPE(QuestStageDesciptionModel, Order::Model)

std::string QuestStageDesciptionModel::GetDescription(const QuestSystem::Data::StageData& stage) const
{
    if (!stage.useLocID)
        return stage.description;
    return Core::Model<LocalizationModel>()->GetString(stage.descriptionKey);
}

// The stage isn't looked up here. If the quest has none with this number, Stage() returns null
// afterwards and the texts that depend on it are empty.
void QuestsModel::ActivateQuest(const Ref<QuestData>& questData, int stage)
{
    OnPreChangeQuest();
    OnPreActivateStage();
    _activeQuest = questData;
    _activeStage = stage;
    OnPreActivateQuest();
    OnActivateQuest();
    OnActivateStage();
}

void QuestsModel::ActivateStage(int stage)
{
    // Returning before the first event means that a refused stage leaves both the listeners and
    // the old stage untouched.
    if (!_activeQuest || !_activeQuest->FindStage(stage))
        return Log::Error("The active quest has no stage " + std::to_string(stage));
    OnPreActivateStage();
    _activeStage = stage;
    OnActivateStage();
}

int QuestsModel::GetActiveQuestIndex() const
{
    int index = 0;
    if (!_mainQuestsProvider->TryGetQuestIndex(_activeQuest, index))
        throw std::runtime_error("Can`t get quest index");
    return index;
}

bool QuestsModel::TryGetQuetsIndexByChapter(int chapter, int& index) const
{
    // The integer division groups the indexes by tens: 20 to 29 all give chapter 2. The first
    // match in the provider's order wins.
    for (const int known : _mainQuestsProvider->QuestsIndexes())
        if (known / k_chapterNumStep == chapter)
        {
            index = known;
            return true;
        }
    index = 0;
    return false;
}

bool QuestsModel::TryGetQuestStageDataIndex(const QuestData& quest, int stageNum, int& stageDataIndex) const
{
    const StageData* const stage = quest.FindStage(stageNum);
    // The distance from the start of the vector is the position, not the stage's number: the third
    // stage gives 2. A missing stage also gives 0, so only the returned bool tells it from the
    // first one.
    stageDataIndex = stage ? static_cast<int>(stage - quest.stages.data()) : 0;
    return stage;
}

std::string QuestsModel::StageDescription() const
{
    if (!Stage())
        return {};
    return Core::Model<QuestStageDesciptionModel>()->GetDescription(*Stage());
}

Ref<QuestSystem::Data::QuestItemData> QuestsModel::QuestItemData() const
{
    return _activeQuest ? _activeQuest->QuestItemData() : nullptr;
}

Ref<EnemiesAttack::EnemiesAttackConfig> QuestsModel::EnemiesAttackConfig() const
{
    // The test config takes precedence even if no quest is active.
    if (_activeTestConfig)
        return _testConfig;
    return _activeQuest ? _activeQuest->EnemiesAttackConfig() : nullptr;
}

void QuestsModel::ResetCinematicCamera()
{
    if (_gameEventCutSceneEnd)
        _gameEventCutSceneEnd->Raise();
}

void QuestsModel::Describe(Fields& fields)
{
    fields("mainQuestsProvider", _mainQuestsProvider);
    fields("gameEventCutSceneEnd", _gameEventCutSceneEnd);
    fields("testConfig", _testConfig);
}

void QuestsModel::Methods(MethodList& list)
{
    list("SetQuest", &QuestsModel::SetQuest);
    list("SetStage", &QuestsModel::SetStage);
    list("ResetCinematicCamera", &QuestsModel::ResetCinematicCamera);
}
} // namespace Game::Models
