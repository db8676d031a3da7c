#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Asks for a new game. The open settings window carries it out.
class SettingsViewModel : public Component
{
public:
    void ResetGame() { OnResetGame(); }
    Event<> OnResetGame;
};
} // namespace Game::Models
