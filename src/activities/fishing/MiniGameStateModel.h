#pragma once

#include "engine/scene/Component.h"

namespace Game::Models
{
// Whether the player is in a minigame, during which they stand still. Fishing is the only one.
class MiniGameStateModel : public Component
{
public:
    bool IsMinigame() const { return _isMinigame; }
    void SetIsMinigame(bool isMinigame);
    Event<bool> OnStateChange;

private:
    bool _isMinigame = false;
};
} // namespace Game::Models
