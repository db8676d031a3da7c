#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Asks for the game to begin anew. The open settings window does it.
class SettingsViewModel : public Component
{
public:
    void ResetGame() { OnResetGame(); }
    Event<> OnResetGame;
};
} // namespace Game::Models
