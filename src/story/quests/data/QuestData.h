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
// A thing that a quest hands out and that its upgrade of the ship needs.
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

// One step of a quest. It is known by its number; steps are numbered in tens, beginning with 10.
struct StageData
{
    int num = 0;
    bool showPopup = true; // its description is shown when it begins
    bool useLocID = false; // descriptionKey says it, and not description
    std::string description;
    LocalizationKeyID descriptionKey = {};
    std::string icon;
    bool canUpgradeShelter = false;
    bool playUpdateQuestSound = false; // when it begins
    std::vector<QuestTriggers::QuestTriggerWrapper> triggerDatas{1};

    void ActivateStage() const; // if it is one of the active main quest
    void Describe(Fields& fields);
};

// A main or side quest.
class QuestData : public Asset
{
public:
    std::vector<StageData> stages; // in their order, whatever their numbers

    const Ref<QuestData>& NextQuest() const { return _nextQuest; } // the main quest after this one, or none
    int TargetShipLevel() const { return _targetShipLevel; }       // to which this quest leads
    const Ref<EnemiesAttack::EnemiesAttackConfig>& EnemiesAttackConfig() const { return _enemiesAttackConfig; }
    const Ref<Data::QuestItemData>& QuestItemData() const { return _questItemData; }

    // The first one of this number, or none.
    const StageData* FindStage(int num) const;
    void ActivateQuest(); // as the main quest, from its beginning
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list) { list("ActivateQuest", &QuestData::ActivateQuest); }

private:
    Ref<QuestData> _nextQuest;
    int _targetShipLevel = 0;
    Ref<EnemiesAttack::EnemiesAttackConfig> _enemiesAttackConfig; // on the ship, while this is the main quest
    Ref<Data::QuestItemData> _questItemData;
};
} // namespace Game::QuestSystem::Data
