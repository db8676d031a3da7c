#pragma once

#include "engine/scene/Component.h"
#include "world/mineables/ExtractionSetting.h"

#include <map>

namespace Game::Models
{
// Factors for the amount that the player's blows take off resources, by the tool's purpose.
class ResourcesExtractionModel : public Component
{
public:
    void SetModifier(Sundrift::ToolPurpose toolPurpose, int modifier) { modifierByToolPurpose[toolPurpose] = modifier; }
    int GetModifier(Sundrift::ToolPurpose toolPurpose) const
    {
        const auto found = modifierByToolPurpose.find(toolPurpose);
        return found == modifierByToolPurpose.end() ? defaultModifier : found->second;
    }
    void RemoveModifier(Sundrift::ToolPurpose toolPurpose) { modifierByToolPurpose.erase(toolPurpose); }

private:
    static constexpr int defaultModifier = 1;
    std::map<Sundrift::ToolPurpose, int> modifierByToolPurpose;
};
} // namespace Game::Models
