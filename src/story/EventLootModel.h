#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Lets a running event mix items of its own into ordinary rewards, and tells it when the player gets one.
class EventLootModel : public Component
{
public:
    // Again with the same item: the new weight counts.
    void RegisterCustomLoot(const std::string& item, int prob);
    void UnregisterCustomLoot(const std::string& item);
    bool HasCustomLoot(const std::string& item) const;
    // Draws among the events' items and an ordinary one of the given weight. True if an event's item won.
    bool GetLootFromCustom(const std::string& defKey, int relVal, std::string& lootKey) const;
    void ReceiveLootFromCustom(const std::string& key) { onCustomLootRecived(key); }

    Event<const std::string&> onCustomLootRecived;

private:
    std::vector<std::pair<std::string, int>> _customLoots;
};
} // namespace Game::Models
