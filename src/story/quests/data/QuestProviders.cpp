/*
 * Looks quests up both ways: from index to quest through the map, and from quest back to index by
 * a walk over its entries.
 */
#include "story/quests/data/QuestProviders.h"

#include "engine/scene/GameObject.h"

namespace Game::Providers
{
REGISTER_TYPE(MainQuestsProvider)
REGISTER_TYPE(SideQuestsProvider)
REGISTER_TYPE(QuestTriggerProvider)

Ref<QuestSystem::Data::QuestData> QuestDatasProvider::TryGetQuest(int index) const
{
    const Ref<QuestData>* const quest = _map.Find(index);
    return quest ? *quest : nullptr;
}

bool QuestDatasProvider::TryGetQuestIndex(const Ref<QuestData>& quest, int& index) const
{
    // Set first, so that both failing paths leave -1, whatever the caller passed in.
    index = -1;
    // Without this check a null quest would match an entry whose Ref is empty.
    if (!quest)
        return false;
    for (const auto& [key, value] : _map)
        if (value == quest)
        {
            index = key;
            return true;
        }
    return false;
}

std::vector<int> QuestDatasProvider::QuestsIndexes() const
{
    std::vector<int> indexes;
    for (const auto& [key, value] : _map)
        indexes.push_back(key);
    return indexes;
}
} // namespace Game::Providers
