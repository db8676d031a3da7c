#pragma once

#include "story/quests/data/QuestProviders.h"

class GameEvent;

namespace Game::Models
{
// Gives the text of a quest's stage, as it is in the player's language now.
class QuestStageDesciptionModel : public Component
{
public:
    std::string GetDescription(const QuestSystem::Data::StageData& stage) const;
};

// Which main quest is active, and which stage of it. Whoever follows the story listens here.
class QuestsModel : public Asset
{
public:
    using QuestData = QuestSystem::Data::QuestData;
    using StageData = QuestSystem::Data::StageData;

    static constexpr int k_defaultQuestIndex = 0;
    static constexpr int k_defaultStageIndex = 10; // with it every quest begins
    static constexpr int k_chapterNumStep = 10;

    const Ref<QuestData>& ActiveQuest() const { return _activeQuest; } // none before the save is read
    int ActiveStage() const { return _activeStage; }

    // In this order; before a change the old quest and stage are still set. A change of the stage alone raises
    // OnPreActivateStage and OnActivateStage.
    Event<> OnPreChangeQuest;
    Event<> OnPreActivateStage;
    Event<> OnPreActivateQuest; // the new quest is set
    Event<> OnActivateQuest;
    Event<> OnActivateStage;

    void ActivateQuest(const Ref<QuestData>& questData, int stage);
    void ActivateStage(int stage);
    // Without events, for what was saved.
    void ActivateQuest_Internal(int mainQuestIndex) { _activeQuest = GetQuest(mainQuestIndex); }
    void ActivateStage_Internal(int stage) { _activeStage = stage; }
    void SetQuest() { ActivateQuest(_activeQuest, k_defaultStageIndex); } // from its beginning
    void SetStage() { ActivateStage(_activeStage); }                      // once more

    Ref<QuestData> GetQuest(int index) const { return (*_mainQuestsProvider)[index]; } // throws if there is none
    int GetActiveQuestIndex() const;                                                   // throws if it isn't listed
    int GetChapter() const { return GetActiveQuestIndex() / k_chapterNumStep; }
    bool TryGetQuetsIndexByChapter(int chapter, int& index) const; // the first of it
    bool TryGetQuestStageDataIndex(const QuestData& quest, int stageNum, int& stageDataIndex) const;

    // Of the active quest. Where there is none, or it has no such stage: none, 0, false and nothing.
    const StageData* Stage() const { return _activeQuest ? _activeQuest->FindStage(_activeStage) : nullptr; }
    int StagesCount() const { return _activeQuest ? static_cast<int>(_activeQuest->stages.size()) : 0; }
    bool IsLastStage() const { return Stage() && Stage() == &_activeQuest->stages.back(); }
    int TargetShipLevel() const { return _activeQuest ? _activeQuest->TargetShipLevel() : 0; }
    bool ShowPopup() const { return Stage() && Stage()->showPopup; }
    std::string StageIcon() const { return Stage() ? Stage()->icon : std::string(); }
    bool StagePlayUpdateSound() const { return Stage() && Stage()->playUpdateQuestSound; }
    bool UpgradeStage() const { return Stage() && Stage()->canUpgradeShelter; }
    std::string StageDescription() const;
    Ref<QuestSystem::Data::QuestItemData> QuestItemData() const;

    // Of the attack on the ship. A developer's switch puts another one in its place.
    Ref<EnemiesAttack::EnemiesAttackConfig> EnemiesAttackConfig() const;
    void SetTestAttackConfig(bool isActive) { _activeTestConfig = isActive; }
    bool ActiveTestConfig() const { return _activeTestConfig; }

    void ResetCinematicCamera();

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<QuestData> _activeQuest;
    int _activeStage = 0;
    Ref<Providers::MainQuestsProvider> _mainQuestsProvider;
    Ref<GameEvent> _gameEventCutSceneEnd;
    Ref<EnemiesAttack::EnemiesAttackConfig> _testConfig;
    bool _activeTestConfig = false;
};
} // namespace Game::Models
