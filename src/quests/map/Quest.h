#pragma once

#include "engine/scene/Component.h"
#include "world/markers/SideTask.h"

namespace Game::QuestSystem::Data
{
class QuestData;
}

// The objects that the story puts into the world. The scene's QuestsRoot has a child for each quest, and that has one
// for each of its stages, with all the objects that the stage needs. Only the active quests and stages are switched on.
namespace Game::QuestSystem::Map
{
class QuestsRoot;

class QuestStage : public Component
{
};

class Quest : public Component, public ISideTask
{
public:
    const Ref<Data::QuestData>& Data() const { return quest; }
    bool IsMainQuest() const;
    bool IsAside() const override;
    std::string Words() const override;
    bool IsThisQuest(const Ref<Data::QuestData>& questData) const { return quest == questData; }
    int StagesCount() const { return static_cast<int>(stages.size()); }

    // For a number that the quest doesn't have, it logs an error and returns the first stage.
    Ref<QuestStage> GetStage(int stageNum) const;
    void ActivateStage(const Ref<QuestStage>& targetStage); // switches off all others
    void DeactivateAllStages() { ActivateStage({}); }
    // True while stages are switched. Newly enabled components must not move the quest on: the switch would undo it.
    bool IsSwitching() const { return _isSwitching; }

    // Returns false if it has no such stage. Else sets the number of the next stage, or none after the last.
    bool TryGetNextStageIndex(const Ref<QuestStage>& stage, std::optional<int>& next) const;
    bool IsPreLastStage(const Ref<QuestStage>& stage) const;
    // Whether the quest has yet to come to this stage. A main quest has to be active, a side quest needn't.
    bool IsAhead(const Ref<QuestStage>& stage) const;

    void OnEnable() override;
    void OnDisable() override { DeactivateAllStages(); }
    void Describe(Fields& fields) override;

private:
    friend QuestsRoot;
    void FindStages();
    void ActivateOnlyActiveStage();
    void OnSideQuestEnd(Ref<Data::QuestData> questData);
    void OnSideQuestStage(Ref<Data::QuestData> questData);
    std::ptrdiff_t IndexOf(const Ref<QuestStage>& stage) const; // -1 if it isn't a stage of this quest

    Ref<Data::QuestData> quest;
    std::vector<Ref<QuestStage>> stages; // one for each stage in the data, in the same order
    bool _isSwitching = false;
};

// Exists once in each scene with quests, and switches them on and off once the tutorial is complete.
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

// Whether a part of a stage is being disabled because the story went on. If the player only leaves the place or closes
// the game, the part has to keep its progress.
bool IsStageLeft(const Component& part);
} // namespace Game::QuestSystem::Map
