#pragma once

#include "control/movement/MovementControllerBase.h"

class CharacterController;

namespace Game::Controllers
{
// Swims without any animation.
class PlayerMovementControllerWater : public MovementControllerBase
{
public:
    float Speed() const { return _speed; }
    float RunSpeedMultiplier() const { return _runSpeedMultiplier; }
    float YThreshold() const { return _yThreshold; }
    float GetSpeed(bool isRun) const { return isRun ? _speed * _runSpeedMultiplier : _speed; }

    void Move(float deltaTime) override;
    void Describe(Fields& fields) override;

private:
    Ref<CharacterController> _characterController;
    float _speed = 2;
    float _runSpeedMultiplier = 1.5f;
    float _yThreshold = 0.4f; // a player who is deeper than this is lifted
};
} // namespace Game::Controllers
