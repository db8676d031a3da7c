#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Tells whether the player may leave the place where they are.
class EnvironmentTransitionsModel : public Component
{
public:
    Hook<bool()> OnGetCanGoToOtherLocation;
    bool CanGoToOtherLocation() const { return OnGetCanGoToOtherLocation().value_or(true); }
};
} // namespace Game::Models
