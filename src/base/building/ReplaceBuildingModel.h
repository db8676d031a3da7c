#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Whether the player is moving something that was built: a building, or a part of a construction.
class ReplaceBuildingModel : public Component
{
public:
    bool BuildingReplaceActive() const { return _buildingReplaceActive; }
    bool ConstructionReplaceActive() const { return _constructionReplaceActive; }
    void SetReplaceBuildingActive(bool isActive);
    void SetReplaceConstructionActive(bool isActive);

    Event<> OnReplaceBuildingActiveChanged;
    Event<> OnReplaceConstructionActiveChanged;

private:
    bool _buildingReplaceActive = false;
    bool _constructionReplaceActive = false;
};
} // namespace Game::Models
