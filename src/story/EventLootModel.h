#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Lets a running event mix its own items into ordinary rewards, and notifies the event when the player gets one.
class EventLootModel : public Component
{
public:
    // Registering an item again replaces its weight.
    void RegisterCustomLoot(const std::string& item, int prob);
    void UnregisterCustomLoot(const std::string& item);
    bool HasCustomLoot(const std::string& item) const;
    // Draws among the events' items and an ordinary one of the given weight. Returns true if an event's item won.
    bool GetLootFromCustom(const std::string& defKey, int relVal, std::string& lootKey) const;
    void ReceiveLootFromCustom(const std::string& key) { onCustomLootRecived(key); }

    Event<const std::string&> onCustomLootRecived;

private:
    std::vector<std::pair<std::string, int>> _customLoots;
};
} // namespace Game::Models
