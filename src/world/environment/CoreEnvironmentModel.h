#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// What the core scene shares with the places around the player: the sea.
class CoreEnvironmentModel : public Component
{
public:
    bool WaterActive = true;
    void SetWaterActive(bool isActive)
    {
        WaterActive = isActive;
        OnWaterActiveChanged();
    }
    Event<> OnWaterActiveChanged;
};
} // namespace Game::Models
