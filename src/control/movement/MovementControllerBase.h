#pragma once

#include "engine/scene/Component.h"

namespace Game::Controllers
{
// Moves the player in one medium, as PlayerMovementController asks. The figure is moved by CharacterLocomotion instead.
class MovementControllerBase : public Component
{
public:
    virtual void Move(float deltaTime) = 0;
};
} // namespace Game::Controllers
