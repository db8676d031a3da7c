/*
 * Keeps a list of weighted event items and draws rewards from it. Registering, unregistering and
 * lookup go by item name, and the draw lets the whole list compete with the caller's ordinary
 * loot.
 */
#include "story/EventLootModel.h"

#include "core/Order.h"
#include "engine/Application.h"

namespace Game::Models
{
REGISTER_TYPE(EventLootModel, Order::Model)

void EventLootModel::RegisterCustomLoot(const std::string& item, int prob)
{
    for (auto& [name, weight] : _customLoots)
        if (name == item)
        {
            // Updating in place keeps each name in the list once, so its weight counts once in the
            // draw.
            weight = prob;
            return;
        }
    _customLoots.emplace_back(item, prob);
}

void EventLootModel::UnregisterCustomLoot(const std::string& item)
{
    std::erase_if(_customLoots, [&](const auto& loot) { return loot.first == item; });
}

bool EventLootModel::HasCustomLoot(const std::string& item) const
{
    return std::ranges::find(_customLoots, item, [](const auto& loot) { return loot.first; }) != _customLoots.end();
}

bool EventLootModel::GetLootFromCustom(const std::string& defKey, int relVal, std::string& lootKey) const
{
    // Set before any return, so the caller has a usable key even when no event item wins.
    lootKey = defKey;
    if (_customLoots.empty())
        return false;
    int total = relVal;
    for (const auto& loot : _customLoots)
        total += loot.second;
    int rest = Application::Current().GetRandom().Range(0, total);
    // Walks the list, using up the drawn number. With weights 10 and 20 and relVal 70, a draw of
    // 15 leaves 5 after the first item and -15 after the second, which wins; a draw of 50 still
    // leaves 20, so the ordinary loot stays.
    for (const auto& [name, weight] : _customLoots)
        if ((rest -= weight) <= 0)
        {
            lootKey = name;
            return true;
        }
    return false;
}
} // namespace Game::Models
