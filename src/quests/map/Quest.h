#pragma once

#include "engine/scene/Component.h"

namespace Game::QuestSystem::Data
{
class QuestData;
}

// What the story puts into the world. Under the scene's QuestsRoot stands an object for each quest, and under that one
// for each of its stages, which holds all that the stage needs. Only what is active now is switched on.
namespace Game::QuestSystem::Map
{
class QuestsRoot;

class QuestStage : public Component
{
};

class Quest : public Component
{
public:
    const Ref<Data::QuestData>& Data() const { return quest; }
    bool IsMainQuest() const;
    bool IsThisQuest(const Ref<Data::QuestData>& questData) const { return quest == questData; }
    int StagesCount() const { return static_cast<int>(stages.size()); }

    // A number that the quest hasn't got is logged, and gives its first stage.
    Ref<QuestStage> GetStage(int stageNum) const;
    void ActivateStage(const Ref<QuestStage>& targetStage); // and no other
    void DeactivateAllStages() { ActivateStage({}); }
    // While this runs, who is enabled must not move the quest on: the rest of the switch would undo it.
    bool IsSwitching() const { return _isSwitching; }

    // False if it has no such stage. Otherwise the number of the one after it, or none after the last.
    bool TryGetNextStageIndex(const Ref<QuestStage>& stage, std::optional<int>& next) const;
    bool IsPreLastStage(const Ref<QuestStage>& stage) const;

    void OnEnable() override;
    void OnDisable() override { DeactivateAllStages(); }
    void Describe(Fields& fields) override;

private:
    friend QuestsRoot;
    void FindStages();
    void ActivateOnlyActiveStage();
    void OnSideQuestEnd(Ref<Data::QuestData> questData);
    void OnSideQuestStage(Ref<Data::QuestData> questData);
    std::ptrdiff_t IndexOf(const Ref<QuestStage>& stage) const; // -1 if it is none of them

    Ref<Data::QuestData> quest;
    std::vector<Ref<QuestStage>> stages; // one for each stage of the data, in its order
    bool _isSwitching = false;
};

// Stands once in each scene that the story uses, and switches its quests on and off once the tutorial is over.
class QuestsRoot : public Component
{
public:
    bool IsMainQuest(const Quest& quest) const;
    Ref<Quest> GetQuest(const Ref<Data::QuestData>& questData) const { return Find(quests, questData); }
    Ref<Quest> GetSideQuest(const Ref<Data::QuestData>& questData) const { return Find(optionalQuests, questData); }
    void ActivateOnlyActiveQuest();
    void ActivateOnlyActiveSideQuests();
    void ActivateSideQuest(Ref<Data::QuestData> questData) { SetActive(questData, true); }
    void CompleateSideQuest(Ref<Data::QuestData> questData) { SetActive(questData, false); }

    void Awake() override;
    void Start() override;
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void Begin();
    void MainLogic();
    static Ref<Quest> Find(const std::vector<Ref<Quest>>& among, const Ref<Data::QuestData>& questData);
    void SetActive(const Ref<Data::QuestData>& questData, bool isActive) const;

    std::vector<Ref<Quest>> quests;
    std::vector<Ref<Quest>> optionalQuests;
    bool _isStarted = false;
};

// Whether a part of a stage is disabled because the story went on. When the player only leaves the place or closes the
// game, it keeps its progress.
bool IsStageLeft(const Component& part);
} // namespace Game::QuestSystem::Map
