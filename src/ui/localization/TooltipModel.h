#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// What is to be said about an item where a window names it as a cost. The text's key is the name with "_tooltip"; false
// and an empty answer if there is none.
class TooltipModel : public Component
{
public:
    bool TryGetLocalizedItemTooltipText(std::string_view itemName, std::string& answer) const;
    // By the key of the quest item's name.
    bool TryGetLocalizedQuestItemTooltipText(LocalizationKeyID name, std::string& answer) const;
};
} // namespace Game::Models
