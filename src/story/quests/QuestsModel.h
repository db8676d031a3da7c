#pragma once

#include "story/quests/data/QuestProviders.h"

class GameEvent;

namespace Game::Models
{
// Returns the text of a quest's stage in the player's present language.
class QuestStageDesciptionModel : public Component
{
public:
    std::string GetDescription(const QuestSystem::Data::StageData& stage) const;
};

// The active main quest and its stage. Everything that follows the story listens to this model.
class QuestsModel : public Asset
{
public:
    using QuestData = QuestSystem::Data::QuestData;
    using StageData = QuestSystem::Data::StageData;

    static constexpr int k_defaultQuestIndex = 0;
    static constexpr int k_defaultStageIndex = 10; // the first stage of every quest
    static constexpr int k_chapterNumStep = 10;

    const Ref<QuestData>& ActiveQuest() const { return _activeQuest; } // none before the save is loaded
    int ActiveStage() const { return _activeStage; }

    // Raised in this order. During the first two, the old quest and stage are still set. A change of the stage alone
    // raises only OnPreActivateStage and OnActivateStage.
    Event<> OnPreChangeQuest;
    Event<> OnPreActivateStage;
    Event<> OnPreActivateQuest; // the new quest is already set
    Event<> OnActivateQuest;
    Event<> OnActivateStage;

    void ActivateQuest(const Ref<QuestData>& questData, int stage);
    void ActivateStage(int stage);
    // Set a loaded quest and stage without raising events.
    void ActivateQuest_Internal(int mainQuestIndex) { _activeQuest = GetQuest(mainQuestIndex); }
    void ActivateStage_Internal(int stage) { _activeStage = stage; }
    void SetQuest() { ActivateQuest(_activeQuest, k_defaultStageIndex); } // starts the quest again
    void SetStage() { ActivateStage(_activeStage); }                      // activates the stage once more

    Ref<QuestData> GetQuest(int index) const { return (*_mainQuestsProvider)[index]; } // throws if there is none
    int GetActiveQuestIndex() const;                                                   // throws if it isn't listed
    int GetChapter() const { return GetActiveQuestIndex() / k_chapterNumStep; }
    bool TryGetQuetsIndexByChapter(int chapter, int& index) const; // the chapter's first quest
    bool TryGetQuestStageDataIndex(const QuestData& quest, int stageNum, int& stageDataIndex) const;

    // Data of the active quest and stage. If there is none, they return none, 0, false or an empty text.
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

    // The config of the attack on the ship. Developers can switch to a test config.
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
