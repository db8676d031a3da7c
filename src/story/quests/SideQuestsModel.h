#pragma once

#include "story/quests/save/QuestsSaveModels.h"
#include "ui/hud/ActivitiesLog.h"

namespace Game::Models
{
// The side quests, which run beside the main one, several at a time. For a quest without any progress, all functions
// throw std::out_of_range, except for the two whose names begin with "Is".
class SideQuestsModel : public Asset, public IActivityLogEnterencesModel
{
public:
    using QuestData = QuestSystem::Data::QuestData;
    using StageData = QuestSystem::Data::StageData;
    using SideQuestProgress = SideQuestsSaveModel::SideQuestProgress;
    using SideQuestState = SideQuestsSaveModel::SideQuestState;

    static constexpr int FirstStageIndex = 10;

    // OnDataChanged is raised first after each change, so that listeners of the others find everything up to date.
    Event<> OnDataChanged;
    Event<Ref<QuestData>> OnActivate;
    Event<Ref<QuestData>> OnCompleate;
    Event<Ref<QuestData>> OnStageCompleted; // raised while that stage is still set
    Event<Ref<QuestData>> OnStageChanged;
    Event<> OnActivitiesCountChanged; // also if the same number of others is active

    void ActivateQuest(const Ref<QuestData>& quest); // at its saved stage
    void CompleateQuest(const Ref<QuestData>& quest);
    void ActivateStage(const Ref<QuestData>& quest, int stage);

    void SetProgress(std::vector<SideQuestProgress> progress) { _data = std::move(progress); }
    const std::vector<SideQuestProgress>& GetProgress() const { return _data; }

    bool IsQuestStateNotActive(const Ref<QuestData>& quest) const { return IsIn(quest, SideQuestState::NotActive); }
    bool IsQuestCompleated(const Ref<QuestData>& quest) const { return IsIn(quest, SideQuestState::Compleated); }
    std::vector<Ref<QuestData>> GetActiveQuests() const;
    int GetQuestStage(const Ref<QuestData>& quest) const { return Entry(quest).stage; }

    // None if the quest has no such stage; then the functions below return false or an empty text.
    const StageData* GetStageData(const Ref<QuestData>& quest, int stage) const;
    const StageData* GetActiveStageData(const Ref<QuestData>& quest) const;
    bool StagePlayUpdateSound(const Ref<QuestData>& quest) const;
    bool StageShowPopup(const Ref<QuestData>& quest) const;
    std::string StageIcon(const Ref<QuestData>& quest) const;
    std::string StageDescription(const Ref<QuestData>& quest) const;
    bool IsStorysTask(const Ref<QuestData>& quest) const; // whether the main quest asks for the same now

    std::vector<ActivityLogEnterenceData> GetActivitiesEnterences() override;

    void OnEnable() override { OnDataChanged.Add(this, &SideQuestsModel::CountActive); }
    void OnDisable() override { OnDataChanged.Remove(this, &SideQuestsModel::CountActive); }
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    const SideQuestProgress* Find(const Ref<QuestData>& quest) const;
    const SideQuestProgress& Entry(const Ref<QuestData>& quest) const;
    SideQuestProgress& Entry(const Ref<QuestData>& quest);
    bool IsIn(const Ref<QuestData>& quest, SideQuestState state) const;
    void CountActive();
    void TestActivate() { ActivateQuest(_testQuest); }
    void TestCompleate() { CompleateQuest(_testQuest); }
    void TestActivateStage() { ActivateStage(_testQuest, _stage); }

    std::vector<SideQuestProgress> _data;
    std::size_t _lastCount = 0;
    Ref<QuestData> _testQuest;
    int _stage = 0;
};
} // namespace Game::Models
