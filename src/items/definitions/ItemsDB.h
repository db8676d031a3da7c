#pragma once

#include "engine/scene/Component.h"

namespace Game
{
class ItemData;
class ItemDatabase;
} // namespace Game

namespace Game::Models
{
// Gives every feature the definitions of items, by id or by name.
class ItemsDB : public Component
{
public:
    // The one in the core scene. Throws if there is none.
    static ItemsDB& Instance();
    void Describe(Fields& fields) override;

    const Game::ItemDatabase& ItemDatabase() const { return *_itemDatabase; }
    // Throw if there is no such item. For items that the game's own code and data name.
    const ItemData& GetItem(int id) const;
    const ItemData& GetItem(std::string_view name) const;
    // Return none if there is no such item. For items from save files.
    Ref<const ItemData> TryGetItem(int id) const;
    Ref<const ItemData> TryGetItem(std::string_view name) const;

private:
    Ref<Game::ItemDatabase> _itemDatabase;
};
} // namespace Game::Models
