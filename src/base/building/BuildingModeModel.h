#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Whether the player is building. Never saved.
class BuildingModeModel : public Component
{
public:
    bool BuildingActive() const { return _buildingActive; }
    void SetBuildingActive(bool isActive); // tells it also when nothing changes

    Event<> BuildingEnabled;
    Event<> BuildingDisabled;

private:
    bool _buildingActive = false;
};
} // namespace Game::Models
