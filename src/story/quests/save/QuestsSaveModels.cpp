/*
 * Holds the saved records of the main quest and the side quests. The main quest is just two
 * numbers. Side quests are known by Ref in play and by index in the save, so SaveProgress and
 * GetProgress translate between the two forms, and GetProgress then adds what is missing from the
 * default list. Changes are made to the record first and followed by ChangeData.
 */
#include "story/quests/save/QuestsSaveModels.h"

#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/log/Log.h"

namespace Game::Models
{
REGISTER_TYPE(QuestsSaveModel, Order::Model)
REGISTER_TYPE_AS("QuestsSaveModel.Data", QuestsSaveModel::Data)
REGISTER_TYPE(SideQuestsSaveModel, Order::Model)
REGISTER_TYPE_AS("SideQuestsSaveModel.Data", SideQuestsSaveModel::Data)

void QuestsSaveModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("mainQuestIndex", mainQuestIndex);
    fields("mainQuestStageIndex", mainQuestStageIndex);
}

void QuestsSaveModel::SetMainQuestIndex(int index)
{
    _data->mainQuestIndex = index;
    _data->ChangeData();
}

void QuestsSaveModel::SetMainQuestStageIndex(int index)
{
    _data->mainQuestStageIndex = index;
    _data->ChangeData();
}

void SideQuestsSaveModel::SideQuestProgress::Describe(Fields& fields)
{
    // The default list uses this form too, so it names quests by reference and not by index.
    fields("questData", questData);
    fields("state", state);
    fields("stage", stage);
}

void SideQuestsSaveModel::SideQuestProgressSave::Describe(Fields& fields)
{
    fields("index", index);
    fields("state", state);
    fields("stage", stage);
}

void SideQuestsSaveModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("_save", _save);
}

std::vector<SideQuestsSaveModel::SideQuestProgress> SideQuestsSaveModel::GetProgress() const
{
    // Saved quests come first, in the order of the save, and the missing ones follow. With quests
    // 10 and 20 as defaults and only 20 saved, the result is 20, 10.
    std::vector<SideQuestProgress> progress = GetProgressFromSave(_data->_save);
    for (const SideQuestProgress& unbegun : _defaultProgress)
        if (std::ranges::find(progress, unbegun.questData, &SideQuestProgress::questData) == progress.end())
            progress.push_back(unbegun);
    return progress;
}

void SideQuestsSaveModel::SaveProgress(const std::vector<SideQuestProgress>& progress)
{
    // Replaces the whole list, so a quest that progress leaves out is no longer in the save.
    _data->_save = GetSaveFromProgress(progress);
    _data->ChangeData();
}

std::vector<SideQuestsSaveModel::SideQuestProgressSave> SideQuestsSaveModel::GetSaveFromProgress(
    const std::vector<SideQuestProgress>& progresses) const
{
    const auto provider = Core::Model<Providers::SideQuestsProvider>();
    std::vector<SideQuestProgressSave> saves;
    // The names are bound by position, as are the values passed to emplace_back, so the order of
    // the members in both structs matters here.
    for (const auto& [quest, state, stage] : progresses)
        if (int index = 0; provider->TryGetQuestIndex(quest, index)) // a quest without an index couldn't be loaded
            saves.emplace_back(index, state, stage);
    return saves;
}

std::vector<SideQuestsSaveModel::SideQuestProgress> SideQuestsSaveModel::GetProgressFromSave(
    const std::vector<SideQuestProgressSave>& saves) const
{
    const auto provider = Core::Model<Providers::SideQuestsProvider>();
    std::vector<SideQuestProgress> progresses;
    // The else belongs to the inner if: an unknown index is logged and skipped, and the entries
    // after it are still read.
    for (const auto& [index, state, stage] : saves)
        if (const auto quest = provider->TryGetQuest(index))
            progresses.emplace_back(quest, state, stage);
        else
            Log::Error("The save tells of a side quest that doesn't exist: " + std::to_string(index));
    return progresses;
}

void SideQuestsSaveModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_defaultProgress", _defaultProgress);
}
} // namespace Game::Models
