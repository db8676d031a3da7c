#pragma once

#include "core/providers/Provider.h"
#include "story/quests/data/QuestData.h"

namespace Game::Providers
{
// Finds quests by the index used in save files. The index of a main quest divided by ten is its chapter.
class QuestDatasProvider : public Core::Providers::ProviderScriptable<int, Ref<QuestSystem::Data::QuestData>>
{
public:
    using QuestData = QuestSystem::Data::QuestData;

    Ref<QuestData> Item(int index) const override { return _map[index]; } // throws if there is none
    Ref<QuestData> TryGetQuest(int index) const;
    // Finds the first index of this quest. If there is none, returns false and sets -1.
    bool TryGetQuestIndex(const Ref<QuestData>& quest, int& index) const;
    std::vector<int> QuestsIndexes() const; // in the order of the data
    void Describe(Fields& fields) override { fields("_map", _map); }

private:
    Dictionary<int, Ref<QuestData>> _map;
};

class MainQuestsProvider : public QuestDatasProvider
{
};
class SideQuestsProvider : public QuestDatasProvider
{
};

// The template of each kind of trigger.
class QuestTriggerProvider : public Asset
{
public:
    using QuestTriggerType = QuestSystem::Data::QuestTriggers::QuestTriggerType;

    const Ref<GameObject>& operator[](QuestTriggerType type) const { return _data.at(static_cast<std::size_t>(type)); }
    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::vector<Ref<GameObject>> _data;
};
} // namespace Game::Providers
