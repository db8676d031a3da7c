#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// How the player moves, and whether something holds them.
class PlayerMovementModel : public Component
{
public:
    bool BlockPlayerMovement() const { return _blockPlayerMovement; }
    void SetBlockPlayerMovement(bool block);
    Event<bool> OnBlockPlayerMovement;

private:
    bool _blockPlayerMovement = false;
};
} // namespace Game::Models
