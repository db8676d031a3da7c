#pragma once

#include "persistence/DataBase.h"
#include "story/quests/data/QuestProviders.h"

namespace Game::Models
{
// The saved state of all side quests.
class SideQuestsSaveModel : public Component
{
public:
    NAMED_ENUM_IN_CLASS(SideQuestState, NotActive, Active, Compleated)

    struct SideQuestProgress
    {
        Ref<QuestSystem::Data::QuestData> questData;
        SideQuestState state = SideQuestState::NotActive;
        int stage = 0;
        void Describe(Fields& fields);
    };
    // The saved form, with the quest's index. Quests without an index aren't saved.
    struct SideQuestProgressSave
    {
        int index = -1;
        SideQuestState state = SideQuestState::NotActive;
        int stage = 0;
        void Describe(Fields& fields);
    };
    class Data : public Core::Storage::DataBase
    {
    public:
        std::vector<SideQuestProgressSave> _save;
        void Describe(Fields& fields) override;
    };

    const std::shared_ptr<Data>& GetData() const { return _data; }
    // Leaves out quests that this version of the game doesn't have. Those that the save lacks are as in a new game.
    std::vector<SideQuestProgress> GetProgress() const;
    void SaveProgress(const std::vector<SideQuestProgress>& progress);
    void SetDefaultProgress() { SaveProgress(_defaultProgress); } // for a new game

    std::vector<SideQuestProgressSave> GetSaveFromProgress(const std::vector<SideQuestProgress>& progresses) const;
    std::vector<SideQuestProgress> GetProgressFromSave(const std::vector<SideQuestProgressSave>& saves) const;
    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Data> _data = Share<Data>();
    std::vector<SideQuestProgress> _defaultProgress;
};

// The saved state of the main quest.
class QuestsSaveModel : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        int mainQuestIndex = 0;
        int mainQuestStageIndex = 0;
        void Describe(Fields& fields) override;
    };

    const std::shared_ptr<Data>& GetData() const { return _data; }
    int MainQuestIndex() const { return _data->mainQuestIndex; }
    int MainQuestStageIndex() const { return _data->mainQuestStageIndex; }
    void SetMainQuestIndex(int index);
    void SetMainQuestStageIndex(int index);
    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Game::Models
