#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Asset.h"
#include "story/quests/data/QuestTriggerData.h"

namespace EnemiesAttack
{
class EnemiesAttackConfig;
}

namespace Game::QuestSystem::Data
{
// An item that a quest hands out and that the quest's upgrade of the ship needs.
class QuestItemData : public Asset
{
public:
    const std::string& ItemIcon() const { return _itemIcon; }
    const std::string& ItemName() const { return _itemName; } // for designers
    enum LocalizationKeyID LocalizationKeyID() const { return _localizationKeyID; }
    void Describe(Fields& fields) override;

private:
    std::string _itemIcon;
    std::string _itemName;
    enum LocalizationKeyID _localizationKeyID = {};
};

// One stage of a quest. It is identified by its number; the numbers are multiples of ten, beginning with 10.
struct StageData
{
    int num = 0;
    bool showPopup = true; // shows its description when it begins
    bool useLocID = false; // uses descriptionKey in place of description
    std::string description;
    LocalizationKeyID descriptionKey = {};
    std::string icon;
    bool canUpgradeShelter = false;
    bool playUpdateQuestSound = false; // when the stage begins
    std::vector<QuestTriggers::QuestTriggerWrapper> triggerDatas{1};

    void ActivateStage() const; // does nothing unless it belongs to the active main quest
    void Describe(Fields& fields);
};

// A main or side quest.
class QuestData : public Asset
{
public:
    std::vector<StageData> stages; // in order, whatever their numbers

    const Ref<QuestData>& NextQuest() const { return _nextQuest; } // the main quest after this one, or none
    int TargetShipLevel() const { return _targetShipLevel; }       // the level of the ship after this quest
    const Ref<EnemiesAttack::EnemiesAttackConfig>& EnemiesAttackConfig() const { return _enemiesAttackConfig; }
    const Ref<Data::QuestItemData>& QuestItemData() const { return _questItemData; }

    // The first stage with this number, or none.
    const StageData* FindStage(int num) const;
    void ActivateQuest(); // as the main quest, from its first stage
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list) { list("ActivateQuest", &QuestData::ActivateQuest); }

private:
    Ref<QuestData> _nextQuest;
    int _targetShipLevel = 0;
    Ref<EnemiesAttack::EnemiesAttackConfig> _enemiesAttackConfig; // the attack on the ship while this is the main quest
    Ref<Data::QuestItemData> _questItemData;
};
} // namespace Game::QuestSystem::Data
