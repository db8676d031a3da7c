#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Explains an item when a window names it as part of a price. The key of the text is the item's name with "_tooltip".
// Without such a text, the functions return false and an empty answer.
class TooltipModel : public Component
{
public:
    bool TryGetLocalizedItemTooltipText(std::string_view itemName, std::string& answer) const;
    // Finds the text by the key of the quest item's name.
    bool TryGetLocalizedQuestItemTooltipText(LocalizationKeyID name, std::string& answer) const;
};
} // namespace Game::Models
