#pragma once

#include "engine/scene/Component.h"

class CharacterController;
struct ControllerHit;

namespace Game::Controllers
{
// What the player's walk on the ground amounts to: its speeds with the worn equipment, and the push that loose things
// get from who runs into them.
class PlayerMovementControllerGround : public Component
{
public:
    void SetEquipmentPercentageBonus(float percentageBonus) { _equipmentBonus = percentageBonus / 100; }
    float EquipmentFactor() const { return 1 + _equipmentBonus; }
    float ForwardSpeed() const { return _forwardSpeed * EquipmentFactor(); }
    float SidewaysSpeed() const { return _sidewaysSpeed * EquipmentFactor(); }
    float BackwardSpeed() const { return _backwardSpeed * EquipmentFactor(); }
    bool IsGrounded() const;

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void Push(const ControllerHit& hit);

    Ref<CharacterController> _characterController;
    float _forwardSpeed = 4.5f;
    float _sidewaysSpeed = 4;
    float _backwardSpeed = 3;
    float _pushForce = 60;
    float _equipmentBonus = 0; // 0.25 is a quarter more
};
} // namespace Game::Controllers
