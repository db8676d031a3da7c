#include "control/input/PlayerInput.h"
#include "control/player/PlayerMovementModel.h"
#include "control/player/PlayerRunModel.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "vitals/stamina/PlayerStaminaModel.h"

namespace Game
{
using namespace Models;

// Decides when the player runs: while the key is held, or after the button on the screen has switched it on. It ends
// when the player stands still, swims or is out of breath; then the key must be pressed anew.
class PlayerRunning : public Component
{
public:
    void Start() override
    {
        _runModel = Core::Model<PlayerRunModel>();
        _staminaModel = Core::Model<PlayerStaminaModel>();
        _movementModel = Core::Model<PlayerMovementModel>();
    }
    void Update() override
    {
        const PlayerInput& input = *PlayerInput::Instance();
        const bool isKeyHeld = input.RunInput();
        const bool isLetGo = _isByKey && !isKeyHeld;
        const bool isMoving = input.MoveInput() != Vector2(0, 0);
        const bool isOnGround = _movementModel->MovementID() == PlayerMovementID::Ground;
        const bool canRun = isOnGround && _staminaModel->IsHasStamina();
        _isOutOfBreath = isKeyHeld && (_isOutOfBreath || !_staminaModel->IsHasStamina());
        _stillTime = isMoving || !_runModel->IsRunToggle() ? 0 : _stillTime + Time::DeltaTime();
        if (_runModel->IsRunToggle())
        {
            if (isLetGo || !canRun || _stillTime > _stopsAfter)
            {
                _runModel->RunTogglePassive();
                _runModel->RunStop();
                _isByKey = false;
            }
        }
        else if (isKeyHeld && isMoving && canRun && !_isOutOfBreath)
        {
            _runModel->RunToggleActive();
            _runModel->RunStart();
            _isByKey = true;
        }
    }
    void Describe(Fields& fields) override { fields("stopsAfter", _stopsAfter); }

private:
    float _stopsAfter = 2; // seconds of standing
    Ref<PlayerRunModel> _runModel;
    Ref<PlayerStaminaModel> _staminaModel;
    Ref<PlayerMovementModel> _movementModel;
    float _stillTime = 0;
    bool _isByKey = false;
    bool _isOutOfBreath = false;
};
REGISTER_TYPE(PlayerRunning, Order::PlayerMovementFacade)
} // namespace Game
