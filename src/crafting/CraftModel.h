#pragma once

#include "engine/scene/Component.h"

namespace Game
{
class ItemData;
}

namespace Game::Models
{
// What the player is crafting.
class CraftModel : public Component
{
public:
    struct CraftInfo
    {
        Ref<const Game::ItemData> ItemData;
        float AllTime = 0; // seconds
        float RemainingTime = 0;
    };
    std::vector<CraftInfo> Craft; // running now, in the order of their places
};
} // namespace Game::Models
